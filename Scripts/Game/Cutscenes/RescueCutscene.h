#pragma once
#include "Scripts/Game/Cutscenes/Cutscene.h"

/// Somebody is free at last, and thanks the player.
class RescueCutscene : public Cutscene {
public:
    FIELDS(Cutscene, _crewmateCardData, _targetCutscene, _playerTargetCutscene)

protected:
    using Cutscene::Cutscene;

    /// Waits until he is free and on his feet, and looks at him. If he is not on the island, because the game was left
    /// before he could say anything, the scene goes on without him: what he had to give still counts.
    Sequence AwaitRescue();
    /// The same, and then he comes to his mark, and the player stands before him.
    Sequence Meet();
    /// Of whom this tells.
    Ref<CrewmateCharacter> Friend() const { return CheckCrewmate(_crewmateCardData); }
    const Ref<CardData>& OwnCard() const;

private:
    Ref<CrewmateData> _crewmateCardData;
    Ref<SceneObject> _targetCutscene, _playerTargetCutscene;
};
