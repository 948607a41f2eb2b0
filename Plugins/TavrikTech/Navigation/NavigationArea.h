#pragma once
#include "Engine/Scene/Component.h"

/// A box for strolls. It stays where it was made.
class NavigationArea : public Component {
public:
    Vector3 GetRandomPositionInArea() const;

    FIELDS(Component, _boundsSize)

protected:
    void OnCreated() override;

private:
    Vector3 _boundsSize{0};
    Bounds _bounds;
};
