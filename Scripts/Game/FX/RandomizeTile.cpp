/*
 * Picks flip and picture at creation, then removes the component.
 */
#include "Scripts/Game/FX/RandomizeTile.h"

#include "Plugins/TavrikTech/Extenders/ListExtender.h"

COMPONENT(RandomizeTile, {.needs = {&SpriteRenderer::Class()}})

void RandomizeTile::OnCreated() {
    SpriteRenderer& tile = *Get<SpriteRenderer>();
    if (Random::Value() > 0.5f) {
        // Flipping both axes is a half turn, so the picture isn't mirrored.
        tile.SetFlipX(true);
        tile.SetFlipY(true);
    }
    if (!_tileSprites.empty()) tile.SetSprite(ArrayExtender::GetRandom(_tileSprites));
    Destroy(*this);
}
