#pragma once
#include "Engine/Scene/Component.h"

/// Lets the camera rig beside it follow the player.
class GameCamera : public Component {
protected:
    void OnStarted() override;

    FIELDS(Component)
};
