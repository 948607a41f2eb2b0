#pragma once
#include <glm/vec2.hpp>
#include <optional>

#include "Engine/Audio/AudioClip.h"
#include "Engine/Time/Sequence.h"
#include "Plugins/TavrikTech/Interaction/Interactable.h"
#include "Scripts/Game/Items/DataCount.h"

class Animator;
class AudioSourcePlus;
class CanvasGroup;
class GameLevel;
class ItemData;
class NavigationObstacle;
class PropAnimation;
class Text;

/// A square of land. As long as it is locked, something stands on it and in everybody's way. The player opens it by
/// standing there, tool by tool.
class UnlockableTileInteractable : public Interactable {
public:
    static constexpr float Size = 5;
    /// Neighbours in the island's grid.
    enum class RequiredTilesDirection { Top, Bottom, Right, Left };

    /// The cell of the island's grid, x and z.
    static glm::ivec2 CoordinatesAt(Vector3 position);
    glm::ivec2 Coordinates() const;
    /// To the middle of its cell, on the ground.
    void SnapToGrid();

    /// In tools, as authored.
    int ToolCost() const { return _toolCost; }
    int RequiredGoldLeft() const { return _requiredToolLeft ? *_requiredToolLeft : _toolCost; }
    /// What is left to pay is a place in the island's record.
    void LoadProfile(std::shared_ptr<std::int32_t> requiredToolLeft);

    /// Something that grows instead of giving way counts as unlocked only while it grows.
    bool IsUnlocked() const;
    /// Are the tiles open that have to be open first? Then this one can be paid.
    bool IsUnlockable() const;
    /// What it costs is to be seen, if the player comes near.
    bool IsUIDisplayed() const { return !IsUnlocked() && IsUnlockable() && RequireDirectionUnlocked(); }
    void UpdateUI(bool skipAnimation);

    void PlayUnlock(bool instant);

    /// Something that stands here and shows itself when the tile is open.
    void AddProp(PropAnimation& prop);

    bool CanInteract(IInteractor& interactor) override;
    void OnBeginInteract(IInteractor& interactor) override;
    void OnEndInteract(IInteractor& interactor) override;

    FIELDS(Interactable, _obstacleMesh, _obstacleCollider, _resourcesCostGroup, _valueText, _disappearOnUnlock,
           _toolData, _unlockAnimators, _dependentTo, _toolCost, _requireDirectionUnlocked, _giveItem, _spendingSounds,
           _unlockTileSounds, _unlockPropSounds)
    OPERATIONS(PlayUnlock)

protected:
    void OnCreated() override;
    void Tick() override;
    void OnDeactivated() override;

private:
    using Sounds = std::vector<Ref<AudioClip>>;

    void SetRequiredGoldLeft(int toolsLeft, bool canPayMore);
    bool RequireDirectionUnlocked() const;
    Ref<UnlockableTileInteractable> Neighbour(RequiredTilesDirection direction) const;
    void ShowCost(bool isShown);

    Sequence SpendSequence();
    void PlaySpendingSound();
    Sequence ThrowToolSequence();
    void Animate(std::int32_t trigger);

    Sequence CreatedSequence();
    Sequence PlayUnlockSequence(float pause);
    Sequence DisableMeshSequence();
    void UnlockReward();
    /// One after the other, or they would fly as one lump.
    Sequence UnlockRewardSequence(float delay);

    Ref<SceneObject> _obstacleMesh;
    Ref<Collider> _obstacleCollider;
    Ref<CanvasGroup> _resourcesCostGroup;
    Ref<Text> _valueText;
    bool _disappearOnUnlock = true;    // or else it grows from nothing, like a bridge
    Ref<ItemData> _toolData;
    std::vector<Ref<Animator>> _unlockAnimators;    // without any, it just shrinks or grows
    std::vector<Ref<UnlockableTileInteractable>> _dependentTo;
    int _toolCost = 0;
    std::vector<RequiredTilesDirection> _requireDirectionUnlocked;
    DataCount<ItemData> _giveItem;
    Sounds _spendingSounds, _unlockTileSounds, _unlockPropSounds;

    Ref<GameLevel> _gameLevel;
    Ref<AudioSourcePlus> _audioSourcePlus;
    std::vector<Ref<NavigationObstacle>> _navMeshObstacles;
    std::vector<Ref<PropAnimation>> _linkedProps;
    mutable std::optional<glm::ivec2> _coordinateCache;
    std::shared_ptr<std::int32_t> _requiredToolLeft;
    Vector3 _resourcesCostStartScale{1};
    double _latestUIDisplayCullCheckTime = -Math::Infinity;
    SequenceHandle _spending;
    bool _isPlayingUnlock = false;
};
ENUM(UnlockableTileInteractable::RequiredTilesDirection, Top, Bottom, Right, Left)
