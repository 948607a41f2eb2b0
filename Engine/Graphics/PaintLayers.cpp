#include "Engine/Graphics/PaintLayers.h"

#include <algorithm>

#include "Engine/Core/PerWorld.h"

namespace {
PerWorld<std::vector<const PaintLayer*>> layers;
}

PaintLayer::PaintLayer() { layers->push_back(this); }
PaintLayer::~PaintLayer() { std::erase(*layers, this); }

std::vector<const PaintLayer*> PaintLayer::Shown() {
    std::vector<const PaintLayer*> shown = *layers;
    std::erase_if(shown, [](const PaintLayer* layer) { return !layer->list || layer->list->indices.empty(); });
    std::stable_sort(shown.begin(), shown.end(),
                     [](const PaintLayer* a, const PaintLayer* b) { return a->order < b->order; });
    return shown;
}
