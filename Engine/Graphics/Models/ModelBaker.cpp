/*
 * Turns a model plan into triangles: a full mesh, a coarser one for the distance and one for the
 * shadow. Parts that melt are gathered by joint and group and get a common skin from a grid of
 * distances; the others keep their own surface. Both ways append to the same lists of vertices,
 * details and indices, which Joined and Coarse read at the end, so all surfaces have to be there
 * first. The lists are not emptied, so a Baker is good for one bake.
 */
#include "Engine/Graphics/Models/ModelBaker.h"

#include <algorithm>
#include <array>
#include <glm/glm.hpp>
#include <map>
#include <span>
#include <unordered_map>

#include "Engine/Graphics/Models/MeltedParts.h"

namespace {

const Vector3 WornColor(1.0f, 0.96f, 0.86f);

/// Which way a distance grows, and how fast.
template <class Field>
Vector3 Gradient(const Field& field, Vector3 point, float step) {
    // Differences to both sides of the point, six calls of the field. A true distance has a slope
    // of length 1: 0.12 and 0.08 at a step of 0.02 give 0.04 / 0.04.
    Vector3 slope;
    for (int axis = 0; axis < 3; ++axis) {
        Vector3 off(0);
        off[axis] = step;
        slope[axis] = field(point + off) - field(point - off);
    }
    return slope / (2 * step);
}

// Where the field is flat, as in the middle of a solid, there is no direction to find and a
// division would fail, so up is taken.
Vector3 Direction(Vector3 slope) {
    const float length = glm::length(slope);
    return length > 1e-9f ? slope / length : Math::Up;
}

class Baker {
public:
    explicit Baker(const ModelPlan& plan) : _plan(plan) {}

    ModelShape Bake() {
        // Sorted by joint, then group, so the same plan gives the skins in the same order. The
        // pointers lead into the plan, which does not change during the bake.
        std::map<std::pair<int, int>, std::vector<const ModelPart*>> skins;
        for (const ModelPart& part : _plan.parts) {
            if (part.melt > 0) skins[{part.joint, part.group}].push_back(&part);
        }
        for (auto& [key, parts] : skins) AddSkin(MeltedParts(std::move(parts)));
        for (const ModelPart& part : _plan.parts) {
            // The exact opposite of the test above, so each part goes one of the two ways and not
            // both.
            if (part.melt <= 0) AddBody(part);
        }
        ModelShape shape;
        shape.joints = _plan.joints;
        shape.mesh = Joined();
        shape.shadow = Coarse();
        return shape;
    }

private:
    /// How much sky a point sees: a walk along the normal, comparing the room found with the way gone.
    float ShadeAt(Vector3 point, Vector3 normal, int joint) const {
        float hidden = 0, weights = 0;
        for (int step = 1; step <= 5; ++step) {
            // The steps widen with their square: a reach of 0.5 gives 0.02, 0.08, 0.18, 0.32 and
            // 0.5. Near ones count more, with weights from 1 down to 1/5.
            const float gone = _plan.reach * float(step * step) / 25;
            const Vector3 place = point + normal * gone;
            float room = gone;
            for (const ModelPart& part : _plan.parts) {
                // Such a part could not make the room smaller. As an example of the mix below,
                // gone 0.5 and distance 0.1 leave a room of 0.1 for the same joint, but 0.22 for
                // another one.
                if (part.solid.LeastDistance(place) >= room) continue;
                const float distance = part.solid.Distance(place);
                // What moves on its own throws less shade.
                room = std::min(room, part.joint == joint ? distance : glm::mix(gone, distance, 0.7f));
            }
            // The ground counts as a plane at y 0. The 0.02 keeps what stands on it from going
            // fully dark at the first steps.
            if (_plan.standsOnGround) room = std::min(room, std::max(place.y, 0.0f) + 0.02f);
            hidden += glm::clamp((gone - room) / gone, 0.0f, 1.0f) / float(step);
            weights += 1 / float(step);
        }
        // With shade 1 and everything hidden this would be 0.05, and the lower limit lifts it to
        // 0.12.
        return glm::clamp(1 - _plan.shade * 0.95f * hidden / weights, 0.12f, 1.0f);
    }

