#pragma once
#include "Engine/Scene/Component.h"

class Rect;

/// Covers the whole screen, wherever it stands: for backgrounds and what dims them. It looks once.
class ExpandFullscreen : public Component {
public:
    /// Its anchors stay. It has to stand upright at its own size.
    static void Expand(Rect& rect);

    FIELDS(Component)

protected:
    void OnCreated() override;

private:
};
