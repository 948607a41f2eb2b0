#include "Scripts/Game/UI/WorldSpace/UIWorldspacePopup.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Physics/Collider.h"
#include "Plugins/TavrikTech/FX/Billboard.h"
#include "Scripts/Game/UI/UICanvas.h"
#include "Scripts/Game/Utils/EnableOnPlayerTrigger.h"

COMPONENT(UIWorldspacePopup)

void UIWorldspacePopup::OnCreated() {
    _canvasGroup = Get<CanvasGroup>();
    _billboard = Get<Billboard>();
    UICanvas::TakeUICamera(*this);
    SetEnabled(false);
    if (_triggerCollider) _triggerCollider->sceneObject().Add<EnableOnPlayerTrigger>().Behaviour = *this;
}

void UIWorldspacePopup::Show(bool isShown) {
    _canvasGroup->SetAlpha(isShown ? 1 : 0);
    _billboard->SetEnabled(isShown);
}
