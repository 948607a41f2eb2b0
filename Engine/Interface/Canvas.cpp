/*
 * Ties canvases to the screen and to each other: it tracks the active ones, finds the root and the
 * canvas that decides sorting, and works out pixels per unit. Changes of screen, fields or match
 * are passed on through PlaceChanged on the object.
 */
#include "Engine/Interface/Canvas.h"

#include <algorithm>
#include <cmath>

#include "Engine/Core/PerWorld.h"
#include "Engine/Interface/Rect.h"
#include "Engine/System/Screen.h"

COMPONENT(Canvas, {.needs = {&Rect::Class()}})
COMPONENT(CanvasScaler, {.needs = {&Canvas::Class()}})
COMPONENT(CanvasGroup)
COMPONENT(Raycaster, {.needs = {&Canvas::Class()}})

namespace {
PerWorld<std::vector<Canvas*>> active;
}

void Canvas::OnFieldsSet() {
    Get<Rect>()->_canvas = this;
    sceneObject().PlaceChanged();
}

void Canvas::OnCreated() { Screen::Changed().Add(this, &Canvas::TakeScreen); }
void Canvas::OnActivated() { active->push_back(this); }
void Canvas::OnDeactivated() { std::erase(*active, this); }

const std::vector<Canvas*>& Canvas::Active() { return *active; }

// Walks to the very top without stopping at the first canvas, so the outermost one wins. A canvas
// with none above is its own root.
Canvas& Canvas::Root() const {
    const Canvas* root = this;
    for (const SceneObject* each = sceneObject().Parent().Get(); each; each = each->Parent().Get()) {
        if (const Ref<Canvas> canvas = each->Get<Canvas>(); canvas) root = canvas.Get();
    }
    return const_cast<Canvas&>(*root);
}

// Climbs from canvas to canvas until one overrides sorting or has none outside it.
const Canvas& Canvas::Sorter() const {
    if (overrideSorting) return *this;
    const Ref<SceneObject> parent = sceneObject().Parent();
    const Ref<Canvas> outer = parent ? parent->GetInParents<Canvas>(true) : nullptr;
    return outer ? outer->Sorter() : *this;
}

float Canvas::ScaleFactor() const {
    const Ref<CanvasScaler> scaler = Get<CanvasScaler>();
    return scaler ? scaler->ScaleFactor() : 1;
}

Vector2 Canvas::ScreenSize() const { return Screen::Size() / ScaleFactor(); }

void CanvasScaler::SetMatch(float value) {
    match = value;
    sceneObject().PlaceChanged();
}

// For a 1080 by 2400 screen and a 1080 by 1920 reference the scales are 1 and 1.25. Expand takes 1
// and Shrink 1.25, while a match of 0.5 gives their geometric mean, about 1.12.
float CanvasScaler::ScaleFactor() const {
    const Vector2 scales = Screen::Size() / referenceResolution;
    switch (mode) {
        case ScreenMatch::Expand: return std::min(scales.x, scales.y);
        case ScreenMatch::Shrink: return std::max(scales.x, scales.y);
        default: return std::pow(scales.x, 1 - match) * std::pow(scales.y, match);
    }
}

// Starts at the object itself. One active group at 0 is enough; partial fades are not multiplied
// together.
bool CanvasGroup::IsTransparent(const SceneObject& object) {
    for (const SceneObject* above = &object; above; above = above->Parent().Get()) {
        const Ref<CanvasGroup> group = above->Get<CanvasGroup>();
        if (group && group->IsActive() && group->Alpha() <= 0) return true;
    }
    return false;
}
