#pragma once
#include <limits>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Graphics/Mesh.h"

/// A named place in a model that its parts hang on and clips turn. The first is the model itself.
struct ModelJoint {
    std::string name;
    int parent = -1;
    Vector3 at{0};      // from the parent
    Vector3 rest{0};    // from the model's origin: where the mesh has it
};

/// What a file under Content/Models looks like. Never changes once made, so all who show it share it.
struct ModelShape {
    static constexpr int AllParts = std::numeric_limits<int>::max();

    Mesh mesh;       // one skin for all joints: each vertex names its own
    Mesh distant;    // the same with larger triangles
    Mesh shadow;     // only the outline, with far fewer
    std::vector<ModelJoint> joints;

    /// -1 if there is none.
    int JointIndex(std::string_view name) const;
    /// How far it reaches sideways below knee height.
    float FootRadius() const;
};

/// Colours of a model file that are not as it says: {"Shirt": "Berry"}.
using ModelColors = std::map<std::string, std::string>;

/// Which shape a model file is to give.
struct ModelOrder {
    std::string path;    // "Models/Palm"
    ModelColors colors;
    int mostParts = ModelShape::AllParts;
};

namespace ModelShapes {

/// Baked when first asked for, and kept on disk for the next start. A pink ball, and an error in the log, if the file
/// is missing or damaged.
std::shared_ptr<const ModelShape> Load(const ModelOrder& order);
inline std::shared_ptr<const ModelShape> Load(const std::string& path) { return Load(ModelOrder{path}); }
/// Gets many ready at once, on all cores.
void Prepare(const std::vector<ModelOrder>& orders);

}    // namespace ModelShapes
