/*
 * Flies a bird to its nest and scares it away when the player comes near. Land and Flee each start
 * tweens and beside them a sequence, which does not wait for the tweens but for the same lengths
 * of time, so the two have to agree. The nest is told of the bird once it has settled, and of its
 * leaving as soon as it flees.
 */
#include "Scripts/Game/Characters/Bird.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Core/Random.h"
#include "Engine/Graphics/Renderer.h"
#include "Engine/Scene/SceneTweens.h"
#include "Plugins/TavrikTech/Utils/TriggerListeners.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Interactable/BirdNestInteractable.h"

COMPONENT(Bird)

namespace {

constexpr int Height = 20, Distance = 20;    // where it comes from and flies to, seen from its nest
constexpr float TurnTime = 1;
constexpr float LandTime = 3, LevelTime = 0.3f, SettleTime = 0.75f;
constexpr float FleeTime = 2;

constexpr std::int32_t IsFlying = NameId("IsFlying");

Vector3 SomewhereAbove(Vector3 place) {
    return place + Vector3(Random::Range(-Distance, Distance), Height, Random::Range(-Distance, Distance));
}

}    // namespace

void Bird::OnCreated() {
    _eventTriggerListener->Enter.Add(this, &Bird::EventTriggerListenerEnter);
    // Has to come before Land, which flies from wherever the bird is.
    sceneObject().SetPosition(SomewhereAbove(_birdNestInteractable->sceneObject().Position()));
    Land();
}

void Bird::Land() {
    _animator->SetBool(IsFlying, true);
    _meshRenderer->SetEnabled(true);
    ::Run(LandSequence(), this);
}

Sequence Bird::LandSequence() {
    const Vector3 nest = _birdNestInteractable->sceneObject().Position();
    MoveTo(sceneObject(), nest, LandTime);
    TurnTowards(nest);
    // The flight goes on meanwhile: 2.7 seconds here and 0.3 for levelling make up the 3 of
    // LandTime.
    co_await Seconds(LandTime - LevelTime);
    // Keeps the heading and takes out pitch and roll, so that it touches down upright. The first
    // turn, of one second, is long over.
    TurnTo(sceneObject(), Math::FromEuler({0, Math::ToEuler(sceneObject().Rotation()).y, 0}), LevelTime);
    co_await Seconds(LevelTime);
    _animator->SetBool(IsFlying, false);
    co_await Seconds(SettleTime);
    // Comes 3.75 seconds after the start, when the bird sits still.
    _eventTriggerListener->sceneObject().SetActive(true);
    _birdNestInteractable->SetIsBirdInNest(true);
}

void Bird::EventTriggerListenerEnter(Collider& other) {
    if (GamePlayer::IsPlayer(other)) Flee();
}

void Bird::Flee() {
    _animator->SetBool(IsFlying, true);
    _birdNestInteractable->SetIsBirdInNest(false);
    _eventTriggerListener->sceneObject().SetActive(false);    // it is scared once
    // Measured from where the bird is now, 20 higher and up to 20 to each side.
    const Vector3 away = SomewhereAbove(sceneObject().Position());
    TurnTowards(away);
    MoveTo(sceneObject(), away, FleeTime).SetEase(Ease::Linear);
    ::Run(FleeSequence(), this);
}

Sequence Bird::FleeSequence() {
    co_await Seconds(FleeTime);
    // The flight ends at this moment. The bird is just not drawn any more, and Land shows it
    // again.
    _meshRenderer->SetEnabled(false);
}

/// It looks at the ground there.
void Bird::TurnTowards(Vector3 place) {
    // From a height of 20, a place 20 away gives a nose 45 degrees down.
    const Vector3 way = Vector3(place.x, 0, place.z) - sceneObject().Position();
    TurnTo(sceneObject(), Math::LookRotation(way, sceneObject().Rotation()), TurnTime);
}
