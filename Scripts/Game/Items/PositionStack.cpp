/*
 * Turns an index into a place within a block of slots.
 */
#include "Scripts/Game/Items/PositionStack.h"

#include <cstdlib>

namespace {

/// Without slots, all lie in one row.
std::div_t Divide(int index, int slots) { return slots ? std::div(index, slots) : std::div_t{0, index}; }

}    // namespace

Vector3 PositionStack::GetLocalPosition(int index) const {
    const int rows = int(_count.z);
    // With a count of (2, 3, 4), index 13 gives layer 1 and place 5, and so cell (1, 1, 1).
    const auto [layer, place] = Divide(index, int(_count.x) * rows);
    const Vector3 cell(Divide(place, rows).quot, layer, Divide(index, rows).rem);
    return cell * (_slotSize + _spacing) - _pivot * Size() + _slotPivot * _slotSize;
}
