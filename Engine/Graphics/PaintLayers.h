#pragma once
#include <memory>

#include "Engine/Graphics/Paint.h"

/// The painted canvases that show now. A canvas owns one of these for as long as it shows:
///
///     _layer.list = std::make_shared<PaintList>(…);    // change it in place, or put another there
class PaintLayer {
public:
    PaintLayer();
    PaintLayer(const PaintLayer&) = delete;
    ~PaintLayer();

    std::shared_ptr<const PaintList> list;
    bool isOnScreen = true;    // in pixels from the lower left, over the world; else a thing in the world
    Matrix4 place{1};          // from the list's own space to pixels or to the world
    int order = 0;             // higher ones cover lower ones
    int layer = 0;             // of objects: only cameras that show it draw this; -1 lies over all cameras

    /// Lowest order first; of equal ones, the older first. What makes the lists is called before.
    static std::vector<const PaintLayer*> Shown();
    using Painter = void (*)();
    static bool SetPainter(Painter painter);
};
