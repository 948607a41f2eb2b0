/*
 * Turns a map and its land form into chunked geometry: ground with cliffs and beaches, near and
 * far water, and scattered rocks and plants. BuildLand drives it. The scattering comes first,
 * because the ground takes its shade and the water part of its shore line from where things ended
 * up. Then each level gets its own ground surface, and ground, near water and scatter are cut into
 * square chunks, while the far water stays whole. Distances to the shore run through all of it,
 * positive inland and negative at sea.
 */
#include <algorithm>
#include <cmath>
#include <glm/glm.hpp>
#include <map>

#include "Engine/Graphics/LandForm.h"
#include "Engine/Graphics/Noise.h"

namespace {

constexpr float ChunkSize = 10;
constexpr float Brim = 0.45f;    // from here outwards the ground bends down

Vector2 Flat(Vector3 place) { return {place.x, place.z}; }

// One step of a slope seen from the side: out is the distance beyond the shore line, negative
// inland of it, and down is added to the height, so negative values lie lower.
struct Profile {
    float out, down;
};
/// Fat turf over brown rock, from the brim to the foot.
constexpr std::array<Profile, 13> CliffProfile{{{-0.45f, 0}, {-0.2f, 0.06f}, {0.05f, 0.03f}, {0.22f, -0.07f}, {0.31f, -0.21f},
    {0.31f, -0.36f}, {0.2f, -0.5f}, {0.05f, -0.62f}, {0.12f, -0.86f}, {0.2f, -1.12f}, {0.3f, -1.45f}, {0.7f, -2.1f}, {1.5f, -2.8f}}};
// Holds only how far out each step lies, paired by index with CliffProfile; the depth of a beach
// comes from a formula in Column. Both begin at -0.45, which is -Brim, so that the first step
// falls on the rim itself.
constexpr std::array<float, 13> BeachProfile{-0.45f, -0.2f, 0.1f, 0.4f, 0.8f, 1.2f, 1.6f, 2, 2.5f, 3, 3.6f, 4.2f, 4.8f};
constexpr float CliffHeight = -LandShape::FloorHeight;
constexpr std::size_t Overhang = 7;    // the steps that are turf

/// The ground of one level: a net of squares cut at the brim, and the slope around it.
class GroundBuilder {
public:
    GroundBuilder(const LandForm& form, std::size_t level) : _form(form), _level(form.levels[level]) {
        // Counts the gaps between the steps that Column emits: 12 at sea level, 10 higher up,
        // where two steps are skipped. AddSlope relies on a column having exactly one vertex more
        // than this.
        for (std::size_t step = 1; step < CliffProfile.size(); ++step) _strips += !IsSkipped(step);
    }

    // Works once, as the surface is moved out. The top must come first because it fills the rim
    // that the slopes start from, and SmoothSlopes takes all indices from _slopeStart on for
    // slopes.
    Surface<LandVertex> Build() {
        AddTop();
        _slopeStart = _ground.indices.size();
        for (const auto& [from, to] : _rim) {
            if (!IsCovered(Flat(_ground.vertices[from].position), 0.2f)) AddSlope(from, to);
        }
        SmoothSlopes();
        return std::move(_ground);
    }

private:
    static constexpr float Cell = 0.5f, HiddenDepth = 0.8f;    // how far lower ground reaches under higher ground

    Vector2 PlaceOf(glm::ivec2 corner) const { return _level.shore.corner + Vector2(corner) * Cell; }
    // Positive on the top, negative beyond the brim; cells are cut where it is zero.
    float Inside(glm::ivec2 corner) const { return _level.shore.At(PlaceOf(corner)) - Brim; }

    Vector3 NormalAt(Vector2 place) const {
        constexpr float Reach = 0.25f;
        const auto height = [&](float x, float z) { return _form.Height(_level, place + Vector2(x, z)); };
        // Compares heights 0.5 apart, the same length that stands in y. Ground that rises by 0.5
        // over that distance along x gives (-0.5, 0.5, 0), a normal leaning back by 45 degrees.
        return glm::normalize(
            Vector3(height(-Reach, 0) - height(Reach, 0), 2 * Reach, height(0, -Reach) - height(0, Reach)));
    }

    unsigned AddVertex(Vector2 place) {
        LandVertex vertex;
        vertex.position = {place.x, _form.Height(_level, place), place.y};
        vertex.normal = NormalAt(place);
        vertex.shore = _level.shore.At(place);
        vertex.beach = BeachAt(place);
        vertex.bare = _form.bare.At(place);
        vertex.fromBare = _form.bare.Uphill(place);
        _ground.vertices.push_back(vertex);
        return unsigned(_ground.vertices.size() - 1);
    }
    float BeachAt(Vector2 place) const { return _level.height > 0 ? 0 : _form.beach.At(place); }

