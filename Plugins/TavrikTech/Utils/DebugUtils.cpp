/*
 * Draws crosses and rectangles as line objects that remove themselves. The public calls lay out
 * their points flat on the ground, turn them with TurnTo and pass them to DrawLine, which makes
 * one object for each call.
 */
#include "Plugins/TavrikTech/Utils/DebugUtils.h"

#include "Engine/Graphics/Lines.h"
#include "Engine/Scene/Content.h"

namespace {

struct Look {
    Color color;
    float duration;
    bool depthTest;
};

Sequence RemoveSequence(Ref<SceneObject> line, float duration) {
    co_await Seconds(duration);
    Destroy(line);
}

void DrawLine(std::vector<Vector3> points, const Look& look) {
    SceneObject& object = SceneObject::Create("Debug line");
    auto& line = object.Add<LineRenderer>();
    line.SetLocal(false);
    // The four corners of a rectangle need an edge back to the first; the two ends of an arm do
    // not.
    line.SetClosed(points.size() > 2);
    line.SetPoints(std::move(points));
    line.SetWidth(0.05f);
    line.SetColors(look.color, look.color);
    if (!look.depthTest) line.SetSharedMaterials({Content::Load<Material>("Materials/LineBeforeAll")});
    if (look.duration > 0) {
        Run(RemoveSequence(object, look.duration), &object);
    } else {
        Destroy(object);    // once this frame has been drawn
    }
}

/// The shortest way from up to the normal.
Quaternion TurnTo(Vector3 normal) {
    const float length = glm::length(normal);
    // Made of the length plus the dot product, and the cross product of up and the normal, so the
    // normal may have any length. Straight down or zero leaves nothing to normalize, and unturned
    // lies in the right plane for down.
    const Quaternion turn(length + normal.y, normal.z, 0, -normal.x);
    return glm::dot(turn, turn) > 1e-10f ? glm::normalize(turn) : Math::Unturned;
}

}    // namespace

namespace DebugUtils {

void DrawCross(Vector3 center, float size, const Color& color, Vector3 normal, float duration, bool depthTest) {
    const Quaternion turn = TurnTo(normal);
    for (const float side : {0.5f, -0.5f}) {
        // The arms are the diagonals of a square whose side is `size`.
        const Vector3 arm = turn * (Vector3(side, 0, 0.5f) * size);
        DrawLine({center + arm, center - arm}, {color, duration, depthTest});
    }
}

void DrawRect(Vector3 center, Vector3 size, const Color& color, Vector3 normal, float duration, bool depthTest) {
    const Quaternion turn = TurnTo(normal);
    const Vector3 right = turn * Vector3(size.x / 2, 0, 0), forward = turn * Vector3(0, 0, size.z / 2);
    // In order around the edge, or the lines would cross.
    DrawLine({center + right + forward, center + right - forward, center - right - forward, center - right + forward},
             {color, duration, depthTest});
}

}    // namespace DebugUtils
