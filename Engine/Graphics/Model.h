#pragma once
#include "Engine/Graphics/ModelShape.h"
#include "Engine/Scene/Component.h"

/// Shows a model file. An object with the key "joints" gets the model's joints as children, so that content and clips
/// can turn them and hang things on them:
///
///     { "joints": "Models/Kit", "Model": { "shape": "Models/Kit" }, "/hips/chest/head/Hat": { ... } }
class Model : public Component {
public:
    const ModelShape& Shape() const;
    const std::string& ShapePath() const { return shape; }
    void SetShape(const std::string& path);

    bool CastsShadow() const { return castsShadow; }
    void SetCastsShadow(bool casts) { castsShadow = casts; }

    // For fading one thing on its own. The overlay's opacity tells how much of it covers the model's colours.
    float Alpha() const { return alpha; }
    void SetAlpha(float value) { alpha = value; }
    const Color& Overlay() const { return overlay; }
    void SetOverlay(const Color& color) { overlay = color; }

    /// The box around it in the world, also in creation steps and for templates.
    Bounds WorldBounds() const;
    /// For each joint, what leads from the mesh into the world. A shape without joints has one.
    const std::vector<Matrix4>& JointMatrices() const;

    /// In the view of a camera, as of the last frame.
    bool IsVisible() const { return _isVisible; }

    /// The models of all active objects, in no particular order.
    static const std::vector<Model*>& Shown();

    /// Tells objects that they came into the view of a camera or left that of the last one. The frame calls it.
    static void UpdateVisibility();

protected:
    void OnFieldsSet() override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    void FindJoints() const;

    std::string shape;
    ModelColors colors;
    bool castsShadow = true;
    float alpha = 1;
    Color overlay{0, 0, 0, 0};

    mutable std::shared_ptr<const ModelShape> _shape;
    mutable std::vector<Ref<SceneObject>> _joints;
    mutable std::vector<Matrix4> _matrices;
    bool _isVisible = false;

    FIELDS(Component, shape, colors, castsShadow, alpha, overlay)
    OPERATIONS(SetAlpha, SetShape)
};
