#pragma once
#include "Engine/Scene/Component.h"

/// Keeps its object where the camera looks: a cloud of petals, say, that need not fill a whole island.
class TrackCameraTargetPosition : public Component {
    FIELDS(Component, _lockedAxis)

protected:
    void Tick() override;

private:
    int _lockedAxis = 0;    // the sum of those on which it keeps its own place: 1 is x, 2 is y, 4 is z
};
