#pragma once
#include "Engine/Graphics/SpriteRenderer.h"

/// A patch of dirt whose border shows along the edge away from the camera.
class DirtGround : public Component {
    FIELDS(Component, _borderSpriteRenderer)

protected:
    void OnCreated() override { UpdateBorder(); }

private:
    void UpdateBorder();

    Ref<SpriteRenderer> _borderSpriteRenderer;    // on a child, sliced or tiled
};
