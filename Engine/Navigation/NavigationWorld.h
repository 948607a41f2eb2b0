#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "Engine/Navigation/Hole.h"

class GroundMesh;
class NavigationLink;
class NavigationObstacle;
struct GroundLink;

/// The meshes of one world, and the parts of the scene that change them. The game uses NavigationMesh.
class NavigationWorld {
public:
    NavigationWorld();
    ~NavigationWorld();
    static NavigationWorld& Now();

    /// Takes the place of the one for the same agent.
    void Add(std::unique_ptr<GroundMesh> mesh);
    void Clear();
    /// Null if there is none. It knows all changes of obstacles.
    GroundMesh* Find(int agentId);
    std::vector<GroundLink> Links() const;

    void Add(NavigationObstacle& obstacle);
    void Remove(NavigationObstacle& obstacle);
    void ObstacleChanged() { _haveObstaclesChanged = true; }

    void Add(NavigationLink& link) { _links.push_back(&link); }
    void Remove(NavigationLink& link) { std::erase(_links, &link); }

private:
    void Touch(const std::optional<Hole>& hole);

    std::vector<std::unique_ptr<GroundMesh>> _meshes;
    std::vector<NavigationObstacle*> _obstacles;
    std::vector<Hole> _holes;
    std::vector<NavigationLink*> _links;
    bool _haveObstaclesChanged = false;
};
