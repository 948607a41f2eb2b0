/*
 * Holds one Environment per world, which Environment::Now() hands out by reference to whoever
 * writes or reads it. Daylight copies its sun and sea into it once, on creation; WorldBend sets
 * bend and pivot on activation and clears the bend when deactivated. Both Bent functions lower
 * heights by bend times the squared level distance from the pivot, or from the origin if there is
 * none.
 */
#include "Engine/Graphics/Environment.h"

#include <algorithm>

#include "Engine/Core/PerWorld.h"

COMPONENT(Daylight)
COMPONENT(WorldBend)

namespace {
PerWorld<Environment> environment;

Color Hex(std::string_view text) { return *Color::FromText(text); }
}    // namespace

// A warm late afternoon after rain.
Environment::Environment()
    : ambientSky(Hex("#BFE3E0")),
      ambientEquator(Hex("#F7E3B5")),
      ambientGround(Hex("#6E8F5A")),
      fogColor(Hex("#CFEBE2")),
      sunColor(Hex("#FFE8C4")),
      sunDirection(glm::normalize(Vector3(-0.85f, 1, -0.42f))),
      shallowSea(Hex("#45BFC9")),
      deepSea(Hex("#1F6E93")) {}

Environment& Environment::Now() { return *environment; }

Vector3 Environment::Bent(Vector3 point) const {
    if (bend == 0) return point;
    const Vector3 away = Math::Flat(point - (bendPivot ? bendPivot->Position() : Vector3(0)));
    return point - Vector3(0, bend * glm::dot(away, away), 0);
}

Bounds Environment::Bent(const Bounds& box) const {
    Bounds bent = box;
    if (bend == 0 || box.IsEmpty()) return bent;
    const Vector3 pivot = bendPivot ? bendPivot->Position() : Vector3(0);
    const Vector3 nearest = Math::Flat(box.ClosestPoint(pivot) - pivot);
    // On each axis the farther side counts, so this is the farthest corner. With bend 0.01 and a
    // box from 10 to 20 along x alone, the top sinks by 1 and the bottom by 4, which encloses
    // every bent point as long as bend is not negative.
    const Vector3 farthest = Math::Flat(glm::max(glm::abs(box.min - pivot), glm::abs(box.max - pivot)));
    bent.max.y -= bend * glm::dot(nearest, nearest);
    bent.min.y -= bend * glm::dot(farthest, farthest);
    return bent;
}

Daylight::Daylight() {
    const Environment usual;
    sun = usual.sunColor;
    direction = usual.sunDirection;
    shallowSea = usual.shallowSea;
    deepSea = usual.deepSea;
}

void Daylight::OnCreated() {
    Environment& now = Environment::Now();
    now.sunColor = sun;
    // Environment promises a direction of length 1, so any length but zero may be set here.
    now.sunDirection = glm::normalize(direction);
    now.shallowSea = shallowSea;
    now.deepSea = deepSea;
}

void WorldBend::SetPivot(Ref<SceneObject> newPivot) {
    pivot = std::move(newPivot);
    // An inactive component only remembers the pivot; writing it now would switch the bend on.
    if (IsActive()) OnActivated();
}

void WorldBend::OnActivated() {
    Environment::Now().bend = strength;
    Environment::Now().bendPivot = pivot ? pivot : Ref<SceneObject>(sceneObject());
}

void WorldBend::OnDeactivated() { Environment::Now().bend = 0; }
