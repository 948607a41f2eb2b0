#pragma once
#include "Engine/Scene/Component.h"

/// Joins two places that walking does not, such as the landings of a lift. Paths lead through both ends, either way.
class NavigationLink : public Component {
public:
    const Ref<SceneObject>& Start() const { return start; }
    const Ref<SceneObject>& End() const { return end; }
    void SetEnds(const Ref<SceneObject>& newStart, const Ref<SceneObject>& newEnd);
    /// Takes over where the ends are now. Activation does it, too.
    void UpdatePositions();

    FIELDS(Component, start, end)

protected:
    void OnActivated() override;
    void OnDeactivated() override;

private:
    friend class NavigationWorld;

    Ref<SceneObject> start, end;
    Vector3 _startPoint{0}, _endPoint{0};
    bool _isJoined = false;    // both ends were there
};
