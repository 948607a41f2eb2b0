#pragma once
#include <string>
#include <vector>

#include "Engine/Scene/Asset.h"

/// Bodies of one size, for whom a mesh of their own is built.
struct NavigationAgent : Record {
    int id = 0;
    float radius = 0.4f, height = 2;
    float maxSlope = 45;    // degrees
    float climb = 0.3f;     // the highest step

    FIELDS(Record, id, radius, height, maxSlope, climb)
};

/// A kind of ground. Paths avoid what costs more than 1.
struct NavigationGround : Record {
    std::string name;
    float cost = 1;

    FIELDS(Record, name, cost)
};

/// Who walks, and on what: Content/Navigation.
class NavigationSettings : public Asset {
public:
    static constexpr int MaxAreas = 16;

    static const NavigationSettings& Get();

    const std::vector<NavigationAgent>& Agents() const { return agents; }

    // The place of a kind of ground in the list is its area.
    const std::vector<NavigationGround>& Areas() const { return areas; }
    /// -1 if there is none of this name.
    int FindArea(std::string_view name) const;

    /// Colliders on these layers are in the way; nobody walks on top of them.
    unsigned ObstacleLayers() const;

    FIELDS(Asset, agents, areas, obstacleLayers)

protected:
    void OnLoaded() override;

private:
    std::vector<NavigationAgent> agents;
    std::vector<NavigationGround> areas;
    std::vector<std::string> obstacleLayers;
};
