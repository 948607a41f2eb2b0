/*
 * Plays the farewell before the ship leaves: companion and player are brought to their marks, two
 * lines are spoken, and both go on board. DepartureCutscene supplies the steps, this class the
 * marks and the words.
 */
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Cutscenes/DepartureCutscene.h"
#include "Scripts/Game/GameProfile.h"

/// The raft floats, and Lily is proud of it.
class Cutscene01LeaveIsland : public DepartureCutscene {
public:
    Cutscene01LeaveIsland() : DepartureCutscene(&CutsceneProgression::Cutscene01LeaveIsland) {}

    FIELDS(DepartureCutscene, _lilyTargetCutscene, _playerTargetCutscene)

protected:
    Sequence PlaySequence() override {
        co_await AwaitDeparture();
        // Asked for after the wait, so it is the companion of that moment.
        const Ref<CrewmateCharacter> lily = Companion();
        co_await GatherAtShip(lily, _lilyTargetCutscene, _playerTargetCutscene);
        co_await Say(lily, "Oh well done!");
        co_await Say(lily, "让我们用它来，回家");
        co_await GoOnBoard();
    }

private:
    Ref<SceneObject> _lilyTargetCutscene, _playerTargetCutscene;
};
COMPONENT(Cutscene01LeaveIsland)
