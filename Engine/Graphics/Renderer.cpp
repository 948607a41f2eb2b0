/*
 * Keeps the shown renderers of each world in a list, resolves their materials and tells objects
 * when they enter or leave the cameras' view. Activation and deactivation maintain the list, and
 * each renderer remembers its index there. Materials are shared until Materials() makes private
 * copies, which then take precedence.
 */
#include "Engine/Graphics/Renderer.h"

#include <algorithm>
#include <utility>

#include "Engine/Core/PerWorld.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/Environment.h"
#include "Engine/Scene/Content.h"
#include "Engine/Scene/SceneLife.h"

COMPONENT(Renderer)

namespace {
PerWorld<std::vector<Renderer*>> shown;
}

const std::vector<Renderer*>& Renderer::Shown() { return *shown; }

void Renderer::OnActivated() {
    _place = shown->size();
    shown->push_back(this);
}

// Removes in constant time by moving the last entry into the gap, so the list keeps no order: of
// five, removing index 1 puts index 4 there. The moved one must learn its new index first, or its
// own removal would hit another entry.
void Renderer::OnDeactivated() {
    shown->back()->_place = _place;
    std::swap((*shown)[_place], shown->back());
    shown->pop_back();
    if (std::exchange(_isVisible, false)) SceneLife::SetVisible(sceneObject(), false);
}

std::vector<Ref<Material>> Renderer::SharedMaterials() const {
    if (!materials.empty()) return materials;
    return {Content::Load<Material>("Materials/" + std::string(DefaultMaterial()))};
}

void Renderer::SetSharedMaterials(std::vector<Ref<Material>> shared) {
    materials = std::move(shared);
    // Drops the private copies, which would otherwise go on hiding the new materials.
    _own.clear();
}

const std::vector<std::shared_ptr<Material>>& Renderer::Materials() {
    if (_own.empty()) {
        for (const Ref<Material>& material : SharedMaterials()) {
            // Missing materials stay as null, so that indices match those of the shared list.
            _own.push_back(material ? Material::Copy(*material) : nullptr);
        }
    }
    return _own;
}

// The index must be below MaterialCount(); it is not checked here.
const Material* Renderer::MaterialAt(std::size_t index) const {
    return _own.empty() ? materials[index].Get() : _own[index].get();
}

void Renderer::UpdateVisibility() {
    struct Eye {
        Frustum view;
        unsigned mask;
    };
    std::vector<Eye> eyes;
    for (const Camera* camera : Camera::Shown()) eyes.push_back({camera->View(), camera->Mask()});

    // Objects that hear of it may come and go meanwhile.
    std::vector<Ref<Renderer>> changed;
    for (Renderer* renderer : *shown) {
        const unsigned layer = 1u << renderer->sceneObject().Layer();
        const Bounds box = renderer->WorldBounds();
        // Cameras are tested against the box as the environment bends it, not the plain one.
        const Bounds bent = Environment::Now().Bent(box);
        const bool isSeen = !box.IsEmpty() && std::any_of(eyes.begin(), eyes.end(), [&](const Eye& eye) {
            return (eye.mask & layer) && eye.view.Sees(bent);
        });
        // Changes are only collected here, since telling objects may alter the list being walked.
        if (isSeen != renderer->_isVisible) changed.push_back(renderer);
    }
    for (const Ref<Renderer>& renderer : changed) {
        if (!renderer || !renderer->IsActive()) continue;
        renderer->_isVisible = !renderer->_isVisible;
        SceneLife::SetVisible(renderer->sceneObject(), renderer->_isVisible);
    }
}
