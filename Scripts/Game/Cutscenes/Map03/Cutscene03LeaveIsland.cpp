/*
 * Plays a farewell that first hands control to a fixed crewmate, whoever was being played. Only
 * then are the speaker and the player led to the ship.
 */
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Cutscenes/DepartureCutscene.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/CrewmateData.h"

/// Andy would carry everybody's bags. Whoever led the party here, it is Kit who takes the helm.
class Cutscene03LeaveIsland : public DepartureCutscene {
public:
    Cutscene03LeaveIsland() : DepartureCutscene(&CutsceneProgression::Cutscene03LeaveIsland) {}

    FIELDS(DepartureCutscene, _strongManTargetCutscene, _playerTargetCutscene, _crewmateCardData, _playerCardData)

protected:
    Sequence PlaySequence() override {
        co_await AwaitDeparture();
        Crew& crew = TheCrew();
        // The choice is set first, so that ApplyParty on the next line works with it.
        crew.SetControlledCrewmate(_playerCardData);
        crew.ApplyParty();
        co_await Seconds(2);
        // Looked up after the party has been applied, so that this is his body as it stands after
        // the change.
        const Ref<CrewmateCharacter> andy = CheckCrewmate(_crewmateCardData);
        co_await GatherAtShip(andy, _strongManTargetCutscene, _playerTargetCutscene);
        co_await Say(andy, "Mission accomplished. \nTime to move on.");
        co_await Say(andy, "Need a hand with your bags? \nLet me help you.");
        co_await Say(andy, "我们走吧！");
        co_await GoOnBoard();
    }

private:
    Ref<SceneObject> _strongManTargetCutscene, _playerTargetCutscene;
    Ref<CrewmateData> _crewmateCardData, _playerCardData;
};
COMPONENT(Cutscene03LeaveIsland)
