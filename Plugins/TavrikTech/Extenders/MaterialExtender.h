#pragma once
#include "Engine/Graphics/SpriteRenderer.h"

namespace MaterialExtender {

/// Shows the sprite: of a texture with many pictures, only its own.
void SetSpriteTexture(Material& material, const Sprite& sprite);

}    // namespace MaterialExtender
