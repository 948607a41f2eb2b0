#include "Scripts/Game/UI/WorldSpace/UIWorldspacePopup.h"

#include "Engine/Interface/Canvas.h"
#include "Plugins/TavrikTech/FX/Billboard.h"
#include "Scripts/Game/UI/UICanvas.h"

COMPONENT(UIWorldspacePopup)

void UIWorldspacePopup::OnCreated() {
    _canvasGroup = Get<CanvasGroup>();
    _billboard = Get<Billboard>();
    UICanvas::TakeUICamera(*this);
    SetEnabled(false);
}

void UIWorldspacePopup::Show(bool isShown) {
    _canvasGroup->SetAlpha(isShown ? 1 : 0);
    _billboard->SetEnabled(isShown);
}
