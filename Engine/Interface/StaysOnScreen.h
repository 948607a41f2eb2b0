#pragma once
#include "Engine/Interface/Rect.h"

/// Keeps something on a board in the world between the left and the right edge of the screen: it slides sideways from
/// the place that it has otherwise.
class StaysOnScreen : public Component {
protected:
    void LateTick() override;

private:
    float margin = 24;    // to the edge, in its own units
    float corner = 0;     // its own middle stays this far inside its edges, so that a tail still fits

    float _ownPlace = 0, _shownPlace = Math::Infinity;

    FIELDS(Component, margin, corner)
};
