#include "Scripts/Game/UI/UICanvas.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/System/Screen.h"

COMPONENT(UICanvas)
COMPONENT(UIMenu)

void UICanvas::OnCreated() {
    _canvasGroup = Get<CanvasGroup>();
    _raycaster = Get<Raycaster>();

    // What fits a phone's width would be too high for a wider screen.
    const auto scaler = Get<CanvasScaler>();
    if (!scaler || scaler->Mode() != ScreenMatch::WidthOrHeight) return;
    const Vector2 screen = Screen::Size(), reference = scaler->ReferenceResolution();
    scaler->SetMatch(screen.y / screen.x > reference.y / reference.x ? 0 : 1);
}

void UICanvas::Show(bool isShown) {
    _canvasGroup->SetAlpha(isShown ? 1 : 0);
    _canvasGroup->SetBlocksTouches(isShown);
    if (_raycaster) _raycaster->SetEnabled(isShown);
}
