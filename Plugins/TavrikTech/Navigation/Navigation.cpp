/*
 * Keeps what the walkable meshes of an island are made from and answers questions about them: the
 * nearest point and the path between two points. Build collects the sources and makes the mesh for
 * small bodies; the other sizes follow in Prepare when somebody first asks for them. Each query
 * chooses a filter by size and by walking or flying, and lifts the points of those who fly. Path
 * requests wait in a queue that Tick works off. Being enabled stands for having ground, so Build
 * and Clear set it together with _ground.
 */
#include "Plugins/TavrikTech/Navigation/Navigation.h"

#include <set>

#include "Engine/Graphics/MeshRenderer.h"
#include "Engine/Navigation/NavigationMesh.h"
#include "Engine/Navigation/NavigationObstacle.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/NavigationNavMeshIgnore.h"
#include "Plugins/TavrikTech/Navigation/NavigationNavMeshPit.h"

COMPONENT(Navigation)

namespace {

constexpr float SampleDistance = 20;
constexpr std::string_view GroundArea = "Ground", SlowArea = "GroundSlow", FlightArea = "Flight";

// The agents in the settings must stand in the order of NavigatorSize, as its value is the index.
const NavigationAgent& AgentOf(NavigatorSize size) { return NavigationSettings::Get().Agents().at(std::size_t(size)); }

unsigned AreaMask(std::string_view name) {
    const int area = NavigationSettings::Get().FindArea(name);
    // Area 3 gives the mask 8. An unknown area gives 0, which adds nothing when masks are joined.
    return area < 0 ? 0 : 1u << area;
}

Vector3 AtAltitude(Vector3 position, bool isFlying) {
    return isFlying ? position + Math::Up * Navigation::FlightAltitude : position;
}

/// What is not to be walked on, though it has colliders.
std::vector<NavigationMarkup> FindIgnored(const SceneObject& root) {
    std::vector<NavigationMarkup> ignored;
    for (auto* obstacle : root.AllInChildren<NavigationObstacle>(true)) ignored.push_back({obstacle->sceneObject()});
    for (auto* marker : root.AllInChildren<NavigationNavMeshIgnore>(true)) ignored.push_back({marker->sceneObject()});
    for (auto* pit : root.AllInChildren<NavigationNavMeshPit>()) ignored.push_back({pit->GroundTransform()});
    return ignored;
}

/// Around all ground that counts, and the middle of the island.
Bounds BoundsOf(const std::vector<NavigationSource>& sources, float minAltitude) {
    // Starts as a point at the origin, so the origin is inside even if no source counts.
    Bounds bounds{Vector3(0), Vector3(0)};
    for (const NavigationSource& source : sources) {
        Bounds box;
        for (const Vector3 vertex : source.geometry.vertices) box.Include(vertex);
        // A source counts as a whole if its top reaches minAltitude. With -1, one from -3 to 0.5
        // is included, and the cut below then raises the lower edge from -3 to -1.
        if (source.area != NavigationSource::NotWalkable && box.max.y >= minAltitude) bounds.Include(box);
    }
    // Leaves room above the highest ground for those who fly: a top of 0.5 becomes 15.5.
    bounds.max.y += Navigation::FlightAltitude;
    bounds.min.y = std::max(bounds.min.y, minAltitude);
    return bounds;
}

}    // namespace

/// What the meshes of the present island are built from.
struct Navigation::Ground {
    std::vector<NavigationSource> sources;
    Bounds bounds;
    // The sizes that already have their mesh. A new Ground starts with none, so every size is
    // built again for a new island.
    std::set<NavigatorSize> built;
};

void Navigation::OnAwake() {
    // There is no ground before the first Build.
    SetEnabled(false);
    _targetsTransform = SceneObject::Create("[Targets]", &sceneObject());
    _obstaclesTransform = SceneObject::Create("[Obstacles]", &sceneObject());

    const NavigationSettings& settings = NavigationSettings::Get();
    const int slow = settings.FindArea(SlowArea);
    // GetQueryFilter takes the size as an index into both lists, so this order has to match the
    // values of NavigatorSize.
    for (const NavigatorSize size : {NavigatorSize::Small, NavigatorSize::Medium, NavigatorSize::Large}) {
        _groundFilters.emplace_back(GetAgentTypeID(size), AreaMask(GroundArea) | AreaMask(SlowArea));
        _flightFilters.emplace_back(GetAgentTypeID(size), AreaMask(FlightArea));
        // The slow area must exist in the settings: its index is used here without the check that
        // AreaMask makes.
        _groundFilters.back().SetCost(slow, settings.Areas().at(std::size_t(slow)).cost);
    }
}

