#pragma once
#include <glm/vec2.hpp>
#include <optional>

#include "Engine/Scene/Component.h"

class Collider;
class ItemData;

/// A square of land. As long as it is locked, something stands on it and in everybody's way.
class UnlockableTileInteractable : public Component {
public:
    static constexpr float Size = 5;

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

    bool IsUnlocked() const;
    void PlayUnlock(bool instant);

    FIELDS(Component, _obstacleMesh, _obstacleCollider, _toolData, _toolCost)
    OPERATIONS(PlayUnlock)

private:
    Sequence ShrinkSequence();

    Ref<SceneObject> _obstacleMesh;
    Ref<Collider> _obstacleCollider;
    Ref<ItemData> _toolData;
    int _toolCost = 0;

    mutable std::optional<glm::ivec2> _coordinateCache;
    std::shared_ptr<std::int32_t> _requiredToolLeft;
};
