#pragma once
#include "Engine/Core/Math.h"

/// Lines that show a place while something is being built. They stay for `duration` seconds, 0 being one frame, lie in
/// the plane of `normal`, and are seen through everything unless `depthTest` is set.
namespace DebugUtils {

void DrawCross(Vector3 center, float size, const Color& color, Vector3 normal = Math::Up, float duration = 0,
               bool depthTest = false);
/// The height of `size` makes no difference.
void DrawRect(Vector3 center, Vector3 size, const Color& color, Vector3 normal = Math::Up, float duration = 0,
              bool depthTest = false);

}    // namespace DebugUtils
