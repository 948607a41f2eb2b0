#pragma once
#include "Engine/Audio/AudioClip.h"
#include "Engine/Scene/Component.h"

class Animator;
class AudioSourcePlus;
class Interactable;
class UnlockableTileInteractable;

/// Something that stands on land tiles and pops up once all of them are open. It must not be a part of a tile. Its
/// animator has the states InstantHide, InstantShow and Show.
class PropAnimation : public Component {
public:
    // Of the tile, for when it pops up.
    Ref<::AudioSourcePlus> AudioSourcePlus;
    std::vector<Ref<AudioClip>> AudioClips;

    /// Tiles call it when they open.
    void UpdateUnlock(bool instant);

    FIELDS(Component, _simpleRaycastTransform, Delay)

protected:
    void OnCreated() override;
    void OnStarted() override;

private:
    std::vector<Ref<UnlockableTileInteractable>> FindTiles() const;
    Sequence ShowSequence();

    Ref<SceneObject> _simpleRaycastTransform;    // stands there; if empty, wherever its parts do
    Vector2 Delay{0};                            // seconds, from and to, until it pops up

    Ref<Animator> _animator;
    Ref<Interactable> _mainInteractable;    // that it is a part of; may be empty
    std::vector<Ref<UnlockableTileInteractable>> _lockedTiles;
};
