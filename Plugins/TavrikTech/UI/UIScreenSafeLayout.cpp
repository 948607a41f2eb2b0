/*
 * Measures the strips outside the safe area at the bottom and top, turns them from pixels into
 * canvas units, and moves or shrinks the rect by them. _bottom and _top hold what has been applied
 * already.
 */
#include "Plugins/TavrikTech/UI/UIScreenSafeLayout.h"

#include <algorithm>
#include <cmath>

#include "Engine/Core/Log.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Rect.h"
#include "Engine/System/Screen.h"
#include "Plugins/TavrikTech/UI/UICanvasScalerFix.h"

COMPONENT(UIScreenSafeLayout, {.order = -10, .needs = {&Rect::Class()}})

void UIScreenSafeLayout::OnCreated() {
    UpdateRect();
    Screen::Changed().Add(this, &UIScreenSafeLayout::UpdateRect);
}

void UIScreenSafeLayout::UpdateRect() {
    const float height = float(Screen::Height());
    const Area safe = Screen::SafeArea();
    float bottom = safe.min.y, top = height - safe.max.y;
    if (UICanvasScalerFix::IsScreenTall()) {
        // At 720 across this is 80 * 720 / 1080, about 53 pixels; from 1080 on it stays 80.
        const float margin = DefaultSafeMargin * std::min(float(Screen::Width()) / 1080, 1.0f);
        if (bottom < 1) bottom = margin;
        if (top < 1) top = margin;
    }
    const Ref<Canvas> canvas = sceneObject().Parent()->GetInParents<Canvas>(true);
    // Canvas units in a pixel: a root 1920 high on a screen of 2400 gives 0.8, so 100 pixels
    // become 80 units.
    const float units = canvas->Root().Get<Rect>()->Height() / height;
    const float scale = std::abs(units - 1) > 0.001f ? units : 1;
    // With 80 applied and 100 needed, only 20 is added; going back to 80 later gives -20.
    ApplySafeMargins(bottom * scale - _bottom, top * scale - _top);
    _bottom = bottom * scale;
    _top = top * scale;
}

void UIScreenSafeLayout::ApplySafeMargins(float bottom, float top) {
    Rect& rect = *Get<Rect>();
    const float low = rect.AnchorMin().y, high = rect.AnchorMax().y;
    // Anchors that lie apart stretch the rect, so its edges move inwards. Otherwise the whole rect
    // moves: down if anchored in the upper half, up if in the lower.
    if (std::abs(low - high) > 0.001f) {
        rect.SetOffsetMin(rect.OffsetMin() + Vector2(0, bottom));
        rect.SetOffsetMax(rect.OffsetMax() - Vector2(0, top));
    } else if (std::abs(high - 0.5f) < 0.01f) {
        Log::Warning("This element is centered, UIScreenSafeLayout component is useless here and should be removed",
                     this);
    } else {
        rect.SetAnchoredPosition(rect.AnchoredPosition() + Vector2(0, high > 0.5f ? -top : bottom));
    }
}
