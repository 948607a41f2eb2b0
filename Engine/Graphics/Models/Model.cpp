/*
 * Puts a baked model shape into the scene and ties its joints to child objects. The key "joints"
 * creates those children by name, and FindJoints later looks them up by the same names. Shape and
 * JointMatrices fill their caches on first use, and OnFieldsSet empties them, so each change of a
 * field has to go through it.
 */
#include "Engine/Graphics/Models/Model.h"

#include <glm/ext/matrix_transform.hpp>

#include "Engine/Graphics/Models/ModelFile.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Scene/Content.h"

COMPONENT(Model)

namespace {

/// Gives an object the joints of a model as children. Those that are there already get their place.
void ReadJoints(SceneObject& object, const Data& value) {
    const ModelPlan plan = ModelPlan::ReadOrStandIn({value.Text()});
    // Runs in step with plan.joints, since joint.parent is an index into both: the object itself
    // stands for the root, and a parent has to come before its children.
    std::vector<SceneObject*> made{&object};
    for (const ModelJoint& joint : plan.joints) {
        if (joint.parent < 0) continue;
        SceneObject& parent = *made[std::size_t(joint.parent)];
        const Ref<SceneObject> known = parent.Find(joint.name);
        SceneObject& child = known ? *known : SceneObject::Create(joint.name, &parent);
        child.SetLocalPosition(joint.at);
        made.push_back(&child);
    }
}
const bool HasJointsKey = Content::AddKey("joints", ReadJoints);

}    // namespace

void Model::OnFieldsSet() {
    _shape = nullptr;
    _joints.clear();
}

void Model::SetShape(const std::string& path) {
    if (path == shape) return;
    shape = path;
    OnFieldsSet();
}

const ModelShape& Model::Shape() const {
    static const ModelShape Nothing{.joints = {{}}};
    if (shape.empty()) return Nothing;
    if (!_shape) _shape = ModelShapes::Load({shape, colors, parts});
    return *_shape;
}

void Model::PrepareAll(const SceneObject& root) {
    std::vector<ModelOrder> orders;
    for (const Model* model : root.AllInChildren<Model>(true)) {
        if (!model->shape.empty()) orders.push_back({model->shape, model->colors, model->parts});
    }
    for (const ParticleSystem* system : root.AllInChildren<ParticleSystem>(true)) {
        if (!system->Shape().empty()) orders.push_back({system->Shape()});
    }
    ModelShapes::Prepare(orders);
}

Bounds Model::WorldBounds() const {
    const Bounds& box = Shape().mesh.bounds;
    return box.IsEmpty() ? box : box.Transformed(sceneObject().World());
}

// Goes down from the root by name. A missing child gives a null entry, and so does everything
// below it; the entries stay in the order of the shape's joints.
void Model::FindJoints() const {
    for (const ModelJoint& joint : Shape().joints) {
        if (joint.parent < 0) {
            _joints.emplace_back(sceneObject());
        } else {
            const Ref<SceneObject>& parent = _joints[std::size_t(joint.parent)];
            _joints.push_back(parent ? parent->Find(joint.name) : nullptr);
        }
    }
    _matrices.resize(_joints.size());
}

const std::vector<Matrix4>& Model::JointMatrices() const {
    if (_joints.empty()) FindJoints();
    const std::vector<ModelJoint>& joints = Shape().joints;
    // Parents come first, so their matrix is ready to be copied. Taking off the rest place moves a
    // vertex into the space of its joint: with rest (0, 1, 0), a vertex at y 1.2 lies at 0.2
    // before the joint's world matrix applies.
    for (std::size_t i = 0; i < joints.size(); ++i) {
        // A joint that nothing can turn moves with its parent.
        _matrices[i] = _joints[i] ? glm::translate(_joints[i]->World(), -joints[i].rest)
                                  : _matrices[std::size_t(joints[i].parent)];
    }
    return _matrices;
}
