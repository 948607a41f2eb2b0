#include "Scripts/Game/Items/PositionStack.h"

Vector3 PositionStack::GetLocalPosition(int index) const {
    const int rows = int(_count.z), layer = int(_count.x) * rows;
    const Vector3 cell(index % layer / rows, index / layer, index % rows);
    return cell * (_slotSize + _spacing) - _pivot * Size() + _slotPivot * _slotSize;
}