    /// Edges stick out: a little below the surface one is still near the outside.
    float WearAt(Vector3 point, Vector3 normal) const {
        if (_plan.wear <= 0) return 0;
        const Vector3 place = point - normal * _plan.worn;
        float distance = Math::Infinity;
        for (const ModelPart& part : _plan.parts) {
            // All parts are asked, so an edge that is buried in a neighbour does not count as
            // sticking out.
            if (part.solid.LeastDistance(place) < distance) distance = std::min(distance, part.solid.Distance(place));
        }
        // Below a flat face the distance is -worn, which gives 0. Below a square edge with a
        // slanted normal it is about -0.71 of worn, which gives 0.29; with wear 0.35 the result is
        // about 0.04.
        const float out = glm::clamp((distance + _plan.worn) / _plan.worn, 0.0f, 1.0f);
        return _plan.wear * 0.55f * glm::smoothstep(0.10f, 0.75f, out);
    }

    // Vertices and details grow together, because Coarse reads both with one index. The joint is
    // stored in a byte, so it has to stay below 256. The shade travels as the fourth byte of the
    // colour.
    unsigned AddVertex(Vector3 point, Vector3 normal, const SkinLooks& looks, float shade, int joint, float detail) {
        MeshVertex vertex;
        vertex.position = point;
        vertex.normal = normal;
        vertex.color = {ToByte(looks.color.x), ToByte(looks.color.y), ToByte(looks.color.z), ToByte(shade)};
        vertex.sway = ToByte(looks.sway);
        vertex.glow = ToByte(looks.glow);
        vertex.gloss = ToByte(looks.gloss);
        vertex.joint = std::uint8_t(joint);
        _vertices.push_back(vertex);
        _details.push_back(detail);
        return unsigned(_vertices.size() - 1);
    }

    /// Turns it so that it faces the way its normals do. Nobody sees below the ground.
    void AddTriangle(unsigned a, unsigned b, unsigned c) {
        const MeshVertex &A = _vertices[a], &B = _vertices[b], &C = _vertices[c];
        if (_plan.standsOnGround && std::max({A.position.y, B.position.y, C.position.y}) < -0.02f) return;
        const Vector3 face = glm::cross(B.position - A.position, C.position - A.position);
        // Without an area there is no face direction to compare with the normals.
        if (glm::length(face) < 1e-9f) return;
        if (glm::dot(face, A.normal + B.normal + C.normal) < 0) std::swap(b, c);
        _indices.insert(_indices.end(), {a, b, c});
    }

    /// Cut along the shorter way across.
    void AddSquare(unsigned a, unsigned b, unsigned c, unsigned d) {
        const auto apart = [this](unsigned i, unsigned j) {
            return glm::distance(_vertices[i].position, _vertices[j].position);
        };
        // The four have to come in order around the square, or the two triangles would overlap.
        // Their winding does not matter here, since AddTriangle sets it.
        if (apart(a, c) < apart(b, d)) {
            AddTriangle(a, b, c);
            AddTriangle(a, c, d);
        } else {
            AddTriangle(a, b, d);
            AddTriangle(b, c, d);
        }
    }

