#pragma once
#include "Engine/Interface/Rect.h"

/// Keeps something on a board in the world between the left and the right edge of the screen: it slides sideways from
/// the place that it has otherwise. A CanvasGroup beside it fades it out when its tail has gone. With a tail it is
/// kept whole, below the upper edge and above the lower one too.
class StaysOnScreen : public Component {
protected:
    void LateTick() override;

private:
    Vector2 margin{24};             // to the edges at the sides, and to the upper and lower one, in its own units
    float right = 0;                // so much more to the right edge
    float corner = 0;               // its own middle stays this far inside its edges, so that a tail still fits
    std::vector<Ref<Rect>> tail;    // comes along as soon as it would come off

    Vector2 _ownPlace{0}, _shownPlace{Math::Infinity}, _tailShift{0};

    FIELDS(Component, margin, right, corner, tail)
};