    // Makes the vertex of a corner once and hands out the same index afterwards, so that
    // neighbouring cells share it. The 0 only holds the place until AddVertex answers.
    unsigned CornerVertex(glm::ivec2 corner) {
        const auto [found, isNew] = _corners.try_emplace({corner.x, corner.y}, 0u);
        if (isNew) found->second = AddVertex(PlaceOf(corner));
        return found->second;
    }
    unsigned CutVertex(glm::ivec2 a, glm::ivec2 b) {
        // The two cells beside an edge walk it in opposite directions; sorting its ends gives both
        // the same key and so the same vertex.
        if (std::pair(a.x, a.y) > std::pair(b.x, b.y)) std::swap(a, b);
        const auto [found, isNew] = _cuts.try_emplace({a.x, a.y, b.x, b.y}, 0u);
        if (isNew) {
            const float from = Inside(a), to = Inside(b);
            // Finds the zero of Inside along the edge: 0.3 at one end and -0.1 at the other put it
            // at 0.3 / 0.4 = 0.75 of the way. One end is above zero and the other is not, so the
            // divisor is never zero. The clamp keeps the cut off the corners, where triangles
            // would shrink to nothing.
            found->second = AddVertex(glm::mix(PlaceOf(a), PlaceOf(b), glm::clamp(from / (from - to), 0.02f, 0.98f)));
        }
        return found->second;
    }

    void AddTop() {
        const glm::ivec2 size((_level.shore.Far() - _level.shore.corner) / Cell);
        // Goes in blocks of two by two cells, so that a plain one can become a single square. In
        // the others a cell is left out if its first corner lies deeper than HiddenDepth in a
        // higher level.
        for (int y = 0; y < size.y; y += 2) {
            for (int x = 0; x < size.x; x += 2) {
                if (IsPlain({x, y})) {
                    AddPlain({x, y});
                    continue;
                }
                for (const glm::ivec2 cell : {glm::ivec2(x, y), {x + 1, y}, {x, y + 1}, {x + 1, y + 1}}) {
                    if (!IsCovered(PlaceOf(cell), HiddenDepth)) AddCell(cell);
                }
            }
        }
    }

    /// Four cells with nothing but turf need no vertex in their middle.
    bool IsPlain(glm::ivec2 cell) {
        const auto [found, isNew] = _plains.try_emplace({cell.x, cell.y}, true);
        // Looks at the nine corners of the block and stops at the first that fails. The answer is
        // kept, as neighbouring blocks ask for it again. The depth of -0.5 demands that the block
        // also stays half a unit clear of higher levels.
        for (int i = 0; isNew && found->second && i < 9; ++i) {
            const Vector2 place = PlaceOf(cell + glm::ivec2(i % 3, i / 3));
            found->second = _level.shore.At(place) > 0.9f && _form.bare.At(place) > 0.7f && !IsCovered(place, -0.5f);
        }
        return found->second;
    }
    // Fills a block with as few triangles as its neighbours allow. Where the block across a side
    // is not plain, the vertex halfway along that side is used here too, or the surfaces could
    // part there. With one such neighbour the outline has five vertices and becomes a fan of five
    // triangles around the middle.
    void AddPlain(glm::ivec2 cell) {
        static constexpr std::array<glm::ivec2, 4> Corners{{{0, 0}, {2, 0}, {2, 2}, {0, 2}}};
        // Each entry is the block across the side that starts at the same entry of Corners, so
        // both tables must keep their order.
        static constexpr std::array<glm::ivec2, 4> Beside{{{0, -2}, {2, 0}, {0, 2}, {-2, 0}}};
        std::vector<unsigned> outline;
        for (std::size_t i = 0; i < 4; ++i) {
            outline.push_back(CornerVertex(cell + Corners[i]));
            // Finer cells have a vertex halfway.
            if (!IsPlain(cell + Beside[i])) outline.push_back(CornerVertex(cell + (Corners[i] + Corners[(i + 1) % 4]) / 2));
        }
        if (outline.size() == 4) {
            AddTriangle(outline[0], outline[1], outline[2]);
            AddTriangle(outline[0], outline[2], outline[3]);
            return;
        }
        const unsigned middle = CornerVertex(cell + 1);
        for (std::size_t i = 0; i < outline.size(); ++i) AddTriangle(middle, outline[i], outline[(i + 1) % outline.size()]);
    }

    /// So far within a higher level.
    bool IsCovered(Vector2 place, float depth) const {
        return std::any_of(_form.levels.begin(), _form.levels.end(), [&](const LandForm::Level& level) {
            return level.height > _level.height && level.shore.At(place) > depth;
        });
    }

