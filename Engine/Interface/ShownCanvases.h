#pragma once
#include <vector>

#include "Engine/Core/Math.h"
#include "Engine/Core/Object.h"

class Canvas;
class Graphic;

/// What the interface shows at this moment, as painting and touches find it.
struct ShownGraphic {
    Graphic* graphic;
    Matrix4 place;    // to the units of the root canvas, pressed controls sunk
    float alpha;
    Area clip;    // in the units of the root canvas
    bool takesTouches;
};

/// A root canvas, or a nested one that sorts by its own.
struct ShownCanvas {
    const Canvas* canvas;
    const Canvas* root;
    std::vector<ShownGraphic> graphics;    // from the back to the front
};

/// From the back to the front.
std::vector<ShownCanvas> FindShownCanvases();
