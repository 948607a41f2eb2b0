#pragma once
#include "Engine/Graphics/Models/ModelShape.h"
#include "Engine/Graphics/Renderer.h"

/// Shows a model file. An object with the key "joints" gets the model's joints as children, so that content and clips
/// can turn them and hang things on them:
///
///     { "joints": "Models/Kit", "Model": { "shape": "Models/Kit" }, "/hips/chest/head/Hat": { ... } }
class Model : public Renderer {
public:
    const ModelShape& Shape() const;
    const std::string& ShapePath() const { return shape; }
    void SetShape(const std::string& path);
    /// Gets all that can be seen below this object ready to be drawn, also what is still switched off: otherwise each
    /// new thing costs a moment when it appears for the first time.
    static void PrepareAll(const SceneObject& root);

    /// The box around it in the world, also in creation steps and for templates.
    Bounds WorldBounds() const override;
    /// For each joint, what leads from the mesh into the world. A shape without joints has one.
    const std::vector<Matrix4>& JointMatrices() const;

    FIELDS(Renderer, shape, colors, parts)
    OPERATIONS(SetShape)

protected:
    void OnFieldsSet() override;

private:
    void FindJoints() const;

    std::string shape;
    ModelColors colors;
    int parts = ModelShape::AllParts;    // shows the first so many of its file: half of a house, say

    mutable std::shared_ptr<const ModelShape> _shape;
    mutable std::vector<Ref<SceneObject>> _joints;
    mutable std::vector<Matrix4> _matrices;
};
