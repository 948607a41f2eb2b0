/*
 * Hides and shows a popup through its alpha and its Billboard, following the component's enabled
 * state. If there is a trigger collider, an EnableOnPlayerTrigger beside it does the switching.
 * While enabled, the popup slides up the screen as long as the player's body would be covered by
 * it.
 */
#include "Scripts/Game/UI/WorldSpace/UIWorldspacePopup.h"

#include "Engine/Graphics/Camera.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Rect.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/FX/Billboard.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/UI/UICanvas.h"
#include "Scripts/Game/Utils/EnableOnPlayerTrigger.h"

COMPONENT(UIWorldspacePopup)

namespace {

constexpr float BodyHeight = 2, BodyWidth = 0.9f;
constexpr float LiftSpeed = 6, HighestLift = 1.6f;    // who is farther away is not behind the thing

}    // namespace

void UIWorldspacePopup::OnCreated() {
    _canvasGroup = Get<CanvasGroup>();
    _billboard = Get<Billboard>();
    // LateTick moves the object itself, so the resting place is kept apart; starting from the
    // current position would add up the lifts.
    _place = sceneObject().LocalPosition();
    UICanvas::TakeUICamera(*this);
    SetEnabled(false);
    if (_triggerCollider) _triggerCollider->sceneObject().Add<EnableOnPlayerTrigger>().Behaviour = *this;
}

void UIWorldspacePopup::Show(bool isShown) {
    _canvasGroup->SetAlpha(isShown ? 1 : 0);
    _billboard->SetEnabled(isShown);
}

void UIWorldspacePopup::LateTick() {
    if (!Camera::Main()) return;
    const Vector3 place = sceneObject().Parent()->ToWorld(_place);
    _lift = Math::MoveTowards(_lift, WantedLift(place), LiftSpeed * Time::RealDelta());
    sceneObject().SetPosition(place + (Camera::Main()->sceneObject().Rotation() * Math::Up * _lift));
}

float UIWorldspacePopup::WantedLift(Vector3 place) const {
    const Quaternion view = Camera::Main()->sceneObject().Rotation();
    const Vector3 up = view * Math::Up;
    // Measured from the resting place, not the lifted one, so the lift does not influence itself.
    const Vector3 body = Game::Instance().Player()->Character()->sceneObject().Position() - place;
    const Vector2 size = Get<Rect>()->Size() * sceneObject().LocalScale().x;
    const float head = glm::dot(body + Math::Up * BodyHeight, up), feet = glm::dot(body, up);
    // Sideways they overlap when the distance is below half of both widths: a popup 1.1 wide gives
    // (1.1 + 0.9) / 2 = 1.
    const bool isBehind = std::abs(glm::dot(body, view * Math::Right)) < (size.x + BodyWidth) / 2 && feet < size.y;
    // With a level camera and feet 0.8 below the place, the head is at 1.2, so the popup rises by
    // 1.2.
    return isBehind && head > 0 && head < HighestLift ? head : 0;
}