void Navigation::Build(const SceneObject& root, unsigned includedLayerMask,
                       const std::vector<Ref<MeshRenderer>>& slowGroundSources, float minAltitude) {
    const NavigationSettings& settings = NavigationSettings::Get();
    std::vector<NavigationSource> sources =
        CollectNavigationSources(root, includedLayerMask, settings.FindArea(GroundArea), FindIgnored(root));
    for (const Ref<MeshRenderer>& slow : slowGroundSources) {
        // Added after the collection, so what FindIgnored found does not apply to these. Each
        // renderer must be there and have a mesh.
        sources.push_back(
            NavigationSource::FromMesh(*slow->GetMesh(), slow->sceneObject().World(), settings.FindArea(SlowArea)));
    }
    const Bounds bounds = BoundsOf(sources, minAltitude);
    NavigationMesh::Clear();
    // Must be in place before Prepare, which does nothing without it.
    _ground = std::make_shared<Ground>(Ground{std::move(sources), bounds, {}});
    Prepare(NavigatorSize::Small);    // the crew's
    SetEnabled(true);
}

void Navigation::Prepare(NavigatorSize size) const {
    // The insertion fails for a size that is already there, so asking again costs next to nothing.
    // The set can change in a const method because it lies behind the pointer.
    if (!_ground || !_ground->built.insert(size).second) return;
    NavigationMesh::Build(AgentOf(size), _ground->sources, _ground->bounds);
}

void Navigation::Clear() {
    _ground = nullptr;
    NavigationMesh::Clear();
    SetEnabled(false);
}

float Navigation::GetAgentRadius(NavigatorSize size) const { return AgentOf(size).radius; }
int Navigation::GetAgentTypeID(NavigatorSize size) const { return AgentOf(size).id; }

const NavigationFilter& Navigation::GetQueryFilter(NavigatorSize size, bool isFlight) const {
    return (isFlight ? _flightFilters : _groundFilters).at(std::size_t(size));
}

Vector3 Navigation::SamplePosition(Vector3 position, const Navigator& navigator) const {
    return SamplePosition(position, navigator.Size(), navigator.IsFlying(), SampleDistance);
}

Vector3 Navigation::SamplePosition(Vector3 position, NavigatorSize size, bool isFlying, float maxDistance) const {
    // Without ground the position comes back untouched, even for those who fly. With ground but no
    // hit they get it lifted: a height of 0 becomes 15.
    if (!IsEnabled()) return position;
    NavigationHit hit;
    return SamplePosition(position, hit, size, isFlying, maxDistance) ? hit.position : AtAltitude(position, isFlying);
}

bool Navigation::SamplePosition(Vector3 position, NavigationHit& hit, const Navigator& navigator) const {
    return SamplePosition(position, hit, navigator.Size(), navigator.IsFlying(), SampleDistance);
}

bool Navigation::SamplePosition(Vector3 position, NavigationHit& hit, NavigatorSize size, bool isFlying,
                                float maxDistance) const {
    // The first question for a size builds its mesh, so that one call may take much longer than
    // the next.
    Prepare(size);
    return NavigationMesh::Sample(AtAltitude(position, isFlying), maxDistance, GetQueryFilter(size, isFlying), hit);
}

bool Navigation::CalculatePath(const Navigator& navigator, Vector3 target, NavigationPath& path) const {
    if (!navigator.IsFlying()) {
        NavigationFilter filter = GetQueryFilter(navigator.Size(), false);    // shares its costs
        filter.SetCost(NavigationSettings::Get().FindArea(SlowArea), navigator.SlowCost());
    }
    return CalculatePath(navigator.Position(), target, path, navigator.Size(), navigator.IsFlying());
}

bool Navigation::CalculatePath(Vector3 source, Vector3 target, NavigationPath& path, NavigatorSize size,
                               bool isFlying) const {
    Prepare(size);
    return NavigationMesh::FindPath(AtAltitude(source, isFlying), AtAltitude(target, isFlying),
                                    GetQueryFilter(size, isFlying), path);
}

const NavigationPath& Navigation::CalculatePath(const Navigator& navigator, Vector3 target) {
    CalculatePath(navigator, target, _path);
    return _path;
}

void Navigation::RequestCalculation(CharacterControllerNavigator& navigator) {
    // Not checked for duplicates: who asks twice is planned twice.
    _requestedCalculations.emplace_back(navigator);
}

void Navigation::Tick() {
    while (!_requestedCalculations.empty()) {
        // Copied and taken out before the call, since EvaluatePathfinding may add new requests.
        // Those are still served in this same loop, so a navigator must not ask again each time it
        // is evaluated.
        const Ref<CharacterControllerNavigator> navigator = _requestedCalculations.front();
        _requestedCalculations.pop_front();
        // It may have been destroyed while it waited.
        if (navigator) navigator->EvaluatePathfinding();
    }
}
