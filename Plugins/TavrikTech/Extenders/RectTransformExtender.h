/*
 * Stretches a rectangle over its parent by anchoring it to the corners and clearing both offsets.
 */
#pragma once
#include "Engine/Interface/Rect.h"

namespace RectTransformExtender {

/// Covers the parent exactly.
inline void FitToParent(Rect& rect) {
    rect.SetAnchors({0, 0}, {1, 1});
    rect.SetOffsetMin({0, 0});
    rect.SetOffsetMax({0, 0});
    rect.sceneObject().SetLocalScale({1, 1, 0});
}

}    // namespace RectTransformExtender