    // Clips the cell at the brim by walking around its corners, keeping those inside and adding a
    // cut wherever a side crosses. Each stretch between leaving and coming back is one piece of
    // rim. With two opposite corners inside, the outline has six vertices and there are two pieces
    // of rim.
    void AddCell(glm::ivec2 cell) {
        static constexpr std::array<glm::ivec2, 4> Around{{{0, 0}, {1, 0}, {1, 1}, {0, 1}}};
        std::vector<unsigned> outline;
        unsigned left = 0, entered = 0;    // where the outline leaves the ground, and where it comes back
        bool hasLeft = false, hasEntered = false;
        for (std::size_t i = 0; i < 4; ++i) {
            const glm::ivec2 corner = cell + Around[i], next = cell + Around[(i + 1) % 4];
            const bool isInside = Inside(corner) > 0;
            if (isInside) outline.push_back(CornerVertex(corner));
            if (isInside == (Inside(next) > 0)) continue;
            const unsigned cut = CutVertex(corner, next);
            outline.push_back(cut);
            if (isInside) {
                left = cut;
                hasLeft = true;
            } else if (hasLeft) {
                _rim.emplace_back(left, cut);
                hasLeft = false;
            } else {
                entered = cut;
                hasEntered = true;
            }
        }
        // A walk that began outside came in before it went out, so the piece around its starting
        // corner is still open: it runs from the last exit to the first entry.
        if (hasLeft && hasEntered) _rim.emplace_back(left, entered);
        for (std::size_t i = 2; i < outline.size(); ++i) AddTriangle(outline[0], outline[i - 1], outline[i]);
    }

    void AddTriangle(unsigned a, unsigned b, unsigned c) {
        const auto at = [&](unsigned i) { return _ground.vertices[i].position; };
        // Makes every triangle of the top face up, whatever order the callers give.
        if (glm::cross(at(b) - at(a), at(c) - at(a)).y < 0) std::swap(b, c);
        _ground.indices.insert(_ground.indices.end(), {a, b, c});
    }

    void AddSlope(unsigned from, unsigned to) {
        // Neighbouring pieces of rim share a cut vertex and so get the same column, which joins
        // their slopes without a gap.
        const unsigned a = Column(from), b = Column(to);
        // The first step lies nearly flat, and tells which way round the whole strip faces.
        const auto at = [&](unsigned i) { return _ground.vertices[i].position; };
        // Deciding this for each triangle, as AddTriangle does, would fail lower down, where the
        // wall stands upright or hangs over.
        const bool isTurned = glm::cross(at(b) - at(a), at(a + 1) - at(a)).y < 0;
        for (unsigned step = 0; step < _strips; ++step) {
            // Two triangles for each step, moved down the columns by adding the step to every
            // index: with a = 100 and b = 113, step 2 begins with (102, 115, 103).
            for (glm::uvec3 t : {glm::uvec3(a, b, a + 1), glm::uvec3(b, b + 1, a + 1)}) {
                t += step;
                if (isTurned) std::swap(t.y, t.z);
                _ground.indices.insert(_ground.indices.end(), {t.x, t.y, t.z});
            }
        }
    }

    /// Inland, cliffs go straight down below their turf.
    bool IsSkipped(std::size_t step) const { return _level.height > 0 && (step == 9 || step == 11); }

    /// Carries a point of the rim outwards and down. Returns its first vertex; the others follow.
    unsigned Column(unsigned rim) {
        const auto [found, isNew] = _columns.try_emplace(rim, unsigned(_ground.vertices.size()));
        if (!isNew) return found->second;
        // A copy, not a reference, as push_back below may move the vertices.
        const LandVertex top = _ground.vertices[rim];
        const Vector2 start = Flat(top.position);
        const float bumps = 0.5f + 0.5f * Noise::Hills(start / 0.9f, 21), bulges = Noise::Hills(start / 2.7f, 22);
        // Eases the change between the two profiles: 0 makes the column all cliff, 1 all beach.
        const float sand = top.beach * top.beach * (3 - 2 * top.beach);
        // The depth of this wall as a share of CliffHeight. At height 0 the foot lies at
        // -CliffHeight, which makes it 1.
        const float stretch = (_level.height - FootAt(start)) / CliffHeight;

        Vector2 place = start;
        float gone = -Brim;
        for (std::size_t step = 0; step < CliffProfile.size(); ++step) {
            if (IsSkipped(step)) continue;
            Profile cliff = CliffProfile[step];
            // The noise leaves the first two and the last two steps alone, so that the joint with
            // the top and the foot keep their shape.
            if (step >= Overhang && step <= 10) cliff.out += 0.20f * (bumps - 0.4f) + 0.12f * bulges;
            if (step >= 2 && step < Overhang) cliff.out += 0.08f * bulges + 0.05f * (bumps - 0.5f);
            if (step > 3 && step <= Overhang) cliff.down -= 0.10f * (bumps - 0.3f);
            if (step > Overhang) {
                // Only the rock below the turf is stretched, so the turf is as thick on low cliffs
                // as on high ones. With a stretch of 1 the fraction is 1 and the profile stays as
                // it is.
                const float turf = CliffProfile[Overhang].down;
                cliff.down = turf + (cliff.down - turf) * (CliffHeight * stretch + turf) / (CliffHeight + turf);
            }
            if (_level.height > 0) cliff.out = std::min(cliff.out, 0.45f);    // only in the sea its foot spreads
            const float out = Math::Lerp(cliff.out, BeachProfile[step], sand);
            // Walks in strides of about 0.2 at most and asks for the uphill direction anew at
            // each, so that the column follows a curved shore. From -0.45 to -0.2 is 0.25, which
            // takes two strides. Where the profile draws back under the turf the distance is
            // negative and the walk turns inland.
            const int strides = std::max(1, int(std::ceil(std::abs(out - gone) / 0.2f)));
            for (int i = 0; i < strides; ++i) {
                place -= _level.shore.Uphill(place) * ((out - gone) / float(strides));
            }
            gone = out;

            LandVertex vertex = top;
            // Step 0 keeps the position and normal of the rim vertex, so the slope starts without
            // a gap or crease. Later steps get a zero normal, which tells SmoothSlopes to fill it
            // in.
            if (step > 0) {
                const float ground = _form.Height(_level, place), off = out + Brim;
                // Turf follows the ground at its own place; from Overhang on the wall hangs from
                // the height of the level.
                const float cliffHeight = (step < Overhang ? ground : _level.height) + cliff.down;
                // Starts level with the ground at the brim and falls ever more steeply. At the
                // last step off is 4.8 + 0.45 = 5.25, which gives 1.68 + 0.83, about 2.5 below the
                // ground.
                const float beachHeight = ground - 0.32f * off - 0.03f * off * off;
                // Where a beach turns into a cliff it dives, or its end would stick out of the sea.
                const float dive = 2.4f * sand * (1 - sand) * off;
                // The dive is zero on pure cliff and pure beach and strongest halfway between,
                // where sand is 0.5 and it comes to 0.6 * off.
                vertex.position = {place.x, Math::Lerp(cliffHeight, beachHeight, sand) - dive, place.y};
                vertex.normal = Vector3(0);
                vertex.below = _level.height - vertex.position.y;
            }
            vertex.shore = -out;
            vertex.beach = BeachAt(place);
            // Without sand this is 0 up to step 2, 0.25 at step 3 and 1 from step 6 on. BuildLand
            // takes exactly 0 to mean that a vertex is no cliff.
            vertex.cliff = (1 - sand) * glm::clamp((float(step) - 2) / 4, 0.0f, 1.0f);
            if (step >= 3) vertex.fromBare = Vector2(0);
            if (step >= 3 && _level.height > 0) vertex.bare = 9;    // no path climbs a cliff
            _ground.vertices.push_back(vertex);
        }
        return found->second;
    }

