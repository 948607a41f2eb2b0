#pragma once
#include "Engine/Core/Math.h"

/// What the extenders of all kinds of vectors share: copies with one part replaced, and steps to the ground and back.
namespace VectorExtender {

template <class Vector>
constexpr Vector X(Vector v, typename Vector::value_type x) {
    v.x = x;
    return v;
}
template <class Vector>
constexpr Vector Y(Vector v, typename Vector::value_type y) {
    v.y = y;
    return v;
}
template <class Vector>
constexpr Vector Z(Vector v, typename Vector::value_type z) {
    v.z = z;
    return v;
}

template <class Number>
constexpr glm::vec<2, Number> ToVector2XZ(glm::vec<3, Number> v) {
    return {v.x, v.z};
}
template <class Number>
constexpr glm::vec<3, Number> ToVector3XZ(glm::vec<2, Number> v, std::type_identity_t<Number> y = 0) {
    return {v.x, y, v.y};
}

template <class Number>
constexpr void Deconstruct(glm::vec<3, Number> v, Number& x, Number& y, Number& z) {
    x = v.x, y = v.y, z = v.z;
}

}    // namespace VectorExtender
