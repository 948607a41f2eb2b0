#pragma once
#include <memory>
#include <string>

#include "Engine/Graphics/Mesh.h"

/// Small plants of single leaves, too thin for the model baker. They follow the rules of Scatter::isGrass.
namespace GrassMeshes {

bool Has(const std::string& kind);
/// Tuft, SmallTuft, DuneGrass, Clover, Heath, Flower, Fern or Pebble.
std::shared_ptr<const Mesh> Get(const std::string& kind);

}    // namespace GrassMeshes
