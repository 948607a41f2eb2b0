/*
 * Loads the settings for navigation and looks up areas by name and obstacle layers as a mask.
 */
#include "Engine/Navigation/NavigationSettings.h"

#include "Engine/Scene/Content.h"
#include "Engine/Scene/Layers.h"

ASSET(NavigationSettings)

const NavigationSettings& NavigationSettings::Get() { return Content::Load<NavigationSettings>("Navigation"); }

int NavigationSettings::FindArea(std::string_view name) const {
    // Of two areas with the same name, the first is found.
    const auto found = std::find_if(areas.begin(), areas.end(), [name](const auto& area) { return area.name == name; });
    return found == areas.end() ? -1 : int(found - areas.begin());
}

unsigned NavigationSettings::ObstacleLayers() const {
    unsigned mask = 0;
    for (const std::string& name : obstacleLayers) mask |= Layers::Mask({name});
    return mask;
}

void NavigationSettings::OnLoaded() {
    // NavigationFilter has MaxAreas costs, and its `at` throws for an area beyond them.
    if (areas.size() > MaxAreas) throw ContentError(Path() + ": there can be 16 areas");
}
