/*
 * Keeps the living paint layers of each world in a list that they join and leave by address.
 * Readers get a filtered, sorted copy.
 */
#include "Engine/Graphics/PaintLayers.h"

#include <algorithm>

#include "Engine/Core/PerWorld.h"

namespace {
PerWorld<std::vector<const PaintLayer*>> layers;
PaintLayer::Painter paintAll = nullptr;
}

PaintLayer::PaintLayer() { layers->push_back(this); }
PaintLayer::~PaintLayer() { std::erase(*layers, this); }

bool PaintLayer::SetPainter(Painter painter) {
    paintAll = painter;
    return true;
}

std::vector<const PaintLayer*> PaintLayer::Shown() {
    const auto& present = *layers;
    if (paintAll) paintAll();
    // Copied only after the painter ran, so layers it added or removed are already accounted for.
    // The stable sort below keeps equals in order of creation.
    std::vector<const PaintLayer*> shown = present;
    std::erase_if(shown, [](const PaintLayer* layer) { return !layer->list || layer->list->indices.empty(); });
    std::stable_sort(shown.begin(), shown.end(),
                     [](const PaintLayer* a, const PaintLayer* b) { return a->order < b->order; });
    return shown;
}
