#pragma once
#include "Engine/Scene/Component.h"

/// Turns a prop to a heading and gives it a size of its own, so that copies don't look alike.
class RandomizeProp : public Component {
protected:
    void OnCreated() override;

    FIELDS(Component)
};
