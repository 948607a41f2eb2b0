/*
 * Listens to the scroll view while active, and puts the content back on a held edge when it moves
 * past it. Without an enabled scroll view the component switches itself off.
 */
#include "Plugins/TavrikTech/UI/UIClampScrolling.h"

#include "Engine/Interface/ScrollView.h"

COMPONENT(UIClampScrolling, {.needs = {&ScrollView::Class()}})

void UIClampScrolling::OnActivated() {
    _scrollRect = Get<ScrollView>();
    if (_scrollRect && _scrollRect->IsEnabled()) {
        _scrollRect->changed.Add(this, &UIClampScrolling::OnScroll);
    } else {
        SetEnabled(false);
    }
}

void UIClampScrolling::OnDeactivated() {
    if (_scrollRect) _scrollRect->changed.Remove(this, &UIClampScrolling::OnScroll);
}

void UIClampScrolling::OnScroll(Vector2) {
    if (_scrollRect->ScrollsVertically()) Hold(1, Side::Bottom, Side::Top);
    if (_scrollRect->ScrollsHorizontally()) Hold(0, Side::Left, Side::Right);
}

void UIClampScrolling::Hold(int axis, Side low, Side high) {
    // Sides are bits: Top and Left together are 2 + 8 = 10, and 10 & 8 is not 0, so Left is held.
    const auto isHeld = [this](Side side) { return (int(_clamp) & int(side)) != 0; };
    // Content that moves to the right shows more of its left.
    const float speed = _scrollRect->Velocity()[axis], position = _scrollRect->NormalizedPosition()[axis];
    // Positions run from 0 at the low edge to 1 at the high one. At -0.05 with a positive speed it
    // is set to 0; with a negative speed the content is already on its way back and is left alone.
    if (speed > 0 && position <= 0 && isHeld(low)) _scrollRect->SetNormalizedPosition(axis, 0);
    if (speed < 0 && position >= 1 && isHeld(high)) _scrollRect->SetNormalizedPosition(axis, 1);
}
