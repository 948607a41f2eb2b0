/*
 * Builds the mesh of one level of ground. AddTop lays a net of cells over what is inside the brim,
 * sharing vertices through maps, and cuts the cells that the brim crosses; such a cell leaves an
 * edge or two in _rim. AddSlope then hangs a strip of wall or beach from each edge that no higher
 * level hides, and SmoothSlopes gives normals to what has none. The order matters: slopes need the
 * finished rim, and the normals need all triangles. A builder works once, since Build moves its
 * surface out.
 */
#include <algorithm>
#include <cmath>
#include <glm/glm.hpp>
#include <map>

#include "Engine/Graphics/Land/LandBuild.h"
#include "Engine/Graphics/Noise.h"

namespace {

Vector2 Flat(Vector3 place) { return {place.x, place.z}; }

// One step of a slope: out counts from the shore line, so it is below 0 at the brim, and down is
// added to the height of the ground.
struct Profile {
    float out, down;
};
/// Fat turf over brown rock, from the brim to the foot.
constexpr std::array<Profile, 13> CliffProfile{{{-0.45f, 0}, {-0.2f, 0.06f}, {0.05f, 0.03f}, {0.22f, -0.07f}, {0.31f, -0.21f},
    {0.31f, -0.36f}, {0.2f, -0.5f}, {0.05f, -0.62f}, {0.12f, -0.86f}, {0.2f, -1.12f}, {0.3f, -1.45f}, {0.7f, -2.1f}, {1.5f, -2.8f}}};
// Goes step for step with CliffProfile, to be mixed with it. Both start at -LandBrim, where the
// net is cut, or slope and top would not meet.
constexpr std::array<float, 13> BeachProfile{-0.45f, -0.2f, 0.1f, 0.4f, 0.8f, 1.2f, 1.6f, 2, 2.5f, 3, 3.6f, 4.2f, 4.8f};
constexpr float CliffHeight = -LandShape::FloorHeight;
constexpr std::size_t Overhang = 7;    // the steps that are turf

/// The ground of one level: a net of squares cut at the brim, and the slope around it.
class GroundBuilder {
public:
    GroundBuilder(const LandForm& form, std::size_t level) : _form(form), _level(form.levels[level]) {
        // Has to leave out just what Column leaves out: 12 strips at the coast, 10 for raised
        // levels.
        for (std::size_t step = 1; step < CliffProfile.size(); ++step) _strips += !IsSkipped(step);
    }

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
    float Inside(glm::ivec2 corner) const { return _level.shore.At(PlaceOf(corner)) - LandBrim; }

