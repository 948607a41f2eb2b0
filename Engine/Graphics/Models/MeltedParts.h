#pragma once
#include "Engine/Graphics/Models/ModelFile.h"

/// What the skin of a model looks like at one point.
struct SkinLooks {
    Vector3 color{0};
    float sway = 0, glow = 0, gloss = 0;
};
SkinLooks LooksAt(const ModelPart& part, Vector3 point);

/// Parts that melt into one another, as one distance.
class MeltedParts {
public:
    explicit MeltedParts(std::vector<const ModelPart*> parts);

    float edge = Math::Infinity;
    float depth = 0;    // of the deepest lumps
    float swell = 0;    // how far the skin may lie outside its parts

    const ModelPart& First() const { return *_parts.front(); }
    Bounds Box() const;
    float Distance(Vector3 point) const;
    float LumpsAt(Vector3 point) const;
    SkinLooks LooksAt(Vector3 point) const;

private:
    template <class Function>
    void Blend(Vector3 point, Function&& function) const;

    std::vector<const ModelPart*> _parts;
};
