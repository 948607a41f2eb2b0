#pragma once
#include "Engine/Scene/Component.h"

/// Turns a prop to a heading of its own and makes it a little smaller or larger than authored,
/// so that copies don't look alike.
class RandomizeProp : public Component {
    FIELDS(Component)

protected:
    void OnCreated() override;
};