    /// How deep a cliff goes: to the sea floor, or into the lowest ground, whatever lies between. A foot that jumped
    /// from ledge to ledge would crease the wall.
    float FootAt(Vector2 rim) const {
        // Above sea level the ground is sampled 1.6 outside the rim and the foot sunk 0.4 into it.
        // The wall is at least 1.4 deep: at height 2 with ground at 1.5 the foot lies at min(1.5,
        // 1) - 0.4 = 0.6.
        if (_level.height == 0) return -CliffHeight;
        const Vector2 outside = rim - _level.shore.Uphill(rim) * 1.6f;
        const float ground = _form.Shore(outside) > 0 ? _form.Height(_form.levels[0], outside) : _form.Height(outside);
        return std::min(ground, _level.height - 1) - 0.4f;
    }

    void SmoothSlopes() {
        std::vector<Vector3> normals(_ground.vertices.size(), Vector3(0));
        for (std::size_t i = _slopeStart; i < _ground.indices.size(); i += 3) {
            const unsigned* t = &_ground.indices[i];
            const auto at = [&](int corner) { return _ground.vertices[t[corner]].position; };
            // Not normalised: its length is twice the area of the triangle, so large faces count
            // for more.
            const Vector3 face = glm::cross(at(1) - at(0), at(2) - at(0));
            for (int corner = 0; corner < 3; ++corner) normals[t[corner]] += face;
        }
        for (std::size_t i = 0; i < normals.size(); ++i) {
            Vector3& normal = _ground.vertices[i].normal;
            // Vertices of the top and of step 0 already have a normal and keep it. The tiny push
            // upwards keeps normalize from dividing by zero where the faces add up to nothing.
            if (normal == Vector3(0)) normal = glm::normalize(normals[i] + Vector3(0, 1e-6f, 0));
        }
    }

    const LandForm& _form;
    const LandForm::Level& _level;
    Surface<LandVertex> _ground;
    std::map<std::pair<int, int>, bool> _plains;
    std::map<std::pair<int, int>, unsigned> _corners;
    std::map<std::array<int, 4>, unsigned> _cuts;
    std::vector<std::pair<unsigned, unsigned>> _rim;
    std::map<unsigned, unsigned> _columns;
    std::size_t _slopeStart = 0;
    unsigned _strips = 0;    // between the brim of a slope and its foot
};

struct Rock {
    Vector2 place;
    float radius;
};

/// What grows and lies about, never where things of the map stand.
class Dresser {
public:
    // The order matters twice: all steps draw from the same seed, and boulders and hedges enter
    // _taken, which later steps keep clear of. One draw more or less in a step shifts everything
    // after it.
    Dresser(const LandMap& map, const LandForm& form) : _map(map), _form(form) {
        map.EachTile([&](glm::ivec2 tile, const LandMark& mark) {
            if (mark.room > 0) _taken.push_back({Vector2(tile) * LandMap::Tile, mark.room});
        });
        AddStacks(map);
        AddBoulders(map);
        AddShoreRocks();
        AddHedges();
        AddGroundCover();
    }

