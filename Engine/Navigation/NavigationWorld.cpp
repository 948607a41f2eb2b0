/*
 * Holds the meshes, obstacles and links of a world and brings the holes up to date when somebody
 * asks for a mesh. Obstacles report changes by flag alone; Find then makes their holes anew,
 * touches the meshes where one differs and has the mesh it returns update itself. Obstacles and
 * links are kept as plain pointers, so they must be removed before they die.
 */
#include "Engine/Navigation/NavigationWorld.h"

#include "Engine/Core/PerWorld.h"
#include "Engine/Navigation/GroundMesh.h"
#include "Engine/Navigation/NavigationLink.h"
#include "Engine/Navigation/NavigationObstacle.h"

// Defined here because GroundMesh is incomplete in the header, and destroying a unique_ptr needs
// the whole type.
NavigationWorld::NavigationWorld() = default;
NavigationWorld::~NavigationWorld() = default;

NavigationWorld& NavigationWorld::Now() {
    static PerWorld<NavigationWorld> world;
    return *world;
}

void NavigationWorld::Add(std::unique_ptr<GroundMesh> mesh) {
    std::erase_if(_meshes, [&](const auto& old) { return old->Agent().id == mesh->Agent().id; });
    _meshes.push_back(std::move(mesh));
}

void NavigationWorld::Clear() { _meshes.clear(); }

GroundMesh* NavigationWorld::Find(int agentId) {
    const auto mesh = std::find_if(_meshes.begin(), _meshes.end(),
                                   [agentId](const auto& mesh) { return mesh->Agent().id == agentId; });
    if (mesh == _meshes.end()) return nullptr;
    // However often obstacles moved since the last question, the list of holes is made anew once.
    if (std::exchange(_haveObstaclesChanged, false)) {
        _holes.clear();
        for (NavigationObstacle* obstacle : _obstacles) {
            if (std::exchange(obstacle->_hasChanged, false)) {
                const std::optional<Hole> hole = obstacle->MakeHole();
                if (hole != obstacle->_hole) {
                    // Both places are touched: ground comes back where the hole was and goes where
                    // it is now. Each mesh is told, since the flags are cleared here and a later
                    // Find for another agent would not see the change.
                    Touch(obstacle->_hole);
                    Touch(hole);
                    obstacle->_hole = hole;
                }
            }
            if (obstacle->_hole) _holes.push_back(*obstacle->_hole);
        }
    }
    (*mesh)->Update(_holes);
    return mesh->get();
}

std::vector<GroundLink> NavigationWorld::Links() const {
    std::vector<GroundLink> links;
    for (const NavigationLink* link : _links) {
        if (link->_isJoined) links.push_back({link->_startPoint, link->_endPoint});
    }
    return links;
}

void NavigationWorld::Add(NavigationObstacle& obstacle) {
    _obstacles.push_back(&obstacle);
    _haveObstaclesChanged = true;
}

void NavigationWorld::Remove(NavigationObstacle& obstacle) {
    std::erase(_obstacles, &obstacle);
    // Emptying the hole matters for a return at the same place: Find would otherwise see no
    // difference and touch nothing.
    Touch(std::exchange(obstacle._hole, {}));
    _haveObstaclesChanged = true;
}

void NavigationWorld::Touch(const std::optional<Hole>& hole) {
    if (!hole) return;
    for (const auto& mesh : _meshes) mesh->Touch(*hole);
}
