#pragma once
#include "Engine/Graphics/Models/ModelFile.h"

/// Makes the triangles of a model, with shade and wear baked into them. Runs on any thread.
ModelShape BakeModel(ModelPlan plan);
