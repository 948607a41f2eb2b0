#pragma once
#include "Engine/Graphics/SpriteRenderer.h"

/// Gives a tile one of several pictures, every other time upside down, and is gone.
class RandomizeTile : public Component {
    FIELDS(Component, _tileSprites)

protected:
    void OnCreated() override;

private:
    std::vector<Ref<Sprite>> _tileSprites;    // none: the tile keeps its own
};