    /// A surface net: one vertex in each cell that the surface goes through, pulled onto it.
    void AddSkin(const MeltedParts& parts) {
        // The finest part decides the grid for the whole skin.
        const float cell = parts.edge;
        Bounds box = parts.Box();
        // The swell makes room for lumps and melted joints. The further cell and a half keeps the
        // border of the grid outside the surface, which the last loops need, as they leave the
        // outermost points out.
        box.min -= parts.swell + cell * 1.5f;
        box.max += parts.swell + cell * 1.5f;
        // Counts points, not cells. A box 1 wide with cells of 0.15 gives 6 + 2 = 8 points, so 7
        // cells that span 1.05.
        const glm::ivec3 size = glm::ivec3(box.Size() / cell) + 2;
        const auto index = [&](int x, int y, int z) { return std::size_t((z * size.y + y) * size.x + x); };

        std::vector<float> distances(index(0, 0, size.z));
        for (int z = 0; z < size.z; ++z) {
            for (int y = 0; y < size.y; ++y) {
                // Points along x lie next to each other in the list, so a row can be filled as one
                // span.
                const std::span row(&distances[index(0, y, z)], std::size_t(size.x));
                FindDistances(parts, box.min + Vector3(0, y, z) * cell, row);
            }
        }

        // One entry for each cell, under the index of its lowest corner. Cells without a crossing
        // keep 0, which is not read: the cells around a cut edge all have a vertex.
        std::vector<unsigned> vertices(distances.size());
        for (int z = 0; z + 1 < size.z; ++z) {
            for (int y = 0; y + 1 < size.y; ++y) {
                for (int x = 0; x + 1 < size.x; ++x) {
                    std::array<float, 8> corners;
                    for (int k = 0; k < 8; ++k) {
                        // The bits of k pick the corner: 1 for x, 2 for y, 4 for z, so 5 is x + 1,
                        // y, z + 1. FindCrossing reads them the same way.
                        corners[std::size_t(k)] = distances[index(x + k % 2, y + k / 2 % 2, z + k / 4)];
                    }
                    Vector3 crossing;
                    if (!FindCrossing(corners, crossing)) continue;
                    const Vector3 point = box.min + (Vector3(x, y, z) + crossing) * cell;
                    vertices[index(x, y, z)] = AddSkinVertex(parts, OntoSurface(parts, point));
                }
            }
        }

        // Each edge of the grid that crosses the surface has four cells around it.
        const auto addAround = [&](int x, int y, int z, int u, int v) {
            // u and v are the two axes across the edge, and the cells lie at 0 or -1 along each.
            // Going back along u, then both, then v walks around the edge, as AddSquare wants it.
            const glm::ivec3 at(x, y, z);
            glm::ivec3 backU(0), backV(0);
            backU[u] = backV[v] = -1;
            const auto vertex = [&](glm::ivec3 place) { return vertices[index(place.x, place.y, place.z)]; };
            AddSquare(vertex(at), vertex(at + backU), vertex(at + backU + backV), vertex(at + backV));
        };
        // Starts at 1 because addAround looks one cell back, and stops early because the next
        // point along each axis is read.
        for (int z = 1; z + 1 < size.z; ++z) {
            for (int y = 1; y + 1 < size.y; ++y) {
                for (int x = 1; x + 1 < size.x; ++x) {
                    // A distance of exactly 0 counts as outside, here as in FindCrossing; if the
                    // two differed, a square could use a cell that has no vertex.
                    const bool isInside = distances[index(x, y, z)] < 0;
                    if (isInside != (distances[index(x + 1, y, z)] < 0)) addAround(x, y, z, 1, 2);
                    if (isInside != (distances[index(x, y + 1, z)] < 0)) addAround(x, y, z, 0, 2);
                    if (isInside != (distances[index(x, y, z + 1)] < 0)) addAround(x, y, z, 0, 1);
                }
            }
        }
    }

    /// One after the other along x. Far from the surface only the side matters.
    static void FindDistances(const MeltedParts& parts, Vector3 start, std::span<float> distances) {
        const float longest = parts.edge * 4;    // distances of bent parts may be too long
        for (std::size_t x = 0; x < distances.size();) {
            const float distance = parts.Distance(start + Vector3(x, 0, 0) * parts.edge);
            // The distance tells how many points must lie on the same side. With an edge of 0.15
            // and a distance of 1.5, 1 + 1.5 / 0.6 gives 3 points the same value. Within four
            // cells of the surface each point is measured itself, as FindCrossing needs real
            // values there.
            const std::size_t alike = std::min(1 + std::size_t(std::abs(distance) / longest), distances.size() - x);
            std::ranges::fill(distances.subspan(x, alike), distance);
            x += alike;
        }
    }

    static Vector3 OntoSurface(const MeltedParts& parts, Vector3 point) {
        const auto field = [&](Vector3 place) { return parts.Distance(place); };
        const float longest = parts.edge * 0.4f;
        for (int pull = 0; pull < 3; ++pull) {
            const Vector3 slope = Gradient(field, point, parts.edge * 0.12f);
            // A step of distance / slope² times the slope covers the distance even where the field
            // grows too slowly: 0.01 at slope 0.5 gives 0.04, so a move of 0.02. The limit of 0.2
            // and the clamp below stop wild jumps where the field is nearly flat.
            const float way = field(point) / std::max(glm::dot(slope, slope), 0.2f);
            point -= glm::clamp(way, -longest, longest) * slope;
        }
        return point;
    }

    /// The middle of the places where the surface cuts the edges of a unit cell.
    static bool FindCrossing(const std::array<float, 8>& corners, Vector3& crossing) {
        Vector3 sum(0);
        int count = 0;
        for (std::size_t from = 0; from < 8; ++from) {
            for (std::size_t axis = 1; axis < 8; axis *= 2) {
                // Setting a bit that is clear leads to the far end of an edge, so each of the 12
                // edges comes up once. A bit that is already set gives the same corner and is
                // passed over.
                const std::size_t to = from | axis;
                if (to == from || (corners[from] < 0) == (corners[to] < 0)) continue;
                const auto place = [](std::size_t k) { return Vector3(k % 2, k / 2 % 2, k / 4); };
                // Linear between the ends: -0.1 and 0.3 put the crossing at a quarter of the edge.
                // The signs differ, so the divisor is not 0.
                sum += glm::mix(place(from), place(to), corners[from] / (corners[from] - corners[to]));
                ++count;
            }
        }
        // Without a crossing the caller's value stays as it is.
        if (count) crossing = sum / float(count);
        return count > 0;
    }

