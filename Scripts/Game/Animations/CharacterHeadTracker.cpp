/*
 * Looks for something to look at whenever _nextTryFindTargetTime has come, and hands it to the
 * head animation, which keeps the current target. An infinite time stops the search until one of
 * the handlers sets another. Interactions, levels and scenes all steer through this one time,
 * while visibility has its own flag, so that hiding a character does not upset the schedule.
 */
#include "Scripts/Game/Animations/CharacterHeadTracker.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Animations/CharacterHeadAnimation.h"
#include "Plugins/TavrikTech/Interaction/IInteractable.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Layer.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/UI/GameUI.h"

COMPONENT(CharacterHeadTracker)

namespace {

constexpr float Sight = 5;
constexpr std::size_t MostTargets = 16;
constexpr double DelayAfterScene = 1, DelayAfterNewTarget = 1.5, DelayAfterSameTarget = 0.5;

bool IsInScene() { return GameUI::HasInstance() && GameUI::Instance().InCinematicMode(); }

}    // namespace

void CharacterHeadTracker::OnCreated() {
    Get<CrewmateCharacter>()->InteractionChanged.Add(this, &CharacterHeadTracker::CrewmateCharacterInteractionChanged);
    GameLevel::Loaded->Add(this, &CharacterHeadTracker::GameLevelLoaded);
    GameLevel::Unloaded->Add(this, &CharacterHeadTracker::GameLevelUnloaded);
    GameUI::InCinematicModeChanged->Add(this, &CharacterHeadTracker::GameUIInCinematicModeChanged);
    // The event tells of changes alone, so a scene that is already playing has to be asked for
    // here.
    if (IsInScene()) _nextTryFindTargetTime = Math::Infinity;
}

void CharacterHeadTracker::OnDeactivated() {
    LookAt({});
    // After the next activation the search need not wait.
    _nextTryFindTargetTime = -Math::Infinity;
}

void CharacterHeadTracker::LateTick() {
    if (!_sleep && Time::Now() >= _nextTryFindTargetTime) TryFindTarget();
}

void CharacterHeadTracker::LookAt(const Ref<SceneObject>& target) {
    _characterHeadAnimation->SetHeadTrackingTarget(target, Vector3(0));
}

void CharacterHeadTracker::TryFindTarget() {
    const Vector3 head = _characterHeadAnimation->HeadTransform()->Position(), facing = sceneObject().Forward();
    std::array<Ref<Collider>, MostTargets> found;
    const int count = Physics::OverlapSphere(found, head, Sight, {.layers = Layer::MaskHeadTrackingTarget()});

    Ref<SceneObject> best;
    float bestScore = Math::Infinity;
    for (int i = 0; i < count; ++i) {
        SceneObject& target = found[std::size_t(i)]->sceneObject();
        const Vector3 way = target.Position() - head;
        const float distance = glm::length(way);
        if (distance == 0) continue;    // its own face
        // With a facing of length 1, this is the distance times one minus the cosine of the angle.
        // Something 4 ahead scores 0, something 2 to the side scores 2, and something 2 behind
        // scores 4, so direction can outweigh nearness.
        const float score = distance - glm::dot(facing, way);    // 0 straight ahead
        if (score < bestScore) {
            bestScore = score;
            best = target;
        }
    }
    // Has to be compared before LookAt replaces the old target. A change, even to nothing, holds
    // for 1.5 seconds, which limits how often the head turns; an unchanged result is checked again
    // after 0.5.
    const bool isNew = best != _characterHeadAnimation->HeadTrackingTarget();
    _nextTryFindTargetTime = Time::Now() + (isNew ? DelayAfterNewTarget : DelayAfterSameTarget);
    LookAt(best);
}

// What interrupts it.

void CharacterHeadTracker::CrewmateCharacterInteractionChanged(SimpleInteractor& sender) {
    if (!Game::HasInstance() || !Game::IsPlaying()) return;
    // The use is over. TryFindTarget also replaces the infinite time set below, so LateTick goes
    // on searching afterwards.
    if (sender.DisableInteractions() || !sender.CurrentInteractable()) return TryFindTarget();
    LookAt(sender.CurrentInteractable()->HeadTrackingTarget());
    // Otherwise LateTick would soon turn the head away from what is being used.
    _nextTryFindTargetTime = Math::Infinity;
}

void CharacterHeadTracker::GameLevelLoaded(GameLevel&) {
    // In a scene the time stays infinite, and the end of the scene sets it. While disabled, what
    // OnDeactivated has set is kept.
    if (!IsEnabled() || IsInScene()) return;
    _nextTryFindTargetTime = Time::Now() + DelayAfterLevelLoad;
}

void CharacterHeadTracker::GameLevelUnloaded(GameLevel&) { LookAt({}); }

void CharacterHeadTracker::GameUIInCinematicModeChanged(GameUI& sender) {
    if (!IsEnabled()) return;
    // The target is dropped at both ends of a scene; the search rests during it and resumes one
    // second after it.
    LookAt({});
    _nextTryFindTargetTime = sender.InCinematicMode() ? Math::Infinity : Time::Now() + DelayAfterScene;
}

void CharacterHeadTracker::OnVisibilityChanged(bool visible) {
    // Noted even while disabled, so that it is right after the next activation.
    _sleep = !visible;
    if (!visible && IsEnabled()) LookAt({});
}
