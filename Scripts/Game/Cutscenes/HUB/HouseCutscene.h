#pragma once
#include "Scripts/Game/Cutscenes/Cutscene.h"

class BuildingInteractable;

/// A house of the harbour has been built, and somebody tells the player what it is good for.
class HouseCutscene : public Cutscene {
public:
    FIELDS(Cutscene, _playerWarpPosition)

protected:
    using Cutscene::Cutscene;

    /// Waits for the house. Then the player, as its own character, stands before it, and the host on his mark. The
    /// camera looks at a place beside the player.
    Sequence MeetAt(Ref<BuildingInteractable> house, Ref<CrewmateData> host, Ref<SceneObject> hostMark, Vector3 beside);

private:
    Ref<SceneObject> _playerWarpPosition;
};
