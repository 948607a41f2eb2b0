#pragma once
#include <array>
#include <memory>
#include <string>
#include <vector>

#include "Engine/Scene/Component.h"

struct Texture;

struct Ray {
    Vector3 origin{0}, direction{0, 0, 1};
};

/// The room that a camera or the sun looks into.
class Frustum {
public:
    explicit Frustum(const Matrix4& toClip);
    /// Is any of this box inside?
    bool Sees(const Bounds& box) const;

private:
    std::array<Vector4, 6> _sides;    // planes that face inwards
};

/// Looks along its object's forward axis. Several draw one after the other, lowest order first.
class Camera : public Component {
public:
    enum class Clear { Sky, Color, Depth, Nothing };

    /// The first active one that is marked as main; empty if there is none.
    static Ref<Camera> Main();
    /// Those of all active objects, in the order of drawing.
    static const std::vector<Camera*>& Shown();

    /// Degrees from the lower to the upper edge.
    float FieldOfView() const { return fieldOfView; }
    void SetFieldOfView(float degrees) { fieldOfView = degrees; }
    ::Color BackgroundColor() const { return background; }
    void SetBackgroundColor(const ::Color& color) { background = color; }
    /// One bit for each layer of objects and canvases that it shows.
    unsigned Mask() const { return _mask; }
    void SetMask(unsigned mask) { _mask = mask; }
    int Order() const { return order; }
    Clear ClearMode() const { return clear; }
    float Near() const { return nearest; }
    float Far() const { return farthest; }

    /// Draws into this texture instead of the screen, while somebody else has it too. Give one without pixels:
    /// {.width = 256, .height = 256}.
    const std::shared_ptr<Texture>& Target() const { return _target; }
    void SetTarget(std::shared_ptr<Texture> target) { _target = std::move(target); }
    float Aspect() const;
    /// Lets shaders know how far away everything is: those of a ScreenEffect and of what is transparent read "uDepth",
    /// 0 at the nearest distance to 1 at the farthest.
    bool KeepsDepth() const { return _keepsDepth; }
    void SetKeepsDepth(bool keeps) { _keepsDepth = keeps; }

    Matrix4 ToView() const;
    Matrix4 Projection() const;
    /// Pixels from the lower left, and the distance in front of the camera: negative behind it.
    Vector3 ToScreen(Vector3 worldPoint) const;
    Ray ScreenRay(Vector2 pixels) const;
    Frustum View() const { return Frustum(Projection() * ToView()); }

    FIELDS(Component, fieldOfView, size, nearest, farthest, layers, order, isMain, clear, background, texture)

protected:
    void OnFieldsSet() override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    float fieldOfView = 28;
    float size = 0;    // set: half the height of a view without perspective
    float nearest = 2, farthest = 500;
    std::vector<std::string> layers;    // empty: all; "!UI": all but this one
    int order = 0;
    bool isMain = false;
    Clear clear = Clear::Sky;
    ::Color background{0, 0, 0, 0};
    std::array<int, 2> texture{0, 0};    // set: draws into a texture of this size

    unsigned _mask = ~0u;
    bool _keepsDepth = false;
    std::shared_ptr<Texture> _target;
};
ENUM(Camera::Clear, Sky, Color, Depth, Nothing)