    const std::vector<Rock>& Stacks() const { return _stacks; }
    /// Where things keep the sky from the ground.
    float ShadeAt(Vector2 place) const {
        float shade = 1;
        for (const Rock& thing : _taken) {
            // A thing leaves 0.67 of the light at its middle and all of it from twice its radius
            // on. The radius counts as 1 at most, so large things do not darken a wide area.
            const float away = glm::distance(place, thing.place), radius = std::min(thing.radius, 1.0f);
            if (away < radius * 2) shade *= 1 - 0.33f * (1 - glm::smoothstep(radius * 0.5f, radius * 2, away));
        }
        // Cliffs keep away half of it.
        for (const LandForm::Level& level : _form.levels) {
            // Positive outside the level. A cliff leaves 0.6 of the light up to 0.8 away and all
            // of it from 3.6 on.
            const float away = -level.shore.At(place);
            if (level.height > 0 && away > 0.5f) shade *= 1 - 0.4f * (1 - glm::smoothstep(0.8f, 3.6f, away));
        }
        return shade;
    }
    std::map<std::string, Scatter>& Kinds() { return _kinds; }

private:
    // Draws depend on a counter alone, so the same calls in the same order repeat the same
    // scenery. The product wraps around in 32 bits.
    float Chance() { return Noise::Hash(_seed++ * 2654435761u); }
    Vector2 AnyPlace() {
        const LandGrid& grid = _form.bare;
        // Drawn into names first: as arguments of Vector2 the two calls could run in either order,
        // depending on the compiler.
        const float x = Chance(), y = Chance();
        return grid.corner + Vector2(x, y) * (grid.Far() - grid.corner);
    }
    /// How far it is to the nearest thing.
    float RoomAt(Vector2 place) const {
        // The result is negative inside a thing. Distances beyond 9 are cut off, which is ample
        // for the callers, whose limits stay below 1.
        float room = 9;
        for (const Rock& thing : _taken) room = std::min(room, glm::distance(place, thing.place) - thing.radius);
        return std::min(room, RoomBelowCliffs(place));
    }
    /// The foot of a cliff stands out from its brim.
    float RoomBelowCliffs(Vector2 place) const {
        float room = 9;
        for (const LandForm::Level& level : _form.levels) {
            // On top, the 0.3 next to the edge are barred, and below it the first 1.5: a place 2
            // outside a cliff has 0.5 of room, one 1 outside has -0.5.
            const float in = level.shore.At(place);
            if (level.height > 0) room = std::min(room, in > 0 ? in - 0.3f : -in - 1.5f);
        }
        return room;
    }
    Vector3 OnGround(Vector2 place, float height = 0) const { return {place.x, _form.Height(place) + height, place.y}; }

    void Put(const std::string& usual, Vector3 place, float size, const std::string& tint = "White") {
        // Takes the last level for the highest, so the levels must be sorted by height.
        const LandForm::Level& highest = _form.levels.back();
        const bool isSummit = highest.height > 0 && highest.shore.At(Flat(place)) > 0;
        const std::string& kind = _map.Dressing(usual, isSummit);
        // A map drops a kind by dressing it as an empty name.
        if (kind.empty()) return;
        Scatter& scatter = _kinds[kind];
        // Looks up the mesh once for each kind. The name must be set before, as FindMesh reads it.
        // What is solid goes by the usual kind, so a replacement from the map stays solid.
        if (!scatter.mesh) {
            scatter.kind = kind;
            scatter.isSolid = usual == "Boulder" || usual == "Hummock";
            scatter.FindMesh();
        }
        scatter.places.push_back({place, Chance() * 2 * Math::Pi, size, Color8::Of(*Color::FromText(tint))});
    }

    /// Rocks at sea, around the island.
    void AddStacks(const LandMap& map) {
        const Vector2 half = Vector2(map.Columns(), map.Rows()) * LandMap::Tile * 0.5f;
        // Tile coordinates mark the middles of tiles, hence the halves: five columns from -2 to 2
        // give -2 + 2.5 - 0.5 = 0. Rows count down from the top, so their half is subtracted.
        const Vector2 center((float(map.Left()) + float(map.Columns()) / 2 - 0.5f) * LandMap::Tile,
                             (float(map.Top()) - float(map.Rows()) / 2 + 0.5f) * LandMap::Tile);
        for (int i = 0; i < 9; ++i) {
            const float angle = (float(i) + 0.5f * Chance()) * 2 * Math::Pi / 9, size = 0.75f + 0.4f * Chance();
            const Vector2 place = center + Vector2(std::cos(angle), std::sin(angle)) * (half + 1.0f + 5 * Chance());
            if (_form.Shore(place) > -5 || _form.beach.At(place) > 0) continue;
            Put("Stack", {place.x, LandShape::WaterHeight + 0.1f, place.y}, size);
            // Kept apart from _taken, as these serve BuildWater, which draws a shore around each.
            _stacks.push_back({place, 1.5f * size});
        }
    }

