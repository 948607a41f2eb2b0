#pragma once
#include <memory>
#include <string_view>
#include <vector>

#include "Engine/Graphics/Material.h"
#include "Engine/Scene/Component.h"

/// What can be seen: the base of models, meshes, sprites, lines, trails and particles.
class Renderer : public Component {
public:
    /// The box around it in the world; empty if it shows nothing.
    virtual Bounds WorldBounds() const = 0;

    /// The materials shared with others, one a layer of paint; empty ones paint nothing. Without any,
    /// it looks as its kind does.
    std::vector<Ref<Material>> SharedMaterials() const;
    void SetSharedMaterials(std::vector<Ref<Material>> shared);
    /// This renderer's own copies, made when first asked for: changing them changes nobody else.
    const std::vector<std::shared_ptr<Material>>& Materials();
    /// What it is drawn with: its own ones if it has any. Null where a material is missing.
    std::size_t MaterialCount() const { return _own.empty() ? materials.size() : _own.size(); }
    const Material* MaterialAt(std::size_t index) const;

    bool CastsShadow() const { return castsShadow; }
    void SetCastsShadow(bool casts) { castsShadow = casts; }
    bool ReceivesShadow() const { return receivesShadow; }
    void SetReceivesShadow(bool receives) { receivesShadow = receives; }
    /// From afar, its shape is seen through whatever hides it.
    bool ShinesThrough() const { return _shinesThrough; }
    void SetShinesThrough(bool shines) { _shinesThrough = shines; }
    /// Transparent things of a higher order are drawn later, whatever their distance.
    int Order() const { return order; }
    void SetOrder(int newOrder) { order = newOrder; }

    /// Those of all active objects.
    static const std::vector<Renderer*>& Shown();
    /// Tells objects that they came into the view of a camera or left that of the last one. The frame calls it, with a
    /// window and without.
    static void UpdateVisibility();

    FIELDS(Component, materials, castsShadow, receivesShadow, order)
    OPERATIONS(SetCastsShadow, SetOrder)

protected:
    // Derived ones that override these call them.
    void OnActivated() override;
    void OnDeactivated() override;

    /// Stands in where it has no material: Content/Materials/<name>.
    virtual std::string_view DefaultMaterial() const { return "Toon"; }

private:
    std::vector<Ref<Material>> materials;
    bool castsShadow = true, receivesShadow = true;
    int order = 0;

    std::vector<std::shared_ptr<Material>> _own;
    std::size_t _place = 0;    // among those shown
    bool _isVisible = false, _shinesThrough = false;
};
