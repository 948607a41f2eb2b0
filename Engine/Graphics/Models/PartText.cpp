/*
 * Builds the unplaced body of one part from its text. ReadSolid finds the shape field that is set
 * and calls its maker, which checks the numbers and fills a Solid. Capsule, cone and lathe become
 * an outline turned around the y axis, with x as the distance from it, while extrude gives a flat
 * outline some depth. The makers also set foot and top, from which Solid measures taper and bend.
 */
#include "Engine/Graphics/Models/PartText.h"

#include <algorithm>
#include <cmath>
#include <glm/glm.hpp>
#include <optional>

namespace {

template <class T>
T As(const Data& data) {
    T value{};
    FieldOf<T>::Read(value, data, References::None());
    return value;
}

// Zero is refused as well as negative sizes, since the distance to a ball divides by them.
Vector3 Sizes(const Data& data) {
    const auto sizes = As<Vector3>(data);
    if (std::min({sizes.x, sizes.y, sizes.z}) <= 0) throw DataError::Expected("sizes above 0", data);
    return sizes;
}

// The numbers are radii, not full sizes as for a box: [0.2, 0.15, 0.2] is 0.3 high, from -0.15 to
// 0.15.
Solid Ball(const PartText&, const Data& data) {
    Solid solid{.kind = Solid::Kind::Ball, .half = Sizes(data)};
    solid.foot = -solid.half.y;
    solid.top = solid.half.y;
    return solid;
}

Solid Box(const PartText& text, const Data& data) {
    Solid solid{.kind = Solid::Kind::Box, .half = Sizes(data) * 0.5f};
    const float thinnest = std::min({solid.half.x, solid.half.y, solid.half.z});
    // Below 0 means not given. Sizes [1, 0.2, 0.5] have a thinnest half of 0.1 and so get 0.04.
    // The cap keeps half - round from going below 0.
    solid.round = std::min(text.round < 0 ? thinnest * 0.4f : text.round, thinnest);
    solid.foot = -solid.half.y;
    solid.top = solid.half.y;
    return solid;
}

void FindHeight(Solid& solid) {
    const auto [low, high] =
        std::minmax_element(solid.outline.begin(), solid.outline.end(), [](Vector2 a, Vector2 b) { return a.y < b.y; });
    solid.foot = low->y;
    solid.top = high->y;
    // Bending divides by this height.
    if (solid.top - solid.foot < 1e-4f) throw DataError("expected an outline with some height");
}

Solid Turned(std::vector<Vector2> outline) {
    Solid solid{.kind = Solid::Kind::Lathe, .outline = std::move(outline)};
    FindHeight(solid);
    return solid;
}

/// Two balls and what lies between them.
Solid Capsule(const PartText& text, const Data& data) {
    const auto [low, high, between] = As<std::array<float, 3>>(data);
    if (low <= 0 || high <= 0 || between <= 0) throw DataError::Expected("sizes above 0", data);
    // The angle at which one straight line touches both balls, so that the arcs run into it
    // without a kink. Radii 0.2 and 0.1 at 0.5 apart give asin(0.2), about 11.5 degrees. The clamp
    // keeps asin defined when one ball lies wholly within the other.
    const float meeting = std::asin(glm::clamp((low - high) / between, -1.0f, 1.0f));
    std::vector<Vector2> outline;
    const auto arc = [&](float radius, float height, float from, float to) {
        const int steps = std::clamp(int(std::ceil(radius * 1.2f / text.edge)), 2, 6);
        for (int i = 0; i <= steps; ++i) {
            const float angle = glm::mix(from, to, float(i) / float(steps));
            outline.emplace_back(radius * std::cos(angle), height + radius * std::sin(angle));
        }
    };
    arc(low, 0, -Math::Pi / 2, meeting);
    arc(high, between, meeting, Math::Pi / 2);
    // The cosine of a rounded quarter turn is not quite 0, so both ends are put exactly on the
    // axis.
    outline.front().x = outline.back().x = 0;
    return Turned(std::move(outline));
}

Solid Cone(const PartText& text, const Data& data) {
    const auto [low, high, height] = As<std::array<float, 3>>(data);
    if (low < 0 || high < 0 || height <= 0) throw DataError::Expected("sizes above 0", data);
    std::vector<Vector2> outline{{0, 0}, {low, 0}, {high, height}, {0, height}};
    // A pointed end gets one corner instead of two that nearly coincide, as there would be no side
    // between them to round.
    if (high < 1e-3f) outline = {{0, 0}, {low, 0}, {0, height}};
    if (low < 1e-3f) outline = {{0, 0}, {high, height}, {0, height}};
    // Radii 0.12 and 0.1 with height 1.4 give min(0.048, 0.28), so 0.048.
    const float round = text.round < 0 ? std::min(std::max(low, high) * 0.4f, height * 0.2f) : text.round;
    return Turned(RoundCorners(outline, std::min(round, height * 0.5f), false, text.edge));
}

std::vector<Vector2> Points(const Data& data) {
    auto points = As<std::vector<Vector2>>(data);
    if (points.size() < 2) throw DataError::Expected("at least two points", data);
    return points;
}

Solid Lathe(const PartText& text, const Data& data) {
    std::vector<Vector2> outline = Points(data);
    if (text.open) {
        // Repeating the first point closes the ring, though the outline is still handled as an
        // open one. The corner where it starts and ends therefore stays sharp.
        outline.push_back(outline.front());
    } else {
        // Ends off the axis get flat lids: (0.2, 0), (0.3, 1) becomes (0, 0), (0.2, 0), (0.3, 1),
        // (0, 1).
        if (outline.front().x > 1e-4f) outline.insert(outline.begin(), {0, outline.front().y});
        if (outline.back().x > 1e-4f) outline.emplace_back(0, outline.back().y);
    }
    return Turned(RoundCorners(outline, text.round < 0 ? 0.05f : text.round, false, text.edge));
}

Solid Extrude(const PartText& text, const Data& data) {
    const std::vector<Vector2> corners = Points(data);
    if (corners.size() < 3) throw DataError::Expected("at least three points", data);
    Solid solid{.kind = Solid::Kind::Extrude, .depth = text.depth};
    // Kept just under half the depth, so that a strip of side remains between the two rounded
    // edges. Depth 0.2 gives 0.05 by default, and then 0.075 for the corners of the outline.
    solid.round = std::min(text.round < 0 ? text.depth * 0.25f : text.round, text.depth * 0.499f);
    solid.outline = RoundCorners(corners, text.corner < 0 ? solid.round * 1.5f : text.corner, true, text.edge);
    FindHeight(solid);
    return solid;
}

}    // namespace

Solid ReadSolid(const PartText& text) {
    static constexpr struct {
        const char* name;
        Data PartText::*data;
        Solid (*make)(const PartText&, const Data&);
    } Kinds[] = {{"ball", &PartText::ball, Ball},          {"box", &PartText::box, Box},
                 {"capsule", &PartText::capsule, Capsule}, {"cone", &PartText::cone, Cone},
                 {"lathe", &PartText::lathe, Lathe},       {"extrude", &PartText::extrude, Extrude}};
    std::optional<Solid> solid;
    // Goes on after a match, so that a second shape is reported rather than passed over. A part
    // that has only "use" throws as well and must be dealt with before it comes here.
    for (const auto& kind : Kinds) {
        const Data& data = text.*kind.data;
        if (data.IsNull()) continue;
        if (solid) throw DataError(std::string("one shape a part, and \"") + kind.name + "\" is the second");
        Within(kind.name, [&] { solid = kind.make(text, data); });
    }
    if (!solid) throw DataError("expected a shape: ball, box, capsule, cone, lathe, extrude or use");
    return *solid;
}
