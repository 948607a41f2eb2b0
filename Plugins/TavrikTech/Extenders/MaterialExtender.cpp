/*
 * Puts a sprite's texture on a material, and its area if that is not the whole texture.
 */
#include "Plugins/TavrikTech/Extenders/MaterialExtender.h"

#include "Engine/Graphics/Texture.h"

void MaterialExtender::SetSpriteTexture(Material& material, const Sprite& sprite) {
    static const int MainTextureArea = ShaderProperty::Id("_MainTexArea");
    const Vector4 size(sprite.GetTexture()->width, sprite.GetTexture()->height, sprite.GetTexture()->width,
                       sprite.GetTexture()->height);
    material.SetTexture(ShaderProperty::MainTexture, sprite.GetTexture());
    // The shader gets fractions: a width of 64 in a texture of 256 becomes 0.25.
    if (sprite.Area() != Vector4(0, 0, size.x, size.y)) material.SetVector(MainTextureArea, sprite.Area() / size);
}
