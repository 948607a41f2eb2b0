/*
 * Explains the workshop once it is built. The scene moves player and crewmate to marks behind a
 * black screen, lets her speak, and afterwards puts the player back where it was.
 */
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Cutscenes/Cutscene.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Items/CrewmateData.h"

/// The first workshop that the crew has built itself: Lily explains what it is good for.
class Cutscene02BuildWorkshop : public Cutscene {
public:
    Cutscene02BuildWorkshop() : Cutscene(&CutsceneProgression::Cutscene02BuildWorkshop) {}

    FIELDS(Cutscene, _crewmateCardData, _targetCutscene, _playerTargetCutscene, _workshopBuilding)

protected:
    Sequence PlaySequence() override {
        // Both must hold in the same check: a finished workshop without the crewmate who explains
        // it keeps the scene waiting.
        co_await Until([this] { return _workshopBuilding->IsBuild() && CheckCrewmate(_crewmateCardData); });
        co_await Seconds(0.5f);
        co_await Begin();
        // Read before anybody is moved; after the placement below the old spot would be lost.
        const Vector3 before = Player()->sceneObject().Position();
        const Quaternion southward = Math::FromEuler({0, 180, 0});
        co_await FadeToBlack(0.5f);
        const Ref<CrewmateCharacter> lily = CheckCrewmate(_crewmateCardData);
        // Keeping the handle lets the player's placement start before hers is waited for.
        const SequenceHandle placed = Place(lily, _targetCutscene);
        Place(Player(), _playerTargetCutscene);
        co_await placed;
        Show(lily, 1.5f);
        co_await Seconds(0.5f);
        co_await FadeIn(0.5f);
        co_await Say(lily, "我们建了一个工作台！");
        co_await Say(lily, "Drop items into its storage.");
        co_await Say(lily, "And one of the crewmate will come\n to craft a hammer for you.");
        co_await Say(lily, "Also...<color=red>I work on the island</color>\n when you are not here.");
        co_await Say(lily, "Feel free to leave\n and come back later.");
        co_await FadeToBlack(0.5f);
        // Done while the screen is black, and awaited, so that ShowPlayer finds the player back in
        // its place, turned half round.
        co_await Place(Player(), before, southward);
        co_await ShowPlayer();
    }

private:
    Ref<CrewmateData> _crewmateCardData;
    Ref<SceneObject> _targetCutscene, _playerTargetCutscene;
    Ref<BuildingInteractable> _workshopBuilding;
};
COMPONENT(Cutscene02BuildWorkshop)
