#pragma once
#include "Engine/Scene/Component.h"

/// A hole in the ground. Its floor is no place to walk, and is made a little wider than the hole.
class NavigationNavMeshPit : public Component {
public:
    const Ref<SceneObject>& GroundTransform() const { return _groundTransform; }
    const Ref<SceneObject>& ObstacleTransform() const { return _obstacleTransform; }

    FIELDS(Component, _groundTransform, _obstacleTransform)

protected:
    void OnCreated() override;

private:
    Ref<SceneObject> _groundTransform;    // has a BoxCollider
    Ref<SceneObject> _obstacleTransform;
};