    /// Where four tiles meet they are least in the way.
    void AddBoulders(const LandMap& map) {
        map.EachTile([&](glm::ivec2 tile, const LandMark&) {
            const Vector2 jitter(Chance() - 0.5f, Chance() - 0.5f);
            const Vector2 place = (Vector2(tile) + 0.5f) * LandMap::Tile + 1.6f * jitter;
            if (_form.Shore(place) < 1.2f || _form.bare.At(place) < 0.9f || RoomAt(place) < 0.8f) return;
            const float kind = Chance();
            if (kind > 0.85f) return;
            Put(kind < 0.45f ? "Boulder" : "Hummock", OnGround(place, -0.02f), 0.8f + 0.35f * Chance());
            // Later boulders, hedges and plants now keep away from it. The ferns stand at 0.85,
            // just outside this radius.
            _taken.push_back({place, 0.7f});
            for (int i = 0; i < 3; ++i) {
                const float angle = Chance() * 2 * Math::Pi;
                const Vector2 beside = place + Vector2(std::cos(angle), std::sin(angle)) * 0.85f;
                Put("Fern", OnGround(beside), 0.45f + 0.3f * Chance());
            }
        });
    }

    void AddShoreRocks() {
        std::vector<Vector2> rocks;
        // Throws places at random and keeps the few that fit. Distances to all rocks and things
        // are measured last, only for places that pass the cheaper tests.
        for (int i = 0; i < 40000; ++i) {
            const Vector2 place = AnyPlace();
            const float shore = _form.Shore(place), sand = _form.beach.At(place);
            if (shore > -0.1f || shore < -1.1f || sand > 0.9f) continue;
            const bool isCorner = sand > 0.12f && sand < 0.75f;    // where a beach meets the cliff
            if (!isCorner && Noise::Hills(place / 3.5f, 51) < 0.3f) continue;
            const float apart = isCorner ? 0.9f : 1.15f;
            const bool isFree = std::none_of(rocks.begin(), rocks.end(),
                                             [&](Vector2 rock) { return glm::distance(rock, place) < apart; });
            if (!isFree || RoomAt(place) < 0.8f) continue;
            rocks.push_back(place);
            // Squaring the chance makes small rocks common: away from corners 0.5 gives 0.45 +
            // 0.19 = 0.64, while 1 gives 1.2.
            const float chance = Chance(), size = 0.45f + 0.75f * chance * chance + (isCorner ? 0.25f : 0);
            Put(Chance() < 0.6f ? "ShoreRock" : "SeaRock",
                {place.x, LandShape::WaterHeight + (isCorner ? 0.25f : 0) + 0.1f * Chance(), place.y}, size);
        }
    }

    /// Low bushes in rows along the brim, here and there.
    void AddHedges() {
        std::vector<Vector2> bushes;
        for (int i = 0; i < 20000; ++i) {
            const Vector2 place = AnyPlace();
            const float shore = _form.Shore(place);
            if (shore < 0.45f || shore > 1.3f || _form.beach.At(place) > 0.15f || _form.bare.At(place) < 1.1f) continue;
            if (Noise::Hills(place / 4.0f, 52) < 0.08f || RoomAt(place) < 0.7f) continue;
            const bool isFree = std::none_of(bushes.begin(), bushes.end(),
                                             [&](Vector2 bush) { return glm::distance(bush, place) < 1.05f; });
            if (!isFree) continue;
            bushes.push_back(place);
            Put("Hummock", OnGround(place, -0.03f), 0.6f + 0.5f * Chance());
        }
        // Added only after the loop. Within it, RoomAt would count each bush with its 0.6 and so
        // ask for 0.6 + 0.7 = 1.3 between bushes instead of 1.05, which would thin out the rows.
        for (const Vector2 bush : bushes) _taken.push_back({bush, 0.6f});
    }

    void AddGroundCover() {
        const Vector2 size = _form.bare.Far() - _form.bare.corner;
        // Seven tries for each unit of area keep the density the same on maps of any size: 40 by
        // 30 makes 8400.
        for (int tries = int(size.x * size.y * 7); tries > 0; --tries) {
            const Vector2 place = AnyPlace();
            const float shore = _form.Shore(place);
            if (shore < 0.25f) continue;
            // Against its name, a low value means bare ground and a high one turf.
            const float bare = _form.bare.At(place), chance = Chance();
            if (_form.beach.At(place) > 0.42f && shore < 4) {
                if (chance < 0.03f) Put("Pebble", OnGround(place), 0.5f + Chance(), "Cream");
                continue;
            }
            if (bare < 0.12f) {
                if (chance < 0.05f && bare > -0.45f) Put("Pebble", OnGround(place), 0.4f + 0.7f * Chance(), "Sand");
                continue;
            }
            const float room = RoomAt(place);
            if (room > 0) AddPlant(place, shore, bare, room);
        }
    }

