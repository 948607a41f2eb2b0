/*
 * Builds small plant and pebble meshes from a few shapes. A Plant collects leaves, discs, fronds
 * or a stone in its current colour, and Take hands over the mesh. The Make functions are the
 * recipes, Makers finds them by name, and Get runs a recipe at first demand and keeps the mesh for
 * the world. Chance comes from hashes of fixed seeds, so a recipe gives the same plant each time.
 */
#include "Engine/Graphics/Land/GrassMeshes.h"

#include <array>
#include <cmath>
#include <glm/geometric.hpp>
#include <map>

#include "Engine/Core/PerWorld.h"
#include "Engine/Graphics/Noise.h"

namespace {

Vector3 Around(float angle) { return {std::cos(angle), 0, std::sin(angle)}; }

class Plant {
public:
    Plant(const char* color, float groundColor) { Paint(color, groundColor); }

    void Paint(const char* color, float groundColor) {
        // The alpha carries `groundColor` rather than an opacity. Only vertices added afterwards
        // get the new colour, and the text must be a colour that FromText knows.
        _color = Color8::Of(Color::FromText(color)->WithAlpha(groundColor));
    }

    /// A fat leaf that rises and leans out.
    void Leaf(Vector3 foot, Vector3 out, float length, float rise, float width) {
        // Half widths from foot to tip, as shares of `width`. Three rows of two vertices and a
        // single one at the tip make 7 vertices and 5 triangles.
        static constexpr std::array<float, 4> Widths{0.45f, 1, 0.86f, 0};
        const Vector3 side = Vector3(-out.z, 0, out.x) * width;
        const unsigned first = Next();
        for (std::size_t i = 0; i < Widths.size(); ++i) {
            const float t = float(i) / 3;
            // Rises first and leans out later: a third of the way along, it has 0.17 of its length
            // outwards but 0.43 of `rise`. The tip ends at 0.88 of `rise`.
            const Vector3 place = foot + out * (length * (0.25f * t + 0.75f * t * t)) +
                                  Vector3(0, rise * (1.5f * t - 0.62f * t * t), 0);
            const Vector3 normal = glm::normalize(Math::Up + out * (0.15f - 0.15f * t));
            // The normals of the two edges are spread apart, so that the flat leaf is lit as if it
            // were round. Sway grows with the square of t: the foot stands still and the tip moves
            // most.
            Add(place - side * Widths[i], normal - side * 2.0f, 0.9f * t * t, t);
            if (i < 3) Add(place + side * Widths[i], normal + side * 2.0f, 0.9f * t * t, t);
        }
        for (const unsigned i : {0, 1, 2, 1, 3, 2, 2, 3, 4, 3, 5, 4, 4, 5, 6}) {
            _mesh.indices.push_back(first + i);
        }
    }

    /// A little shield: a petal or a round leaf.
    void Disc(Vector3 center, float radius, Vector3 normal, float lightness, int corners) {
        normal = glm::normalize(normal);
        // u and v span the plane of the disc. The normal must not point along (1, 0, 0.1), or the
        // cross product has no direction.
        const Vector3 u = glm::normalize(glm::cross(normal, Vector3(1, 0, 0.1f))), v = glm::cross(normal, u);
        const unsigned first = Next();
        // The middle is raised by about a third of the radius, which makes a shallow cone. All its
        // vertices share one sway, so the disc moves without bending.
        Add(center + normal * radius * 0.35f, normal, 0.45f, lightness);
        for (int i = 0; i < corners; ++i) {
            const float angle = 2 * Math::Pi * float(i) / float(corners);
            const Vector3 out = u * std::cos(angle) + v * std::sin(angle);
            Add(center + out * radius, normal + out * 0.5f, 0.45f, lightness);
        }
        for (unsigned i = 0; i < unsigned(corners); ++i) {
            // The remainder closes the fan: with 6 corners the last triangle is 0, 6, 1.
            _mesh.indices.insert(_mesh.indices.end(), {first, first + 1 + i, first + 1 + (i + 1) % unsigned(corners)});
        }
    }

