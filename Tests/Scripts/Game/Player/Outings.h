#pragma once
#include <array>
#include <ostream>

#include "Engine/Core/Math.h"

/// To a chest that only those find who swim or glide.
struct Outing {
    const char *name, *level, *card;    // the card teaches it
    Vector3 edge;                       // where one leaves the land
    Vector2 chest, home;                // straight on from the edge, and from there
};
inline void PrintTo(const Outing& outing, std::ostream* out) { *out << outing.name; }

constexpr std::array Outings{
    Outing{"Fernshore", "LEVEL.01", "CARD.Swimming", {-24, 0, 2}, {-25, 15}, {-24, 0}},
    Outing{"Palmreach", "LEVEL.02", "CARD.Swimming", {22, 0, 10}, {30, 20}, {20, 8}},
    Outing{"Redstep", "LEVEL.03", "CARD.Gliding", {12.5f, 3, 30.5f}, {35, 35}, {30, 19}},
    Outing{"Tallwind", "LEVEL.04", "CARD.Gliding", {16, 10, 38}, {35, 40}, {28, 18}},
};
