/*
 * Loads a sprite's picture, works out its size in units and gives its renderer a flat box in the
 * world. PNG files are registered as sprites at program start.
 */
#include "Engine/Graphics/SpriteRenderer.h"

#include "Engine/Graphics/Images.h"
#include "Engine/Scene/Content.h"

ASSET(Sprite)
COMPONENT(SpriteRenderer)

static const bool IsPictureKnown = Content::AddPlainFile(".png", "Sprite", "image");

void Sprite::OnLoaded() { _texture = Images::Load(image); }

// Without a positive width and height it falls back to the whole texture, so OnLoaded must have
// run.
Vector4 Sprite::Area() const {
    return area.z > 0 && area.w > 0 ? area : Vector4(0, 0, _texture->width, _texture->height);
}

Vector2 Sprite::SizeInUnits() const { return Vector2(Area().z, Area().w) / pixelsPerUnit; }

void SpriteRenderer::SetSprite(Ref<Sprite> newSprite) { sprite = std::move(newSprite); }

Vector2 SpriteRenderer::Size() const {
    const bool hasOwnSize = mode != Mode::Simple && size != Vector2(0);
    return hasOwnSize ? size : sprite ? sprite->SizeInUnits() : Vector2(0);
}

Bounds SpriteRenderer::WorldBounds() const {
    Bounds box;
    if (!sprite) return box;
    // The pivot lies on the object's origin: a 2 by 1 sprite with pivot 0.5 starts at (-1, -0.5).
    const Vector2 lower = -Size() * sprite->Pivot();
    box.Include(Vector3(lower, 0));
    box.Include(Vector3(lower + Size(), 0));
    return box.Transformed(sceneObject().World());
}
