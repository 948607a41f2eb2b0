#pragma once
#include "Engine/Interface/Rect.h"

/// Something on the screen beside which boards in the world stay, as if the screen ended there.
class ScreenEdge : public Component {
public:
    /// How many pixels the ones at the left and at the right take from the screen between two heights.
    static Vector2 TakenBetween(float bottom, float top);

    FIELDS(Component)

protected:
    void OnActivated() override;
    void OnDeactivated() override;
};
