#include "Scripts/Game/UI/UICanvas.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/System/Screen.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Plugins/TavrikTech/FX/Billboard.h"

// What lies on it may ask for the size of the screen in its creation.
COMPONENT(UICanvas, {.order = -20})

void UICanvas::TakeUICamera(const Component& component) {
    const auto canvas = component.Get<Canvas>();
    if (canvas && canvas->IsRoot() && canvas->Mode() != CanvasMode::Screen) {
        canvas->SetCamera(TargetCamera::Instance().UICamera());
    }
}

void UICanvas::OnCreated() {
    _canvasGroup = Get<CanvasGroup>();
    _raycaster = Get<Raycaster>();
    _billboard = Get<Billboard>();

    TakeUICamera(*this);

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
    if (_billboard) _billboard->SetEnabled(isShown);
}
