#pragma once
#include "Engine/Graphics/Land/LandMap.h"
#include "Engine/Graphics/Land/LandShape.h"
#include "Engine/Scene/Component.h"

class LandForm;
struct Line;

/// The ground of an island and the sea around it, made from its map. Stands at the origin, unturned.
class Land : public Component {
public:
    /// Made when first asked for, then kept on disk.
    const LandShape& Shape() const;
    /// Of the walkable ground at x and z; below the water outside the island.
    float HeightAt(Vector3 place) const;
    const LandMap& Map() const { return *map; }
    /// Runs along the shore, so far inland.
    std::vector<Line> ShoreLine(float inland) const;

    /// The lands of all active objects.
    static const std::vector<Land*>& Shown();

    FIELDS(Component, map)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    const LandForm& Form() const;

    Ref<LandMap> map;

    mutable std::shared_ptr<const LandForm> _form;
    mutable std::shared_ptr<const LandShape> _shape;
};
