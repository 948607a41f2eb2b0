/*
 * Stages the start of a scene on arrival out of the base class's directions: the player is turned
 * and laid down, the camera glides in, then the player rolls up and wonders. WashAshore comes
 * before WakeUp, whose roll follows the Ground pose.
 */
#include "Scripts/Game/Cutscenes/ArrivalCutscene.h"

#include "Plugins/TavrikTech/Animations/CharacterAnimationInfo.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Interactable/ChestInteractable.h"
#include "Scripts/Game/Map/GameLevel.h"

COMPONENT(ArrivalCutscene)

void ArrivalCutscene::ShowFace() {
    Place(Player(), Player()->sceneObject().Position(), Math::LookRotation(-Math::Forward));
}

void ArrivalCutscene::WashAshore(float distance, float duration) {
    // Read before anything moves. With a distance of 10 the camera jumps to 10 behind this point
    // along Math::Forward, then glides to it without being awaited.
    const Vector3 shore = Player()->sceneObject().Position();
    ShowFace();
    Pose(Player(), CharacterActionAnimation::Ground, 30);
    CutTo(shore - distance * Math::Forward);
    Show(shore, duration);
}

Sequence ArrivalCutscene::WakeUp() {
    Pose(Player(), CharacterActionAnimation::Roll, 1);
    co_await Seconds(2);
    Act(Player(), "Wonder");
    Exclaim(Player(), "<size=64><shake>?</shake></size>");
}

std::vector<Vector3> ArrivalCutscene::Chests() {
    std::vector<Vector3> places;
    for (const auto& chest : GameLevel::Current()->Pieces<ChestInteractable>()) {
        places.push_back(chest->sceneObject().Position());
    }
    return places;
}
