#pragma once
#include "Engine/Scene/Asset.h"

/// How boxes of one kind look: faces with a rim that stand on a lip if they can be pressed, flat or hollow ones if they
/// only tell. Lengths are in units of the canvas.
class Skin : public Asset {
public:
    ::Color top, bottom;    // of the face, blended; an image's colour multiplies them
    float radius = 0;       // of the outer corners; too large ones make half circles
    float rim = 0;          // inside the face
    ::Color rimColor;
    float lip = 0;    // how far it stands out below
    ::Color lipColor;
    float edge = 0;    // a dark line around the lip
    ::Color edgeColor;
    float hollow = 0;            // how deep it is sunk, in lipColor
    float drop = 0, blur = 0;    // of the shadow
    ::Color shadow{0, 0, 0, 0};
    Ref<Skin> unavailable;    // what it looks like while it cannot be used; itself if not set

    FIELDS(Asset, top, bottom, radius, rim, rimColor, lip, lipColor, edge, edgeColor, hollow, drop, blur, shadow,
           unavailable)
};
