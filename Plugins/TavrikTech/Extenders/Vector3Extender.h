/*
 * Gives three-part vectors the shared helpers and rounds each part by itself: with a precision of
 * 0.5, (1.2, 2.6, 0) becomes (1, 2.5, 0).
 */
#pragma once
#include "Plugins/TavrikTech/Extenders/SingleExtender.h"
#include "Plugins/TavrikTech/Extenders/VectorExtender.h"

namespace Vector3Extender {

using VectorExtender::Deconstruct;
using VectorExtender::ToVector2XZ;
using VectorExtender::X;
using VectorExtender::Y;
using VectorExtender::Z;

inline Vector3 Round(Vector3 v, float precision = 1) {
    return {SingleExtender::Round(v.x, precision), SingleExtender::Round(v.y, precision),
            SingleExtender::Round(v.z, precision)};
}

}    // namespace Vector3Extender
