#pragma once
#include <string_view>

#include "Engine/Graphics/PaintLayers.h"

/// How long frames take, in the corner of the screen, over everything else.
class FrameTimes {
public:
    FrameTimes();
    /// Several lines, or nothing.
    void Show(std::string_view text);

private:
    PaintLayer _layer;
};
