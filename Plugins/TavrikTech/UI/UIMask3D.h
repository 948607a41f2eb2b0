#pragma once
#include "Engine/Scene/Component.h"

/// Makes the image beside it a window: models below its object are seen through it and nowhere else. For boards that
/// stand in the world.
class UIMask3D : public Component {
    FIELDS(Component)

protected:
    void LateTick() override { MaskChildren(); }

private:
    void MaskChildren() const;
};
