#pragma once
#include "Engine/Scene/Component.h"

class ScrollView;

/// Stops the scroll view beside it at some of its edges. At the others it may be pulled further and springs back.
class UIClampScrolling : public Component {
public:
    enum class Side { None = 0, Top = 2, Bottom = 4, Left = 8, Right = 16, All = Top | Bottom | Left | Right };
    Side Clamp() const { return _clamp; }
    void SetClamp(Side clamp) { _clamp = clamp; }

    FIELDS(Component, _clamp)

protected:
    void OnActivated() override;
    void OnDeactivated() override;

private:
    void OnScroll(Vector2);
    void Hold(int axis, Side low, Side high);

    Side _clamp = Side::None;    // several: the sum of their numbers
    Ref<ScrollView> _scrollRect;
};
ENUM(UIClampScrolling::Side, None, Top, Bottom, Left, Right, All)
