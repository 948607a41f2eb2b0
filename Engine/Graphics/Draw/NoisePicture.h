#pragma once
#include "Engine/Graphics/Texture.h"

/// What all shaders draw their irregularities from; it repeats without a seam. Red to blue: soft waves, from broad to
/// fine. Opacity: the distance to the walls between cells.
Texture MakeNoise();
