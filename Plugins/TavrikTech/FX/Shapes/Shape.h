#pragma once
#include <array>
#include <optional>

#include "Engine/Scene/Component.h"

class LineRenderer;
class MeshRenderer;

/// Marks an area on the ground, with a fill, an outline or both. Derived ones say where its points are. RoundArea is
/// for discs and cones, BandArea for rings and rectangles.
///
///     "MeshRenderer": { "materials": ["Materials/RoundArea"] },
///     "CircleShape": { "_radius": 3, "_meshRenderer": ".", "_lineRenderers": ["./Outline"] },
///     "/Outline": { "LineRenderer": {} }
class Shape : public Component {
public:
    /// Shows the shape as it is now. One with more points than there is room for keeps its old look, and throws.
    void Redraw();

    // Nothing if it has no such part; writing nothing changes nothing.

    std::optional<Color> FillColor() const;
    void SetFillColor(std::optional<Color> color);
    /// That of the line's material, which the written one multiplies.
    std::optional<Color> OutlineColor() const;
    void SetOutlineColor(std::optional<Color> color);
    float OutlineWidth() const { return _outlineWidth; }
    void SetOutlineWidth(float width);

    virtual int VerticesLength() const = 0;
    virtual int IndicesLength() const = 0;
    virtual int GetBordersLength(int) const { return VerticesLength(); }

    FIELDS(Component, _outlineWidth, _meshRenderer, _lineRenderers)

protected:
    static constexpr int MaxVertices = 1024;

    /// All shapes draw into the same ones, in their own plane: x to the right, z forward.
    struct Buffers {
        std::array<Vector3, MaxVertices> Vertices;
        std::array<std::array<Vector3, 256>, 16> Borders;    // as a line sees them: see OnLine
        std::array<Vector2, MaxVertices> UVs;
        std::array<int, 4 * MaxVertices> Indices;    // clockwise from above
    };
    virtual void Draw(Buffers& to) const = 0;

    void OnCreated() override;

    /// Lines lie on their backs.
    static Vector3 OnLine(Vector3 point) { return {point.x, point.z, 0}; }
    /// Where a direction lies in a picture of the whole disc.
    static Vector2 OnDisc(Vector3 direction) { return {direction.x * 0.5f + 0.5f, direction.z * 0.5f + 0.5f}; }
    /// How many points an arc takes, one every 0.2 units.
    static int PointsOn(float arc, int atLeast);
    /// False if it was (nearly) the same already, or if the new value is NaN.
    static bool Change(float& value, float to);

private:
    float _outlineWidth = 0.15f;
    Ref<MeshRenderer> _meshRenderer;
    std::vector<Ref<LineRenderer>> _lineRenderers;    // one for each border, on children of its object
};