    unsigned AddSkinVertex(const MeltedParts& parts, Vector3 point) {
        const bool isLumpy = parts.depth > 0;
        const auto field = [&](Vector3 place) { return parts.Distance(place); };
        // A lumpy skin takes a wider step, which evens out the normals over small bumps.
        const Vector3 normal = Direction(Gradient(field, point, parts.edge * (isLumpy ? 0.3f : 0.15f)));
        // The skins were gathered by joint, so the first part speaks for all.
        const int joint = parts.First().joint;
        SkinLooks looks = parts.LooksAt(point);
        float hollow = 1;
        if (isLumpy) {
            // Hollows between lumps get darker in place of worn edges. With swell 0.1, a height of
            // -0.05 gives -0.5, so hollow is 0.60: the shade falls to 60 percent and the colour to
            // 86.
            const float height = parts.LumpsAt(point) / std::max(parts.swell, 1e-3f);
            hollow = glm::mix(0.60f, 1.08f, glm::smoothstep(-0.5f, 0.42f, height));
            looks.color *= glm::mix(1.0f, hollow, 0.35f);
        } else {
            looks.color = glm::mix(looks.color, WornColor, WearAt(point, normal));
        }
        return AddVertex(point, normal, looks, ShadeAt(point, normal, joint) * hollow, joint, parts.edge);
    }

    void AddBody(const ModelPart& part) {
        const Solid::Skin skin = part.solid.Surface(part.edge, part.stripes);
        const auto field = [&](Vector3 point) { return part.solid.Distance(point); };
        const float step = std::max(0.0015f, part.edge * 0.05f);
        // Thin parts count as finer than their triangles, otherwise the shadow's cells would
        // swallow them.
        const float detail = std::min(part.edge, part.solid.radius * 0.5f);

        // Where all corners of a triangle lie inside the same other part, nobody sees it.
        std::vector<const ModelPart*> cover(skin.points.size());
        std::vector<unsigned> vertices(skin.points.size());
        for (std::size_t i = 0; i < skin.points.size(); ++i) {
            const Vector3 point = skin.points[i];
            for (const ModelPart& other : _plan.parts) {
                // A part on another joint can move away and bare what it covers now, so it does
                // not count.
                if (&other == &part || other.joint != part.joint || other.solid.LeastDistance(point) > 0) continue;
                // The corner must lie clearly inside, below the other part's lumps too; one just
                // under the surface stays, so that no gap opens along the seam.
                if (other.solid.Distance(point) < -0.006f - other.lumps.x) cover[i] = &other;
            }
            const Vector3 normal = Direction(Gradient(field, point, step));
            SkinLooks looks = LooksAt(part, point);
            // Comes before the wear, so that stripes wear off at the edges like the rest.
            if (skin.sectors[i] % 2) looks.color = part.stripeColor;
            looks.color = glm::mix(looks.color, WornColor, WearAt(point, normal));
            vertices[i] = AddVertex(point, normal, looks, ShadeAt(point, normal, part.joint), part.joint, detail);
        }
        for (const glm::uvec3& t : skin.triangles) {
            if (cover[t.x] && cover[t.x] == cover[t.y] && cover[t.y] == cover[t.z]) continue;
            AddTriangle(vertices[t.x], vertices[t.y], vertices[t.z]);
        }
    }