    void Frond(Vector3 out, float length) {
        constexpr int Steps = 4;
        const Vector3 side(-out.z, 0, out.x);
        const unsigned first = Next();
        for (int i = 0; i <= Steps; ++i) {
            const float t = float(i) / Steps;
            // An arch: highest a little past the middle, at about 0.31 of the length, and down to
            // 0.1 of it at the end, all lifted by 0.03.
            const Vector3 place =
                out * length * t * 0.95f + Vector3(0, length * (1.15f * t - 1.05f * t * t) + 0.03f, 0);
            // Odd rows are wide and even ones narrower, which gives the frond a jagged outline.
            float width =
                length * 0.17f * std::sin(Math::Pi * std::pow(t, 0.75f) * 0.92f + 0.25f) * (i % 2 ? 1 : 0.62f);
            // The end is nearly a point, whatever the length.
            if (i == Steps) width = 0.01f;
            const Vector3 normal = glm::normalize(Math::Up + out * (t - 0.4f)), drop(0, width * 0.35f, 0);
            // Three vertices a row: edge, rib, edge. The edges hang below the rib by a third of
            // the width, like a roof.
            Add(place - side * width - drop, normal - side * 0.5f, 0.6f * t, 0.25f + 0.75f * t);
            Add(place, normal, 0.6f * t, 0.25f + 0.75f * t);
            Add(place + side * width - drop, normal + side * 0.5f, 0.6f * t, 0.25f + 0.75f * t);
        }
        for (unsigned i = 0; i < Steps; ++i) {
            // Two quads between this row and the next, one on either side of the rib.
            for (const unsigned corner : {0, 1, 3, 1, 4, 3, 1, 2, 4, 2, 5, 4}) {
                _mesh.indices.push_back(first + i * 3 + corner);
            }
        }
    }

    /// Half an egg, a tenth wide.
    void Stone() {
        constexpr int Corners = 7;
        constexpr Vector3 Size(0.11f, 0.06f, 0.09f);
        const unsigned first = Next();
        for (int ring = 0; ring < 3; ++ring) {
            for (int i = 0; i < Corners; ++i) {
                // The angle above the ground, in radians: 0, 0.55 and 1.1. Each ring is also
                // turned by half a corner against the one below, so the triangles between them are
                // even.
                const float rise = float(ring) * 0.55f;
                const Vector3 out = Around(2 * Math::Pi * (float(i) + float(ring) * 0.5f) / Corners) * std::cos(rise) +
                                    Vector3(0, std::sin(rise), 0);
                // On an ellipsoid the normal is the point on the unit sphere divided by the size,
                // not multiplied by it. Sway is 0: stones stay put.
                Add(out * Size, out / Size, 0, 0.35f + 0.3f * float(ring));
            }
        }
        Add({0, Size.y, 0}, Math::Up, 0, 1);
        for (unsigned i = 0; i < Corners; ++i) {
            const unsigned next = (i + 1) % Corners;
            // Here `ring` is the index of a ring's first vertex, not its number: `first`, then
            // `first` + 7. The top ring is joined to the single vertex at offset 21 instead.
            for (unsigned ring = first; ring < first + 2 * Corners; ring += Corners) {
                _mesh.indices.insert(_mesh.indices.end(), {ring + i, ring + next, ring + Corners + i, ring + next,
                                                           ring + Corners + next, ring + Corners + i});
            }
            _mesh.indices.insert(_mesh.indices.end(),
                                 {first + 2 * Corners + i, first + 2 * Corners + next, first + 3 * Corners});
        }
    }

    // Empties the plant, so it comes last.
    Mesh Take() { return std::move(_mesh); }

private:
    unsigned Next() const { return unsigned(_mesh.vertices.size()); }
    void Add(Vector3 place, Vector3 normal, float sway, float tip) {
        // Normals may come in any length but zero. Sway and tip are given from 0 to 1 and kept as
        // bytes.
        _mesh.vertices.push_back({place, glm::normalize(normal), _color, ToByte(sway), ToByte(tip)});
        _mesh.bounds.Include(place);
    }

