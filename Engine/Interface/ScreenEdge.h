#pragma once
#include "Engine/Interface/Rect.h"

/// Something on the screen beside which boards in the world stay, as if the screen ended there. One across the screen
/// is its upper edge, and one in the middle hides those behind it.
class ScreenEdge : public Component {
public:
    /// How many pixels the ones at the left and at the right take from the screen between two heights.
    static Vector2 TakenBetween(float bottom, float top);
    /// Where the room for boards ends, in pixels from below.
    static float Top();
    /// How many pixels a part of the screen reaches behind one in the middle.
    static float DepthBehind(const Area& part);

    FIELDS(Component)

protected:
    void OnActivated() override;
    void OnDeactivated() override;

private:
    enum class Kind { Aside, InMiddle, Across };
    /// On the screen, while they can be seen.
    static std::vector<Area> Places(Kind kind);
};