    /// The vertices that triangles use, equal ones only once.
    Mesh Joined() const {
        struct Key {
            std::array<int, 8> parts;
            bool operator==(const Key&) const = default;
        };
        struct Hash {
            std::size_t operator()(const Key& key) const {
                std::size_t hash = 0;
                // The multiplication drives the differences into the high bits, and the shift at
                // the end brings them back to the low ones.
                for (const int part : key.parts) hash = (hash ^ std::size_t(part)) * 0x9e3779b97f4a7c15u;
                return hash ^ hash >> 32;
            }
        };
        std::unordered_map<Key, unsigned, Hash> known;
        Mesh mesh;
        mesh.indices.reserve(_indices.size());
        for (const unsigned index : _indices) {
            const MeshVertex& vertex = _vertices[index];
            // Positions match within a grid of 1/4000: 0.1000 and 0.1001 both become 400. Normal
            // and colour belong to the key, which keeps hard edges and stripes sharp. Shade, sway,
            // glow and gloss do not, so those of the first vertex stay.
            const glm::ivec3 at(glm::round(vertex.position * 4000.0f)), towards(glm::round(vertex.normal * 60.0f));
            const Color8 c = vertex.color;
            const Key key{{at.x, at.y, at.z, towards.x, towards.y, towards.z, c.r << 16 | c.g << 8 | c.b, vertex.joint}};
            const auto [found, isNew] = known.try_emplace(key, unsigned(mesh.vertices.size()));
            if (isNew) {
                mesh.vertices.push_back(vertex);
                mesh.bounds.Include(vertex.position);
            }
            mesh.indices.push_back(found->second);
        }
        return mesh;
    }

    /// For the shadow: all vertices in a cell become one. The eye rests on the shadows of what moves, so theirs are
    /// finer. Those of characters only need an outline; that of a sail falls on its own ship.
    Mesh Coarse() const {
        const std::size_t joints = _plan.joints.size();
        const float trianglesInCell = joints == 1 ? 2 : joints == 2 ? 1 : 1.5f;    // along each side
        struct Cluster {
            unsigned index;
            float count = 0;
        };
        std::map<std::array<int, 5>, Cluster> clusters;
        Mesh mesh;
        std::vector<unsigned> merged(_vertices.size());
        for (std::size_t i = 0; i < _vertices.size(); ++i) {
            const MeshVertex& vertex = _vertices[i];
            const float cell = _details[i] * trianglesInCell;
            const glm::ivec3 at(glm::floor(vertex.position / cell));
            // The joint keeps apart what moves apart. The cell size is there because the same
            // numbers mean another place in a grid of another size.
            const auto [found, isNew] = clusters.try_emplace({at.x, at.y, at.z, vertex.joint, int(cell * 1000)},
                                                             Cluster{unsigned(mesh.vertices.size())});
            if (isNew) mesh.vertices.push_back(vertex);
            Vector3& position = mesh.vertices[found->second.index].position;
            // A running mean: the count goes up first, so the first vertex sets the place, the
            // second moves it by half, the third by a third. Places 0, 1 and 2 end at 1.
            position = glm::mix(position, vertex.position, 1 / ++found->second.count);
            merged[i] = found->second.index;
        }
        std::map<std::array<unsigned, 3>, bool> known;
        for (std::size_t i = 0; i < _indices.size(); i += 3) {
            std::array<unsigned, 3> triangle{merged[_indices[i]], merged[_indices[i + 1]], merged[_indices[i + 2]]};
            // Two corners in one cell leave only a line.
            if (triangle[0] == triangle[1] || triangle[1] == triangle[2] || triangle[2] == triangle[0]) continue;
            // Puts the smallest index first without changing the winding: 5, 2, 7 becomes 2, 7, 5.
            // Equal triangles then match, while one that faces the other way stays a triangle of
            // its own.
            std::rotate(triangle.begin(), std::min_element(triangle.begin(), triangle.end()), triangle.end());
            if (known.emplace(triangle, true).second) {
                mesh.indices.insert(mesh.indices.end(), triangle.begin(), triangle.end());
            }
        }
        // Waits until all places are settled, since they move while the means are taken.
        for (const MeshVertex& vertex : mesh.vertices) mesh.bounds.Include(vertex.position);
        return mesh;
    }

    const ModelPlan& _plan;
    std::vector<MeshVertex> _vertices;
    std::vector<float> _details;    // how fine the triangles around each vertex are
    std::vector<std::uint32_t> _indices;
};

}    // namespace

ModelShape BakeModel(ModelPlan plan) {
    constexpr float DistantEdge = 1.5f;    // times the triangle size
    // Done before the copy, so that both plans have enclosed solids before a Baker asks for
    // distances.
    for (ModelPart& part : plan.parts) part.solid.Enclose(part.edge);
    ModelPlan distant = plan;
    // An edge of 0.15 becomes 0.225, which leaves a bit less than half of the triangles on a
    // surface. Of this second bake only the mesh is kept.
    for (ModelPart& part : distant.parts) part.edge *= DistantEdge;
    ModelShape shape = Baker(plan).Bake();
    shape.distant = Baker(distant).Bake().mesh;
    return shape;
}
