/*
 * Holds the opening that house scenes share.
 */
#include "Scripts/Game/Cutscenes/HUB/HouseCutscene.h"

#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Items/CrewmateData.h"

COMPONENT(HouseCutscene)

Sequence HouseCutscene::MeetAt(Ref<BuildingInteractable> house, Ref<CrewmateData> host, Ref<SceneObject> hostMark,
                               Vector3 beside) {
    // Capturing by reference holds across the wait, as by-value parameters live in the coroutine's
    // frame.
    co_await Until([&house] { return house->IsBuild(); });
    co_await Seconds(0.5f);    // for a look at it
    co_await Begin();
    // The change of character, both placements and the camera move happen unseen, before FadeIn.
    co_await FadeToBlack(0.5f);
    co_await SwapToMainCharacter();
    Place(CheckCrewmate(host), hostMark);
    Place(Player(), _playerWarpPosition);
    co_await Show(_playerWarpPosition->Position() + beside, 1);
    co_await FadeIn(0.5f);
}
