/*
 * Plays the farewell of one particular crewmate at the ship. AwaitDeparture, GatherAtShip and
 * GoOnBoard must come in this order, with his words between the last two.
 */
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Cutscenes/DepartureCutscene.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/CrewmateData.h"

/// Nate wonders whether all his things will find room on board.
class Cutscene02LeaveIsland : public DepartureCutscene {
public:
    Cutscene02LeaveIsland() : DepartureCutscene(&CutsceneProgression::Cutscene02LeaveIsland) {}

    FIELDS(DepartureCutscene, _businessmanTargetCutscene, _playerTargetCutscene, _crewmateCardData)

protected:
    Sequence PlaySequence() override {
        co_await AwaitDeparture();
        // The speaker is found by his card data rather than through Companion(), so these lines
        // stay with him whoever else is along.
        const Ref<CrewmateCharacter> nate = CheckCrewmate(_crewmateCardData);
        co_await GatherAtShip(nate, _businessmanTargetCutscene, _playerTargetCutscene);
        co_await Say(nate, "It was fast!");
        co_await Say(nate, "我希望有足够的空间");
        co_await GoOnBoard();
    }

private:
    Ref<SceneObject> _businessmanTargetCutscene, _playerTargetCutscene;
    Ref<CrewmateData> _crewmateCardData;
};
COMPONENT(Cutscene02LeaveIsland)
