#pragma once
#include "Engine/Graphics/ModelFile.h"

/// Change it when the same plan gives another shape than before: stored shapes are then made anew.
constexpr int ModelBakerVersion = 3;

/// Makes the triangles of a model, with shade and wear baked into them. Runs on any thread.
ModelShape BakeModel(ModelPlan plan);
