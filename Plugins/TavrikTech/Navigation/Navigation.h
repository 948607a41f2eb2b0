#pragma once
#include <deque>

#include "Engine/Navigation/NavigationPath.h"
#include "Plugins/TavrikTech/Navigation/NavigatorSize.h"
#include "Plugins/TavrikTech/Utils/Singleton.h"

class CharacterControllerNavigator;
class MeshRenderer;
class Navigator;

/// The walkable ground of the present island, for bodies of each size. Enabled while there is one.
class Navigation : public Singleton<Navigation> {
public:
    static constexpr SingletonOptionsAttribute SingletonOptions{"NAVIGATION"};
    /// Where those who fly look for their ground.
    static constexpr float FlightAltitude = 15;

    /// Takes the place of the island before. Obstacles, pits and what is marked with NavigationNavMeshIgnore are left
    /// out; nothing below `minAltitude` counts.
    void Build(const SceneObject& root, unsigned includedLayerMask,
               const std::vector<Ref<MeshRenderer>>& slowGroundSources = {}, float minAltitude = -1);
    void Clear();

    float GetAgentRadius(NavigatorSize size) const;
    int GetAgentTypeID(NavigatorSize size) const;

    /// The nearest walkable point, or the position itself if there is none.
    Vector3 SamplePosition(Vector3 position, const Navigator& navigator) const;
    Vector3 SamplePosition(Vector3 position, NavigatorSize size, bool isFlying, float maxDistance) const;
    // False, and a hit at infinity, if there is none.
    bool SamplePosition(Vector3 position, NavigationHit& hit, const Navigator& navigator) const;
    bool SamplePosition(Vector3 position, NavigationHit& hit, NavigatorSize size, bool isFlying,
                        float maxDistance) const;

    // False if there is no way at all. Those that reach the target are Complete.
    bool CalculatePath(const Navigator& navigator, Vector3 target, NavigationPath& path) const;
    bool CalculatePath(Vector3 source, Vector3 target, NavigationPath& path, NavigatorSize size, bool isFlying) const;
    /// The next call overwrites what this one returns.
    const NavigationPath& CalculatePath(const Navigator& navigator, Vector3 target);

    /// Has its way planned together with those of the others, once a frame.
    void RequestCalculation(CharacterControllerNavigator& navigator);

    // What navigators keep in the scene stands below these.
    SceneObject& TargetsTransform() const { return *_targetsTransform; }
    SceneObject& ObstaclesTransform() const { return *_obstaclesTransform; }

    FIELDS(Singleton<Navigation>)

protected:
    void OnAwake() override;
    void Tick() override;

private:
    struct Ground;

    /// Builds the mesh of this size if nobody has asked for it before: most islands need only one.
    void Prepare(NavigatorSize size) const;
    const NavigationFilter& GetQueryFilter(NavigatorSize size, bool isFlight) const;

    std::vector<NavigationFilter> _groundFilters, _flightFilters;    // one for each size
    std::shared_ptr<Ground> _ground;
    NavigationPath _path;
    std::deque<Ref<CharacterControllerNavigator>> _requestedCalculations;
    Ref<SceneObject> _targetsTransform, _obstaclesTransform;
};
