#pragma once
#include "Engine/Interface/Rect.h"

/// Keeps something on a board in the world between the left and the right edge of the screen, and beside each
/// ScreenEdge: it slides sideways from the place that it has otherwise, and shrinks where there is too little room.
/// All parts of the board fade out when its tail has gone, behind a ScreenEdge in the middle, or as it leaves across
/// the upper or lower edge. With a tail it is kept whole, below the upper edge and above the lower one too.
class StaysOnScreen : public Component {
public:
    /// Whether one with a tail fades, too, while that would point at nothing on the screen.
    void SetLeaves(bool leaves) { _leaves = leaves; }

    FIELDS(Component, margin, corner, tail)

protected:
    void LateTick() override;

private:
    /// Counters come and go, so the board makes room for them gently.
    void FollowEdges(Vector2 taken, bool isAtOnce);
    void Fade(bool isIn, bool isAtOnce);

    Vector2 margin{24};             // to the edges at the sides, and to the upper and lower one, in its own units
    float corner = 0;               // its own middle stays this far inside its edges, so that a tail still fits
    std::vector<Ref<Rect>> tail;    // comes along as soon as it would come off

    bool _isShown = false, _leaves = false;
    float _alpha = 0;
    Vector2 _taken{0};    // from the screen at both sides, in its own units
    Vector2 _ownPlace{0}, _shownPlace{Math::Infinity}, _tailShift{0};
};