    Vector3 NormalAt(Vector2 place) const {
        constexpr float Reach = 0.25f;
        const auto height = [&](float x, float z) { return _form.Height(_level, place + Vector2(x, z)); };
        // Made from the slopes along x and z: flat ground gives (0, 0.5, 0), so straight up.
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

    unsigned CornerVertex(glm::ivec2 corner) {
        const auto [found, isNew] = _corners.try_emplace({corner.x, corner.y}, 0u);
        if (isNew) found->second = AddVertex(PlaceOf(corner));
        return found->second;
    }
    unsigned CutVertex(glm::ivec2 a, glm::ivec2 b) {
        // Both cells beside an edge ask for its cut, one from each end; sorted ends give them one
        // key and one vertex.
        if (std::pair(a.x, a.y) > std::pair(b.x, b.y)) std::swap(a, b);
        const auto [found, isNew] = _cuts.try_emplace({a.x, a.y, b.x, b.y}, 0u);
        if (isNew) {
            const float from = Inside(a), to = Inside(b);
            // Kept off the corners, so that no triangle shrinks to nothing.
            found->second = AddVertex(glm::mix(PlaceOf(a), PlaceOf(b), glm::clamp(from / (from - to), 0.02f, 0.98f)));
        }
        return found->second;
    }

    void AddTop() {
        const glm::ivec2 size((_level.shore.Far() - _level.shore.corner) / Cell);
        // In blocks of two by two cells, so that open turf gets by with larger triangles.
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
        // Neighbours ask again, so answers are kept. All nine points of the block must be well
        // inside the brim, off bare ground and at least 0.5 away from higher levels.
        const auto [found, isNew] = _plains.try_emplace({cell.x, cell.y}, true);
        for (int i = 0; isNew && found->second && i < 9; ++i) {
            const Vector2 place = PlaceOf(cell + glm::ivec2(i % 3, i / 3));
            found->second = _level.shore.At(place) > 0.9f && _form.bare.At(place) > 0.7f && !IsCovered(place, -0.5f);
        }
        return found->second;
    }
    void AddPlain(glm::ivec2 cell) {
        static constexpr std::array<glm::ivec2, 4> Corners{{{0, 0}, {2, 0}, {2, 2}, {0, 2}}};
        static constexpr std::array<glm::ivec2, 4> Beside{{{0, -2}, {2, 0}, {0, 2}, {-2, 0}}};
        std::vector<unsigned> outline;
        for (std::size_t i = 0; i < 4; ++i) {
            outline.push_back(CornerVertex(cell + Corners[i]));
            // Finer cells have a vertex halfway.
            if (!IsPlain(cell + Beside[i])) {
                // Without it the two sides would part wherever the ground between the corners is
                // not straight.
                outline.push_back(CornerVertex(cell + (Corners[i] + Corners[(i + 1) % 4]) / 2));
            }
        }
        if (outline.size() == 4) {
            AddTriangle(outline[0], outline[1], outline[2]);
            AddTriangle(outline[0], outline[2], outline[3]);
            return;
        }
        const unsigned middle = CornerVertex(cell + 1);
        for (std::size_t i = 0; i < outline.size(); ++i) {
            AddTriangle(middle, outline[i], outline[(i + 1) % outline.size()]);
        }
    }

    /// So far within a higher level.
    bool IsCovered(Vector2 place, float depth) const {
        // A negative depth also takes in a strip outside the brim.
        return std::any_of(_form.levels.begin(), _form.levels.end(), [&](const LandForm::Level& level) {
            return level.height > _level.height && level.shore.At(place) > depth;
        });
    }

    // Walks round the cell and gathers the part inside. Each stretch of brim runs from where the
    // walk leaves the ground to where it comes back. If corner 0 is outside and 1 and 2 are
    // inside, the walk enters first and leaves later, so that pair is closed after the loop. Two
    // opposite corners inside give two stretches of rim.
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
        if (hasLeft && hasEntered) _rim.emplace_back(left, entered);
        for (std::size_t i = 2; i < outline.size(); ++i) AddTriangle(outline[0], outline[i - 1], outline[i]);
    }

    void AddTriangle(unsigned a, unsigned b, unsigned c) {
        const auto at = [&](unsigned i) { return _ground.vertices[i].position; };
        // Turned so that it faces up, whatever order the callers use.
        if (glm::cross(at(b) - at(a), at(c) - at(a)).y < 0) std::swap(b, c);
        _ground.indices.insert(_ground.indices.end(), {a, b, c});
    }

