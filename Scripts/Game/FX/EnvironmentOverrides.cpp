/*
 * Swaps shared materials once, at creation, on the renderers found under the parent object. The
 * pairs are checked and put into a map before any renderer is touched.
 */
#include "Scripts/Game/FX/EnvironmentOverrides.h"

#include <stdexcept>
#include <unordered_map>

#include "Engine/Graphics/Renderer.h"

COMPONENT(EnvironmentOverrides)

void EnvironmentOverrides::OnCreated() {
    std::unordered_map<Ref<Material>, Ref<Material>> replacements;
    for (const auto& [original, replacement] : _overrides) {
        if (!original || !replacements.emplace(original, replacement).second) {
            throw std::invalid_argument("each override needs an original of its own");
        }
    }
    const Ref<SceneObject> parent = sceneObject().Parent();
    if (!parent) return;
    for (Renderer* renderer : parent->AllInChildren<Renderer>()) {
        const std::vector<Ref<Material>> originals = renderer->SharedMaterials();
        std::vector<Ref<Material>> materials = originals;
        // Each slot is looked up once: with A to B and B to C, a slot with A ends as B.
        for (Ref<Material>& material : materials) {
            const auto found = replacements.find(material);
            if (found != replacements.end()) material = found->second;
        }
        if (materials != originals) renderer->SetSharedMaterials(std::move(materials));
    }
}
