/*
 * Turns the points of derived shapes into a mesh for the fill and into lines for the outline.
 * Setters in derived classes call Change, and on a real change Redraw, which has Draw fill shared
 * buffers and then copies out as much as the length methods report. Those lengths must therefore
 * agree with what Draw writes. Fill and outline are each optional.
 */
#include "Plugins/TavrikTech/FX/Shapes/Shape.h"

#include <cmath>

#include "Engine/Core/PerWorld.h"
#include "Engine/Graphics/Lines.h"
#include "Engine/Graphics/MeshRenderer.h"

COMPONENT(Shape)

namespace {

constexpr float AltitudeShift = 0.01f;    // of the outline above the fill
constexpr float VerticesMaxDistance = 0.2f;

/// Null if that layer of paint is left out.
std::shared_ptr<Material> FirstMaterial(const Ref<Renderer>& renderer) {
    return renderer ? renderer->Materials().front() : nullptr;
}

}    // namespace

void Shape::OnCreated() {
    if (_meshRenderer) {
        _meshRenderer->SetCastsShadow(false);
        _meshRenderer->SetReceivesShadow(false);
    }
    for (const Ref<LineRenderer>& line : _lineRenderers) {
        // Tips the line onto the ground, so that the y written by OnLine points forward. The small
        // lift keeps the outline from lying in the same plane as the fill.
        line->sceneObject().SetLocalEuler({90, 0, 0});
        line->sceneObject().SetLocalPosition({0, AltitudeShift, 0});
        line->SetClosed(true);
        line->SetLocal(true);
        line->SetFlat(true);
        line->SetCastsShadow(false);
        line->SetReceivesShadow(false);
        line->SetWidth(_outlineWidth);
    }
    if (_meshRenderer || !_lineRenderers.empty()) Redraw();
}

void Shape::Redraw() {
    // The next shape overwrites these, so nothing may hold on to them after this call.
    static PerWorld<Buffers> buffers;
    // Comes before the mesh and the lines are touched, so an exception here leaves both as they
    // were.
    Draw(*buffers);
    if (_meshRenderer) {
        auto mesh = std::make_shared<Mesh>();
        // Entries past this length may be left over from a larger shape.
        for (int i = 0; i < VerticesLength(); ++i) {
            const Vector3 place = buffers->Vertices[std::size_t(i)];
            // Travels in the glow and gloss bytes, so shapes keep it from 0 to 1.
            const Vector2 uv = buffers->UVs[std::size_t(i)];
            // Content/Shaders/Area finds the place on the shape where other surfaces keep their shine.
            mesh->vertices.push_back(
                {.position = place, .normal = Math::Up, .glow = ToByte(uv.x), .gloss = ToByte(uv.y)});
            mesh->bounds.Include(place);
        }
        mesh->indices.assign(buffers->Indices.begin(), buffers->Indices.begin() + IndicesLength());
        _meshRenderer->SetMesh(std::move(mesh));
    }
    for (int i = 0; i < int(_lineRenderers.size()); ++i) {
        // The line's place in the list picks its border: for a ring, 0 is the inner edge and 1 the
        // outer.
        const auto& border = buffers->Borders.at(std::size_t(i));
        _lineRenderers[std::size_t(i)]->SetPoints({border.begin(), border.begin() + GetBordersLength(i)});
    }
}

std::optional<Color> Shape::FillColor() const {
    const std::shared_ptr<Material> material = FirstMaterial(_meshRenderer);
    return material ? std::optional(material->Color()) : std::nullopt;
}

void Shape::SetFillColor(std::optional<Color> color) {
    const std::shared_ptr<Material> material = FirstMaterial(_meshRenderer);
    if (material && color) material->SetColor(*color);
}

std::optional<Color> Shape::OutlineColor() const {
    const std::shared_ptr<Material> material = _lineRenderers.empty() ? nullptr : FirstMaterial(_lineRenderers[0]);
    return material ? std::optional(material->Color()) : std::nullopt;
}

void Shape::SetOutlineColor(std::optional<Color> color) {
    if (!color) return;
    for (const Ref<LineRenderer>& line : _lineRenderers) line->SetColors(*color, *color);
}

void Shape::SetOutlineWidth(float width) {
    // Kept as well as passed on, because OnCreated gives this width to the lines.
    _outlineWidth = width;
    for (const Ref<LineRenderer>& line : _lineRenderers) line->SetWidth(width);
}

// Rounds up: an arc of 1.1 takes 6 points. The minimum serves tiny shapes, which would otherwise
// have too few for a triangle.
int Shape::PointsOn(float arc, int atLeast) { return std::max(int(std::ceil(arc / VerticesMaxDistance)), atLeast); }

bool Shape::Change(float& value, float to) {
    // Written as a negation because comparisons with NaN are false, so NaN ends up here too.
    if (!(std::abs(to - value) >= 0.000001f)) return false;
    value = to;
    return true;
}
