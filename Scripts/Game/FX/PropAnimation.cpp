/*
 * Keeps a prop hidden until the last locked tile beneath it is open. At creation it collects its
 * tiles, at the start it registers with each and takes its state without a transition. Later calls
 * of UpdateUnlock drop the opened tiles and run ShowSequence once none is left.
 */
#include "Scripts/Game/FX/PropAnimation.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Graphics/Renderer.h"
#include "Plugins/TavrikTech/Audio/AudioSourcePlus.h"
#include "Plugins/TavrikTech/Extenders/Vector2Extender.h"
#include "Scripts/Game/Interactable/UnlockableTileInteractable.h"
#include "Scripts/Game/Map/GameLevel.h"

COMPONENT(PropAnimation, {.needs = {&Animator::Class()}})

namespace {

constexpr float Core = 0.3f;    // what may hang over the edge of a tile does not count
constexpr float SoundVolume = 0.5f;

constexpr std::int32_t InstantHide = NameId("InstantHide"), InstantShow = NameId("InstantShow"), Show = NameId("Show");

}    // namespace

void PropAnimation::OnCreated() {
    _animator = Get<Animator>();
    _mainInteractable = GetInParents<Interactable>(true);
    _lockedTiles = FindTiles();    // as long as it has its size
}

void PropAnimation::OnStarted() {
    // A prop that found no tile has an empty list and is shown at once.
    for (const auto& tile : _lockedTiles) tile->AddProp(*this);
    UpdateUnlock(true);
}

std::vector<Ref<UnlockableTileInteractable>> PropAnimation::FindTiles() const {
    std::vector<Ref<UnlockableTileInteractable>> tiles;
    const auto find = [&](Vector3 from, Vector3 to) {
        const GameLevel& island = *GetInParents<GameLevel>();
        const glm::ivec2 first = UnlockableTileInteractable::CoordinatesAt(from),
                         last = UnlockableTileInteractable::CoordinatesAt(to);
        // Both ends count, and the y of a coordinate is the z of the grid: (2, 3) to (3, 3) visits
        // two places.
        for (int x = first.x; x <= last.x; ++x) {
            for (int z = first.y; z <= last.y; ++z) {
                const auto tile = island.GetTile(glm::ivec2(x, z));
                if (tile && !std::count(tiles.begin(), tiles.end(), tile)) tiles.push_back(tile);
            }
        }
    };
    if (_simpleRaycastTransform) {
        // The same point twice makes a range of one tile.
        find(_simpleRaycastTransform->Position(), _simpleRaycastTransform->Position());
        return tiles;
    }
    for (const Renderer* part : AllInChildren<Renderer>()) {
        const Bounds bounds = part->WorldBounds();
        // A part 2 wide around 5 reaches from 4.7 to 5.3.
        const Vector3 reach = 0.5f * Core * bounds.Size();
        if (!bounds.IsEmpty()) find(bounds.Center() - reach, bounds.Center() + reach);
    }
    return tiles;
}

void PropAnimation::UpdateUnlock(bool instant) {
    std::erase_if(_lockedTiles, [](const auto& tile) { return tile->IsUnlocked(); });
    const bool isShown = _lockedTiles.empty();
    if (isShown && !instant) {
        ::Run(ShowSequence(), this);
    } else {
        _animator->Play(isShown ? InstantShow : InstantHide);
    }
    // This does not wait for ShowSequence, so the interactable is enabled while the delay still
    // runs.
    if (_mainInteractable) _mainInteractable->SetEnabled(isShown);
}

Sequence PropAnimation::ShowSequence() {
    // With an upper end of 0 there is no wait.
    if (Delay.y > 0) co_await Seconds(Vector2Extender::GetRandom(Delay));
    _animator->Play(Show);
    AudioSourcePlus->ResetCooldown();
    AudioSourcePlus->AudioClips = AudioClips;
    AudioSourcePlus->PlayRandomized(SoundVolume);
}