    /// In clumps, at the feet of things, and along paths and shores.
    void AddPlant(Vector2 place, float shore, float bare, float room) {
        // Each of these fades from 1 to 0 with distance: edge from the shore, hug from the nearest
        // thing, rim from bare ground.
        const float edge = 1 - glm::smoothstep(0.3f, 1.2f, shore), hug = 1 - glm::smoothstep(0.05f, 0.6f, room);
        const float rim = 1 - glm::smoothstep(0.15f, 0.55f, bare);
        // Rare plants are tried first and end the search. A chance is drawn only where the place
        // suits, as && stops before it otherwise.
        if ((edge > 0.1f || room < 0.5f) && bare > 0.8f && Chance() < 0.035f) {
            Put("Fern", OnGround(place), 0.5f + 0.4f * Chance());
            return;
        }
        if (bare > 0.5f && bare < 2.5f && Chance() < 0.0015f) {
            Put("Mushrooms", OnGround(place), 0.8f + 0.5f * Chance());
            return;
        }
        if (Noise::Hills(place / 3.6f, 41) > 0.2f && Chance() < 0.11f) {
            const float field = Noise::Hills(place / 8.0f, 43);    // each meadow has its colour
            // The map must offer at least three flower colours.
            const std::size_t color = field > 0.05f ? 0 : field > -0.25f ? 1 : 2;
            Put("Flower", OnGround(place), 0.95f + 0.5f * Chance(), _map.Flowers()[color]);
            return;
        }
        const float clumps = Noise::Hills(place / 2.6f, 31) * 0.8f + Noise::Hills(place / 0.9f, 32) * 0.6f;
        // Half of this is the likelihood of a plant. Open turf with clumps at 0 has 0.12, so 6 in
        // 100; right beside a thing it is 0.87, so about 43 in 100.
        const float wanted = 0.12f + clumps + 0.75f * hug + 0.45f * rim + 0.25f * edge;
        if (Chance() > wanted * 0.5f) return;
        if (Noise::Hills(place / 2.0f, 45) > 0.25f && rim < 0.3f) {
            Put("Clover", OnGround(place), 1 + 0.6f * Chance());
        } else {
            Put(Chance() < 0.5f ? "Tuft" : "SmallTuft", OnGround(place, -0.01f), 0.55f + 0.65f * Chance());
        }
    }

