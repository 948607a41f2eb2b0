#pragma once
#include <glm/vec3.hpp>

#include "Engine/Core/Fields.h"

/// Slots in rows, beside and above each other, in the space of whoever owns them. Rows along z fill first, then a whole
/// layer, then the one above.
struct PositionStack : Record {
    int Capacity() const { return int(_count.x * _count.y * _count.z); }
    /// Slots side by side. As many further on is the one above.
    std::size_t LayerCapacity() const { return std::size_t(_count.x * _count.z); }
    /// Of all slots together.
    Vector3 Size() const { return (_slotSize + _spacing) * _count - _spacing; }
    /// Where a thing stands in its slot. Those beyond the capacity lie on top.
    Vector3 GetLocalPosition(int index) const;

    FIELDS(Record, _slotSize, _slotPivot, _spacing, _count, _pivot)

private:
    Vector3 _slotSize{0.75f, 0.25f, 0.4f};
    Vector3 _slotPivot{0.5f, 0, 0.5f};    // the place in a slot, as a part of its size
    Vector3 _spacing{0.1f, 0, 0.1f};
    Vector3 _count{1};    // whole numbers
    Vector3 _pivot{0};    // the owner's origin, as a part of the whole size
};
