/*
 * Chooses the side that the canvas scaler matches by the shape of the screen, at creation and
 * after each screen change.
 */
#include "Plugins/TavrikTech/UI/UICanvasScalerFix.h"

#include "Engine/Core/Log.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/System/Screen.h"

COMPONENT(UICanvasScalerFix, {.order = -20, .needs = {&CanvasScaler::Class()}})

bool UICanvasScalerFix::IsScreenTall() {
    return float(Screen::Height()) / float(Screen::Width()) > ScreenRatioThreshold;
}

void UICanvasScalerFix::OnCreated() {
    Fix();
    Screen::Changed().Add(this, &UICanvasScalerFix::Fix);    // a phone unfolds, a window is drawn wider
}

void UICanvasScalerFix::Fix() {
    CanvasScaler& scaler = *Get<CanvasScaler>();
    if (scaler.Mode() == ScreenMatch::WidthOrHeight) {
        // 0 keeps the width and 1 the height: 1080 x 2400 gives 2.22, above the threshold, so 0;
        // 1920 x 1080 gives 0.56, so 1.
        scaler.SetMatch(IsScreenTall() ? 0 : 1);
    } else {
        Log::Warning("This canvas scaler doesn't need UICanvasScalerFix, it should be removed", this);
    }
}
