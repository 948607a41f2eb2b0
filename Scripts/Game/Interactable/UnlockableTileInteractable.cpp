#include "Scripts/Game/Interactable/UnlockableTileInteractable.h"

#include "Engine/Navigation/NavigationObstacle.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Scene/SceneTweens.h"
#include "Engine/System/Haptics.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Map/GameLevel.h"

COMPONENT(UnlockableTileInteractable)

namespace {
constexpr float UnlockTime = 0.5f;
}

glm::ivec2 UnlockableTileInteractable::CoordinatesAt(Vector3 position) {
    return {Numbers::RoundToInt(position.x / Size), Numbers::RoundToInt(position.z / Size)};
}

glm::ivec2 UnlockableTileInteractable::Coordinates() const {
    if (!_coordinateCache) _coordinateCache = CoordinatesAt(sceneObject().Position());
    return *_coordinateCache;
}

void UnlockableTileInteractable::SnapToGrid() {
    _coordinateCache = CoordinatesAt(sceneObject().Position());
    sceneObject().SetPosition(Size * Vector3(_coordinateCache->x, 0, _coordinateCache->y));
}

void UnlockableTileInteractable::LoadProfile(std::shared_ptr<std::int32_t> requiredToolLeft) {
    _requiredToolLeft = std::move(requiredToolLeft);
    if (*_requiredToolLeft < 1) PlayUnlock(true);
}

bool UnlockableTileInteractable::IsUnlocked() const { return !_obstacleCollider->IsEnabled(); }

void UnlockableTileInteractable::PlayUnlock(bool instant) {
    if (IsUnlocked()) return;
    if (_requiredToolLeft) *_requiredToolLeft = 0;
    _obstacleCollider->SetEnabled(false);
    for (NavigationObstacle* obstacle : AllInChildren<NavigationObstacle>()) obstacle->SetEnabled(false);
    if (instant) {
        _obstacleMesh->SetActive(false);
    } else {
        ::Run(ShrinkSequence(), this);
        if (const auto island = GetInParents<GameLevel>()) island->UpdateAccessibleInteractables();
        Haptics::Pulse(HapticType::MediumImpact);
    }
}

Sequence UnlockableTileInteractable::ShrinkSequence() {
    co_await ScaleTo(_obstacleMesh, 0, UnlockTime);
    _obstacleMesh->SetActive(false);
}
