#pragma once
#include "Scripts/Game/Cutscenes/Cutscene.h"

/// A few words before the ship leaves an island for the first time. The voyage begins in the dark in which this ends.
class DepartureCutscene : public Cutscene {
public:
    FIELDS(Cutscene)

protected:
    using Cutscene::Cutscene;

    /// Waits until the player wants to leave, and it gets dark.
    Sequence AwaitDeparture();
    /// It gets light, and both stand before the ship.
    Sequence GatherAtShip(Ref<CrewmateCharacter> speaker, Ref<SceneObject> speakerMark, Ref<SceneObject> playerMark);
    Sequence GoOnBoard();
    void OnPlayed() override;
};
