/*
 * Plays when the town hall has been built. MeetAt, from HouseCutscene, does the waiting and brings
 * player and host together; the rest is the host's walk, his words and a turn towards what he
 * speaks of.
 */
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Cutscenes/HUB/HouseCutscene.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Interactable/BuildingInteractableAutomatic.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UITownHall.h"

/// The town hall stands, and Andy knows who will pay for supplies.
class CutsceneHUBTownHall : public HouseCutscene {
public:
    CutsceneHUBTownHall() : HouseCutscene(&CutsceneProgression::CutsceneHUBTownHall) {}

    FIELDS(HouseCutscene, _townHall, _andyCardData, _andyPosition01, _andyPosition02)

protected:
    Sequence PlaySequence() override {
        // The last argument is added to the player's mark, so the camera looks one unit ahead and
        // one to the right of it.
        co_await MeetAt(_townHall, _andyCardData, _andyPosition01, Math::Forward + Math::Right);
        const Ref<CrewmateCharacter> andy = CheckCrewmate(_andyCardData);
        WalkTo(andy, _andyPosition02, 3);
        co_await Seconds(1);
        co_await Say(andy, "You work well, buddy!");
        FaceEachOther(Player(), andy);
        co_await Seconds(1);
        co_await Say(andy, "Now we can sell some \nof our supplies to get money.");
        co_await Seconds(0.5f);
        // Face takes a point, here one ahead and one to the left of him, which turns him
        // diagonally. The test is needed because his position is read directly.
        if (andy) Face(andy, andy->sceneObject().Position() + Math::Forward - Math::Right);
        co_await Seconds(0.5f);
        co_await Say(andy, "Check the order board there.");
    }
    void OnPlayed() override { GameUI::Instance().Screen<UITownHall>().SetEnabled(true); }

private:
    Ref<BuildingInteractableAutomatic> _townHall;
    Ref<CrewmateData> _andyCardData;
    Ref<SceneObject> _andyPosition01, _andyPosition02;
};
COMPONENT(CutsceneHUBTownHall)
