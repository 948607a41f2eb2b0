#pragma once
#include <array>
#include <memory>
#include <vector>

#include "Engine/Navigation/NavigationSettings.h"

/// Who asks for a way, where it may lead, and what each kind of ground costs. Copies share their costs.
class NavigationFilter {
public:
    NavigationFilter() { _costs->fill(1); }
    NavigationFilter(int agentId, unsigned areas) : agentId(agentId), areas(areas) { _costs->fill(1); }

    int agentId = 0;
    unsigned areas = ~0u;    // one bit an area

    float Cost(int area) const { return _costs->at(std::size_t(area)); }
    void SetCost(int area, float cost) { _costs->at(std::size_t(area)) = cost; }

private:
    using Costs = std::array<float, NavigationSettings::MaxAreas>;
    std::shared_ptr<Costs> _costs = std::make_shared<Costs>();
};

struct NavigationHit {
    Vector3 position{Math::Infinity};
    float distance = Math::Infinity;
};

enum class NavigationPathStatus { Complete, Partial, Invalid };

/// A way along the ground. Keep one and have it filled again: then nothing is allocated.
struct NavigationPath {
    NavigationPathStatus status = NavigationPathStatus::Invalid;
    std::vector<Vector3> corners;    // the first is the start
};
