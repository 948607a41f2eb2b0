#pragma once
#include <optional>

#include "Engine/Navigation/Hole.h"
#include "Engine/Scene/Component.h"

/// Cuts a hole into the ground that others walk on, as long as it is active.
class NavigationObstacle : public Component {
public:
    enum class Shape { Box, Capsule };

    void SetShape(Shape value) { Set(shape, value); }
    Vector3 Center() const { return center; }
    void SetCenter(Vector3 value) { Set(center, value); }
    /// Of a box.
    Vector3 Size() const { return size; }
    void SetSize(Vector3 value) { Set(size, value); }
    /// Of a capsule, as its height.
    float Radius() const { return radius; }
    void SetRadius(float value) { Set(radius, value); }
    float Height() const { return height; }
    void SetHeight(float value) { Set(height, value); }

    FIELDS(Component, shape, center, size, radius, height)

protected:
    void OnActivated() override;
    void OnDeactivated() override;
    void OnMoved() override { HasChanged(); }

private:
    friend class NavigationWorld;

    template <class T>
    void Set(T& field, const T& value) {
        if (field == value) return;
        field = value;
        HasChanged();
    }
    void HasChanged();    // the meshes hear of it at their next question
    /// None if it stands nowhere sensible.
    std::optional<Hole> MakeHole() const;

    Shape shape = Shape::Box;
    Vector3 center{0}, size{1};
    float radius = 0.5f, height = 2;

    std::optional<Hole> _hole;    // as the meshes know it
    bool _hasChanged = false;
};
ENUM(NavigationObstacle::Shape, Box, Capsule)