    Mesh _mesh;
    Color8 _color;
};

Mesh MakeTuft(int leaves, const char* color = "#8FCF5A", float groundColor = 0.9f) {
    Plant plant(color, groundColor);
    for (int i = 0; i < leaves; ++i) {
        // The seed mixes the leaf with the number of leaves, so leaves differ from each other, and
        // small tufts are not just large ones with leaves missing.
        const auto chance = [&](std::uint32_t seed) { return Noise::Hash(seed + std::uint32_t(i * 7 + leaves)); };
        // Each leaf has its own sector and is turned within the first half of it. Leaf 1 of 5 with
        // a chance of 0.5 stands at 72 * 1.25 = 90 degrees.
        const Vector3 out = Around(2 * Math::Pi * (float(i) + 0.5f * chance(1)) / float(leaves));
        plant.Leaf(out * 0.03f, out, 0.16f + 0.12f * chance(2), 0.3f + 0.16f * chance(3), 0.062f);
    }
    // One more leaf, nearly upright, fills the middle.
    plant.Leaf(Vector3(0), Around(1), 0.06f, 0.48f, 0.06f);
    return plant.Take();
}

Mesh MakeClover() {
    Plant plant("#6FBF62", 0);
    for (std::uint32_t i = 0; i < 5; ++i) {
        // The root spreads the leaves evenly over the circle; without it they would crowd in the
        // middle. A hash of 0.25 lands at half the radius, 0.15.
        const Vector3 place = Around(Noise::Hash(i) * 2 * Math::Pi) * 0.3f * std::sqrt(Noise::Hash(i + 10));
        const Vector3 tilt(Noise::Hash(i + 30) - 0.5f, 2.4f, Noise::Hash(i + 40) - 0.5f);
        plant.Disc(place + Vector3(0, 0.03f + 0.05f * Noise::Hash(i + 20), 0), 0.07f + 0.05f * Noise::Hash(i + 50),
                   tilt, 0.75f + 0.25f * Noise::Hash(i + 60), 6);
    }
    return plant.Take();
}

/// Sprigs of heath in bloom, close to the ground.
Mesh MakeHeath() {
    Plant plant("#8FCF5A", 0.9f);
    for (int i = 0; i < 3; ++i) plant.Leaf(Vector3(0), Around(2.1f * float(i)), 0.22f, 0.16f, 0.06f);
    static constexpr std::array<const char*, 3> Colors{"#A673D9", "#C98BE6", "#F0A6D2"};
    for (std::uint32_t i = 0; i < 7; ++i) {
        // Takes turns through the colours: the first is used for three blossoms, the others for
        // two each.
        plant.Paint(Colors[i % 3], 0);
        const Vector3 place = Around(Noise::Hash(i + 70) * 2 * Math::Pi) * 0.34f * std::sqrt(Noise::Hash(i + 80));
        plant.Disc(place + Vector3(0, 0.10f + 0.12f * Noise::Hash(i + 90), 0), 0.045f + 0.03f * Noise::Hash(i + 60),
                   {0.2f, 1.6f, -0.5f}, 0.6f + 0.4f * Noise::Hash(i + 50), 6);
    }
    return plant.Take();
}

/// White, so that each place can tint it.
Mesh MakeFlower() {
    constexpr Vector3 Head(0.02f, 0.3f, 0), Towards(0.1f, 1.6f, -0.4f);
    Plant plant("#8FCF5A", 0.9f);
    plant.Leaf(Vector3(0), Around(0.5f), 0.02f, 0.33f, 0.02f);
    plant.Paint("White", 0);
    const Vector3 normal = glm::normalize(Towards);
    // The same axes as in Disc, so that the ring of petals lies in the plane the petals themselves
    // face from.
    const Vector3 u = glm::normalize(glm::cross(normal, Vector3(1, 0, 0.1f))), v = glm::cross(normal, u);
    for (int i = 0; i < 5; ++i) {
        const float angle = 2 * Math::Pi * float(i) / 5;
        // Neighbouring petals are about 0.073 apart and 0.058 in radius, so they overlap and leave
        // no gaps.
        plant.Disc(Head + (u * std::cos(angle) + v * std::sin(angle)) * 0.062f, 0.058f, normal, 0.8f, 5);
    }
    plant.Paint("Sun", 0);
    // Raised along the normal, to stand out above the petals' own raised middles.
    plant.Disc(Head + normal * 0.03f, 0.042f, normal, 1, 5);
    return plant.Take();
}

Mesh MakeFern() {
    Plant plant("#50A35E", 0);
    for (std::uint32_t i = 0; i < 8; ++i) {
        // One frond for every 45 degrees, turned on by up to 0.3 of that step when the hash is
        // below 1.
        plant.Frond(Around((float(i) + 0.3f * Noise::Hash(i)) * Math::Pi / 4), 0.75f + 0.4f * Noise::Hash(i + 9));
    }
    return plant.Take();
}

Mesh MakePebble() {
    Plant plant("White", 0);
    plant.Stone();
    return plant.Take();
}

const std::map<std::string, Mesh (*)()>& Makers() {
    // The lambdas give MakeTuft its arguments, since a plain function pointer carries no defaults.
    // Being only functions, the table can serve all worlds.
    static const std::map<std::string, Mesh (*)()> makers{
        {"Tuft", [] { return MakeTuft(5); }}, {"SmallTuft", [] { return MakeTuft(3); }}, {"Clover", MakeClover},
        {"Flower", MakeFlower},               {"Fern", MakeFern},                        {"Pebble", MakePebble},
        {"DuneGrass", [] { return MakeTuft(5, "#BFC86A", 0.3f); }}, {"Heath", MakeHeath}};
    return makers;
}

PerWorld<std::map<std::string, std::shared_ptr<const Mesh>>> meshes;

}    // namespace

namespace GrassMeshes {

bool Has(const std::string& kind) { return Makers().contains(kind); }

std::shared_ptr<const Mesh> Get(const std::string& kind) {
    std::shared_ptr<const Mesh>& mesh = (*meshes)[kind];
    // An unknown kind throws std::out_of_range here, so ask Has first if in doubt.
    if (!mesh) mesh = std::make_shared<Mesh>(Makers().at(kind)());
    return mesh;
}

}    // namespace GrassMeshes
