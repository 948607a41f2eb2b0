#pragma once
#include <string>
#include <vector>

#include "Engine/Graphics/Models/ModelShape.h"
#include "Engine/Graphics/Models/Solid.h"

/// One body of a model with its looks.
struct ModelPart {
    Solid solid;
    int joint = 0;
    float edge = 0.15f;    // triangle size

    Vector3 color{1}, topColor{1}, stripeColor{1};
    int stripes = 0;
    float sway = 0, glow = 0, gloss = 0;

    // Parts that melt run together into one skin for each joint and group.
    float melt = 0;    // how far from each other they begin to
    int group = 0;
    Vector2 lumps{0};       // depth and size, as of foliage
    float blend = 0.02f;    // softness where their colours meet
};

/// What a model's text asks for, with everything it begins as and uses put in place.
///
///     // A post with a knob. Front is +z.
///     { "edge": 0.1, "parts": [
///         { "cone": [0.12, 0.1, 1.4], "color": "Bark", "top": ["Bark", 0.4, "Sand"] },
///         { "ball": [0.2, 0.15, 0.2], "at": [0, 1.45, 0], "color": "Sun" }
///     ] }
struct ModelPlan {
    std::vector<ModelJoint> joints;
    std::vector<ModelPart> parts;

    float reach = 0.5f;    // how far hollows are felt by the baked shade
    float shade = 1;       // how dark it gets
    float wear = 0.35f;    // how light edges are
    float worn = 0.13f;    // and how broad
    bool standsOnGround = true;

    /// The texts of all files that had a part in it: what a stored shape is compared with.
    std::string source;

    /// Throws a ContentError that names file, part, and what was expected.
    static ModelPlan Read(const ModelOrder& order);
    /// Logs that error instead, and goes on with a pink ball.
    static ModelPlan ReadOrStandIn(const ModelOrder& order);
};
