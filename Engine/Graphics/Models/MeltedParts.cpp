/*
 * Joins a list of parts into one solid. Distance merges them with a soft minimum and then moves
 * the surface by LumpsAt, while LumpsAt and LooksAt share Blend, which weighs parts by nearness.
 * The constructor derives depth and swell, which Distance relies on. Parts are held as plain
 * pointers, so their owner has to outlive this object.
 */
#include "Engine/Graphics/Models/MeltedParts.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/glm.hpp>

#include "Engine/Graphics/Noise.h"

// Sway depends on the height in the model, not in the part: none up to y 0.2, half at 1.2, full
// from 2.2 on.
SkinLooks LooksAt(const ModelPart& part, Vector3 point) {
    Vector3 color = part.color;
    if (part.topColor != part.color) {
        const float t = part.solid.HeightOf(point);
        color = glm::mix(part.color, part.topColor, t * t * (3 - 2 * t));
    }
    // Trunks stand still, crowns move.
    const float sway = part.sway * glm::clamp((point.y - 0.2f) / 2, 0.0f, 1.0f);
    return {color, sway, part.glow, part.gloss};
}

MeltedParts::MeltedParts(std::vector<const ModelPart*> parts) : _parts(std::move(parts)) {
    for (const ModelPart* part : _parts) {
        edge = std::min(edge, part->edge);
        depth = std::max(depth, part->lumps.x);
        swell = std::max(swell, part->lumps.x + part->melt * 0.3f);
    }
}

Bounds MeltedParts::Box() const {
    Bounds box;
    for (const ModelPart* part : _parts) {
        for (const Vector3& point : part->solid.Surface(part->edge).points) box.Include(point);
    }
    return box;
}

float MeltedParts::Distance(Vector3 point) const {
    float distance = Math::Infinity;
    for (const ModelPart* part : _parts) {
        const float softness = part->melt * 2;
        // Spares the full distance where even the least possible one is beyond the reach of the
        // softness.
        if (part->solid.LeastDistance(point) > distance + softness) continue;
        distance = distance == Math::Infinity ? part->solid.Distance(point)
                                              : Math::SoftMin(distance, part->solid.Distance(point), softness);
    }
    // Lumps need a walk over the parts, so they are worked out only near the surface. A positive
    // height pushes the skin outwards.
    return depth > 0 && distance < swell * 2 ? distance - LumpsAt(point) : distance;
}

/// Calls with each part that matters here; the weights add up to 1.
template <class Function>
void MeltedParts::Blend(Vector3 point, Function&& function) const {
    constexpr std::size_t Most = 64;
    constexpr float Faint = 10;    // times the softness of a part: from there on nobody sees it
    std::array<float, Most> weights;
    const std::size_t count = std::min(_parts.size(), Most);
    float nearest = Math::Infinity, sum = 0;
    for (std::size_t i = 0; i < count; ++i) {
        const ModelPart& part = *_parts[i];
        const bool isFar = part.solid.LeastDistance(point) > nearest + Faint * (0.015f + part.blend);
        weights[i] = isFar ? Math::Infinity : part.solid.Distance(point);
        nearest = std::min(nearest, weights[i]);
    }
    for (std::size_t i = 0; i < count; ++i) {
        // The nearest part gets 1, so the sum is not zero. With blend 0.085, a part 0.1 farther
        // away gets exp(-1), about 0.37; of the two, the shares are 0.73 and 0.27.
        weights[i] = std::exp((nearest - weights[i]) / (0.015f + _parts[i]->blend));
        sum += weights[i];
    }
    for (std::size_t i = 0; i < count; ++i) {
        if (weights[i] > 1e-3f * sum) function(*_parts[i], weights[i] / sum);
    }
}

float MeltedParts::LumpsAt(Vector3 point) const {
    float height = 0;
    Blend(point, [&](const ModelPart& part, float weight) {
        // Its weight still counts, so lumps fade out towards a part without them.
        if (part.lumps.x <= 0) return;
        const Vector3 place = point / part.lumps.y + float(part.group) * 3.1f;
        height += weight * part.lumps.x * (Noise::Lumps(place) - 0.5f);
    });
    return height;
}

SkinLooks MeltedParts::LooksAt(Vector3 point) const {
    SkinLooks looks;
    Blend(point, [&](const ModelPart& part, float weight) {
        const SkinLooks own = ::LooksAt(part, point);
        looks.color += weight * own.color;
        looks.sway += weight * own.sway;
        looks.glow += weight * own.glow;
        looks.gloss += weight * own.gloss;
    });
    return looks;
}
