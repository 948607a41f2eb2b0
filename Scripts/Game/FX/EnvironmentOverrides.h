#pragma once
#include "Engine/Graphics/Material.h"
#include "Engine/Scene/Component.h"

/// Paints everything beside it, and its parent, with other materials when created: the same trees in another season.
class EnvironmentOverrides : public Component {
public:
    struct MaterialOverride : Record {
        Ref<Material> Original, New;

        FIELDS(Record, Original, New)
    };

    FIELDS(Component, _overrides)

protected:
    void OnCreated() override;

private:
    std::vector<MaterialOverride> _overrides;    // each original once
};