    void AddSlope(unsigned from, unsigned to) {
        // Both columns hold _strips + 1 vertices in a row, so a + step and b + step are the same
        // step of the profile.
        const unsigned a = Column(from), b = Column(to);
        // The first step lies nearly flat, and tells which way round the whole strip faces.
        const auto at = [&](unsigned i) { return _ground.vertices[i].position; };
        const bool isTurned = glm::cross(at(b) - at(a), at(a + 1) - at(a)).y < 0;
        for (unsigned step = 0; step < _strips; ++step) {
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
        // Kept, as neighbouring edges share a rim vertex. The others follow the first only because
        // nothing else adds vertices until the column is done.
        const auto [found, isNew] = _columns.try_emplace(rim, unsigned(_ground.vertices.size()));
        if (!isNew) return found->second;
        // A copy, since push_back may move the vertices.
        const LandVertex top = _ground.vertices[rim];
        const Vector2 start = Flat(top.position);
        const float bumps = 0.5f + 0.5f * Noise::Hills(start / 0.9f, 21), bulges = Noise::Hills(start / 2.7f, 22);
        const float sand = top.beach * top.beach * (3 - 2 * top.beach);
        // How deep the wall goes compared with the profile; 1 at the coast.
        const float stretch = (_level.height - FootAt(start)) / CliffHeight;

        Vector2 place = start;
        float gone = -LandBrim;
        for (std::size_t step = 0; step < CliffProfile.size(); ++step) {
            if (IsSkipped(step)) continue;
            Profile cliff = CliffProfile[step];
            if (step >= Overhang && step <= 10) cliff.out += 0.20f * (bumps - 0.4f) + 0.12f * bulges;
            if (step >= 2 && step < Overhang) cliff.out += 0.08f * bulges + 0.05f * (bumps - 0.5f);
            if (step > 3 && step <= Overhang) cliff.down -= 0.10f * (bumps - 0.3f);
            if (step > Overhang) {
                const float turf = CliffProfile[Overhang].down;
                // Only the rock is stretched and the turf keeps its size: a depth of -CliffHeight
                // becomes -CliffHeight * stretch.
                cliff.down = turf + (cliff.down - turf) * (CliffHeight * stretch + turf) / (CliffHeight + turf);
            }
            if (_level.height > 0) cliff.out = std::min(cliff.out, 0.45f);    // only in the sea its foot spreads
            const float out = Math::Lerp(cliff.out, BeachProfile[step], sand);
            // In strides of 0.2 at most, asking for the way out anew each time, so that the column
            // follows a curved shore. From 2 to 2.5 takes three.
            const int strides = std::max(1, int(std::ceil(std::abs(out - gone) / 0.2f)));
            for (int i = 0; i < strides; ++i) {
                place -= _level.shore.Uphill(place) * ((out - gone) / float(strides));
            }
            gone = out;

            LandVertex vertex = top;
            // Step 0 stays on the rim as a vertex of its own, with the normal of the top.
            if (step > 0) {
                const float ground = _form.Height(_level, place), off = out + LandBrim;
                const float cliffHeight = (step < Overhang ? ground : _level.height) + cliff.down;
                const float beachHeight = ground - 0.32f * off - 0.03f * off * off;
                // Where a beach turns into a cliff it dives, or its end would stick out of the sea.
                const float dive = 2.4f * sand * (1 - sand) * off;
                vertex.position = {place.x, Math::Lerp(cliffHeight, beachHeight, sand) - dive, place.y};
                // 0 marks it as one for SmoothSlopes to fill in.
                vertex.normal = Vector3(0);
                vertex.below = _level.height - vertex.position.y;
            }
            vertex.shore = -out;
            vertex.beach = BeachAt(place);
            // Grows from 0 at step 2 to 1 at step 6, and sand takes it away.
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
        if (_level.height == 0) return -CliffHeight;
        const Vector2 outside = rim - _level.shore.Uphill(rim) * 1.6f;
        const float ground = _form.Shore(outside) > 0 ? _form.Height(_form.levels[0], outside) : _form.Height(outside);
        // At least 1 below the level, and 0.4 into the ground so that no gap shows: with the level
        // at 3 and the ground at 0.1 the foot lies at -0.3.
        return std::min(ground, _level.height - 1) - 0.4f;
    }

    void SmoothSlopes() {
        std::vector<Vector3> normals(_ground.vertices.size(), Vector3(0));
        for (std::size_t i = _slopeStart; i < _ground.indices.size(); i += 3) {
            const unsigned* t = &_ground.indices[i];
            const auto at = [&](int corner) { return _ground.vertices[t[corner]].position; };
            // Not normalized, so larger faces weigh more.
            const Vector3 face = glm::cross(at(1) - at(0), at(2) - at(0));
            for (int corner = 0; corner < 3; ++corner) normals[t[corner]] += face;
        }
        for (std::size_t i = 0; i < normals.size(); ++i) {
            Vector3& normal = _ground.vertices[i].normal;
            // Vertices of the top keep the normal they got from the heights. The tiny upward part
            // keeps normalize from a zero vector.
            if (normal == Vector3(0)) normal = glm::normalize(normals[i] + Vector3(0, 1e-6f, 0));
        }
    }

    const LandForm& _form;
    // Refers into the form, whose levels must not change while the builder lives.
    const LandForm::Level& _level;
    Surface<LandVertex> _ground;
    std::map<std::pair<int, int>, bool> _plains;
    std::map<std::pair<int, int>, unsigned> _corners;
    std::map<std::array<int, 4>, unsigned> _cuts;
    // Pairs of cut vertices from AddCell, each an edge of the net along the brim.
    std::vector<std::pair<unsigned, unsigned>> _rim;
    std::map<unsigned, unsigned> _columns;
    std::size_t _slopeStart = 0;
    unsigned _strips = 0;    // between the brim of a slope and its foot
};

}    // namespace

Surface<LandVertex> BuildGround(const LandForm& form, std::size_t level) { return GroundBuilder(form, level).Build(); }
