#pragma once
#include "Scripts/Game/Cutscenes/Cutscene.h"

/// The first minute on an island. It begins in the dark, as soon as the island is there.
class ArrivalCutscene : public Cutscene {
public:
    FIELDS(Cutscene)

protected:
    using Cutscene::Cutscene;

    /// Turns the player to the camera while it is dark: whoever comes by ship looks inland.
    void ShowFace();
    /// The player lies on the ground, and the camera comes near from the south.
    void WashAshore(float distance, float duration);
    /// Up again, and where is this?
    Sequence WakeUp();
    /// Where the island's chests stand, in the order of its list.
    static std::vector<Vector3> Chests();
};
