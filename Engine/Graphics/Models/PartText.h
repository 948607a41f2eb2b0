#pragma once
#include "Engine/Core/Fields.h"
#include "Engine/Graphics/Models/Solid.h"

/// One part of a model as its file has it.
struct PartText : Record {
    // One of these says what it is.
    Data ball, box, capsule, cone, lathe, extrude;
    std::string use;    // another model

    Vector3 at{0}, turn{0}, scale{1};
    float size = 1, taper = 1, bend = 0, round = -1, corner = -1, depth = 0.2f, edge = 0;
    bool open = false;    // a lathed ring: its outline is closed, and not on the axis
    bool half = false;    // cut off at its axis, towards +x
    bool mirror = false;
    int ring = 1;
    float from = 0, vary = 0;
    std::string on;

    Data color = "Cream", top, stripes;
    float sway = 0, glow = 0, gloss = 0, melt = 0, blend = 0.02f;
    int group = 0;
    Vector2 lumps{0};
    FIELDS(Record, ball, box, capsule, cone, lathe, extrude, use, at, turn, scale, size, taper, bend, round, corner,
           depth, edge, open, half, mirror, ring, from, vary, on, color, top, stripes, sway, glow, gloss, melt, blend,
           group, lumps)
};

/// The body that it asks for, not yet placed. Throws a DataError.
Solid ReadSolid(const PartText& text);
