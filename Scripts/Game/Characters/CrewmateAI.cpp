#include "Scripts/Game/Characters/CrewmateAI.h"

#include "Engine/Animation/Animator.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimatorHash.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/Navigation.h"
#include "Plugins/TavrikTech/Navigation/NavigationArea.h"
#include "Plugins/TavrikTech/Navigation/NavigationPositionGroup.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Interactable/CookingPotInteractable.h"
#include "Scripts/Game/Layer.h"
#include "Scripts/Game/Map/GameLevel.h"

COMPONENT(CrewmateAI)

namespace {

constexpr float StandUpTime = 2.5f;
constexpr float TimeBeforeMeal = 0.3f;

}    // namespace

const Ref<CrewmateCharacter>& CrewmateAI::Character() {
    if (!_character.IsSet()) _character = Get<CrewmateCharacter>();
    return _character;
}

void CrewmateAI::OnActivated() { sceneObject().SetLayer(Layer::CharacterPhysicDefault()); }

bool CrewmateAI::IsWorking() {
    return Character()->CurrentAction() != CrewmateCharacter::Action::None && !Character()->Navigator()->IsMoving();
}

void CrewmateAI::WarpToDestination(bool isInstant) {
    CharacterControllerNavigator& navigator = *Character()->Navigator();
    const Ref<NavigationArea> green = GameLevel::Current()->GetRandomNavigationArea();
    const Vector3 goal = green ? green->GetRandomPositionInArea() : Vector3(0);
    const Vector3 destination = Navigation::Instance().SamplePosition(goal, navigator);
    if (isInstant) {
        navigator.WarpTo(destination, navigator.Rotation(), true);
    } else {
        Character()->WarpToWithFade(destination, navigator.Rotation(), true);
    }
}

void CrewmateAI::OnUnlock() { ::Run(UnlockSequence(), nullptr); }

Sequence CrewmateAI::UnlockSequence() {
    const Ref<Animator> animator = Character()->CharacterAnimation()->Animator();
    if (animator->GetBool(CharacterAnimatorHash::IsSitting)) {
        animator->SetBool(CharacterAnimatorHash::IsSitting, false);
        co_await Seconds(StandUpTime);
    }
    if (IsAlive()) SetEnabled(true);    // it may have left the island
}

void CrewmateAI::Tick() {
    if (_needToEat && !IsEating()) _eating.Start(EatingSequence(), &sceneObject());
}

void CrewmateAI::OnDeactivated() {
    _eating.Stop();
    LeaveTable();
}

Sequence CrewmateAI::EatingSequence() {
    const Ref<CookingPotInteractable> pot = GameLevel::Current()->CookingPotInteractable();
    const Ref<Crew> crew = Game::Instance().Crew();
    const Ref<CharacterControllerNavigator> navigator = Character()->Navigator();
    _table = pot->EatingNavPositionGroup();
    NavigationPositionGroup::INavigatorInfo place;
    const auto isHungry = [&] { return crew->NeedToEat() && pot->HasFood(); };
    while (isHungry()) {
        const bool isOnItsWay = place && (place->PositionReached || navigator->IsMoving());
        if (!isOnItsWay && !_table->AddAndMove(*navigator, place)) break;
        co_await NextFrame();
        if (!place->PositionReached) continue;
        navigator->LookAt(pot->sceneObject(), true);
        co_await Seconds(TimeBeforeMeal);
        while (isHungry()) {
            co_await pot->Feed(*this);
            co_await NextFrame();
        }
    }
    LeaveTable();
}

void CrewmateAI::LeaveTable() {
    if (_table) _table->Remove(*Character()->Navigator());
    _table = nullptr;
    _needToEat = false;
}
