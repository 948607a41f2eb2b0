#include "Scripts/Game/Characters/CrewmateAI.h"

#include "Engine/Animation/Animator.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimatorHash.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/Navigation.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Layer.h"

COMPONENT(CrewmateAI)

namespace {

constexpr float StandUpTime = 2.5f;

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
    const Vector3 destination = Navigation::Instance().SamplePosition(Vector3(0), navigator);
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