    const LandMap& _map;
    const LandForm& _form;
    std::vector<Rock> _taken, _stacks;
    std::map<std::string, Scatter> _kinds;
    std::uint32_t _seed = 1;
};

/// A net that knows how far the shore is; none under the ground.
Surface<WaterVertex> BuildWater(const LandForm& form, const std::vector<Rock>& rocks) {
    constexpr float Cell = 0.75f, BeachFall = 0.4f;
    const LandGrid& grid = form.bare;
    const glm::ivec2 size((grid.Far() - grid.corner) / Cell);
    Surface<WaterVertex> water;
    for (int y = 0; y <= size.y; ++y) {
        for (int x = 0; x <= size.x; ++x) {
            const Vector2 place = grid.corner + Vector2(x, y) * Cell;
            float shore = form.Shore(place);
            // In narrow inlets there is no room for broad foam.
            float widest = 0;
            // The most seaward of four places 2 away tells how wide the water is. If none is more
            // than 1.2 out, shore drops by the full 0.45, so -0.3 becomes -0.75; with one 2.4 out
            // nothing changes.
            for (const Vector2 way : {Vector2(2, 0), {-2, 0}, {0, 2}, {0, -2}}) {
                widest = std::min(widest, form.Shore(place + way));
            }
            if (shore < 0) shore -= 0.45f * glm::smoothstep(-2.4f, -1.2f, widest);
            // Beaches go on under the water: it begins where they are as low.
            const float sand = form.beach.At(place), depth = LandShape::WaterHeight - form.Height(place) + BeachFall * Brim;
            // On sand the distance comes from the depth, as if the beach fell by 0.4 per unit. The
            // depth includes 0.4 * 0.45 = 0.18, so where the ground is just at water height, pure
            // sand gives -0.18 / 0.4 = -0.45.
            if (shore < 0.5f) shore = Math::Lerp(shore, -depth / BeachFall, sand);
            // The larger value joins rock and land into one shore: 2 away from a rock of radius
            // 1.5 it is at least -0.5.
            for (const Rock& rock : rocks) shore = std::max(shore, rock.radius - glm::distance(place, rock.place));
            water.vertices.push_back({{place.x, LandShape::WaterHeight, place.y}, shore, sand});
        }
    }
    const unsigned row = unsigned(size.x + 1);
    for (int y = 0; y < size.y; ++y) {
        for (int x = 0; x < size.x; ++x) {
            const unsigned a = unsigned(y) * row + unsigned(x);
            // The first corner decides for the whole square, and the limit lies far enough inland
            // that squares at the shore line stay.
            if (water.vertices[a].shore > 2.5f) continue;
            water.indices.insert(water.indices.end(), {a, a + row, a + 1, a + 1, a + row, a + row + 1});
        }
    }
    return water;
}

/// Rings of ever larger squares around the near water.
Surface<WaterVertex> BuildFarWater(const LandGrid& grid) {
    // The near net ends at the last whole cell, so this one begins a little inside, and lies a little deeper.
    const Vector2 from = grid.corner + 1.5f, to = grid.Far() - 1.5f;
    const auto steps = [](float low, float high) {
        std::vector<float> at{low, high};
        // Stopping 4 short of the end avoids a sliver there: from 0 to 20 the steps are 0, 8 and
        // 20.
        for (float place = low + 8; place < high - 4; place += 8) at.push_back(place);
        // Growing by 1.35 each time, fifteen rings reach about 400 out. They are appended out of
        // order, so the sort below is needed before neighbours can form squares.
        for (float out = 6; out < 500; out *= 1.35f) at.insert(at.end(), {low - out, high + out});
        std::sort(at.begin(), at.end());
        return at;
    };
    const std::vector<float> xs = steps(from.x, to.x), zs = steps(from.y, to.y);
    Surface<WaterVertex> water;
    for (const float z : zs) {
        for (const float x : xs) water.vertices.push_back({{x, LandShape::WaterHeight - 0.03f, z}, -20, 0});
    }
    const unsigned row = unsigned(xs.size());
    for (unsigned j = 0; j + 1 < zs.size(); ++j) {
        for (unsigned i = 0; i + 1 < row; ++i) {
            // Comparing floats for equality works here, as the ends of the near net are themselves
            // among the steps.
            const bool isNear = xs[i] >= from.x && xs[i + 1] <= to.x && zs[j] >= from.y && zs[j + 1] <= to.y;
            const unsigned a = j * row + i;
            if (!isNear) water.indices.insert(water.indices.end(), {a, a + row, a + 1, a + 1, a + row, a + row + 1});
        }
    }
    // Distribute finds the bounds of the other surfaces, but this one does not pass through it.
    for (const WaterVertex& vertex : water.vertices) water.bounds.Include(vertex.position);
    return water;
}

using ChunkMap = std::map<std::pair<int, int>, LandChunk>;

std::pair<int, int> ChunkAt(Vector3 place) {
    // A plain cast rounds towards zero and would put -3 and 3 both into chunk 0; with floor, -3
    // goes to chunk -1.
    return {int(std::floor(place.x / ChunkSize)), int(std::floor(place.z / ChunkSize))};
}

template <class Vertex>
void Distribute(const Surface<Vertex>& surface, Surface<Vertex> LandChunk::*part, ChunkMap& chunks) {
    // Leads from the old index of a vertex to its new one in each chunk. A triangle goes whole to
    // the chunk of its first corner, so vertices along a border are copied into both chunks.
    std::map<std::pair<int, int>, std::map<unsigned, unsigned>> known;
    for (std::size_t i = 0; i < surface.indices.size(); i += 3) {
        const auto key = ChunkAt(surface.vertices[surface.indices[i]].position);
        Surface<Vertex>& chunk = chunks[key].*part;
        for (std::size_t corner = i; corner < i + 3; ++corner) {
            const unsigned index = surface.indices[corner];
            // New indices count on from what the chunk already holds, so that the ground of
            // several levels can share one part.
            const auto [found, isNew] = known[key].try_emplace(index, unsigned(chunk.vertices.size()));
            if (isNew) {
                chunk.vertices.push_back(surface.vertices[index]);
                chunk.bounds.Include(surface.vertices[index].position);
            }
            chunk.indices.push_back(found->second);
        }
    }
}

void Distribute(const Scatter& scatter, ChunkMap& chunks) {
    std::map<std::pair<int, int>, Scatter> parts;
    for (const ScatterPlace& place : scatter.places) parts[ChunkAt(place.position)].places.push_back(place);
    for (auto& [key, part] : parts) {
        // Fields are copied one by one, so a new one in Scatter that the parts need must be added
        // here. The mesh has to be set before FindBounds, which reads it.
        part.kind = scatter.kind;
        part.mesh = scatter.mesh;
        part.shadow = scatter.shadow;
        part.isGrass = scatter.isGrass;
        part.isSolid = scatter.isSolid;
        part.solidRadius = scatter.solidRadius;
        part.FindBounds();
        chunks[key].scatter.push_back(std::move(part));
    }
}

}    // namespace

LandShape BuildLand(const LandMap& map, const LandForm& form) {
    Dresser dresser(map, form);
    ChunkMap chunks;
    for (std::size_t level = 0; level < form.levels.size(); ++level) {
        Surface<LandVertex> ground = GroundBuilder(form, level).Build();
        for (LandVertex& vertex : ground.vertices) {
            vertex.shade = dresser.ShadeAt(Flat(vertex.position));
            // What is bare among sands looks like a beach.
            if (map.Sands() > 0 && vertex.cliff == 0) vertex.beach = std::max(vertex.beach, 0.5f);
        }
        Distribute(ground, &LandChunk::ground, chunks);
    }
    Distribute(BuildWater(form, dresser.Stacks()), &LandChunk::water, chunks);
    for (const auto& [name, scatter] : dresser.Kinds()) Distribute(scatter, chunks);

    LandShape shape;
    for (auto& [key, chunk] : chunks) {
        // Waits until every level has added its ground, and must come before the chunk is moved
        // away.
        chunk.PutCliffsLast();
        shape.chunks.push_back(std::move(chunk));
    }
    shape.farWater = BuildFarWater(form.bare);
    return shape;
}
