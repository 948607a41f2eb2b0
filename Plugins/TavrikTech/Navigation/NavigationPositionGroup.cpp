/*
 * Hands out a fixed set of places to navigators, one for each, and can walk a navigator to its
 * own. Add and AddAndMove both go through FindOrAdd, which gives back the place somebody already
 * has or chooses a free one. Each info is shared between the table, the callers, who may only read
 * it, and the walking sequence, so a change made by one is seen by the others. A place becomes
 * free again through Remove, through another order during the walk, or when its navigator is gone.
 */
#include "Plugins/TavrikTech/Navigation/NavigationPositionGroup.h"

#include "Plugins/TavrikTech/Extenders/ListExtender.h"
#include "Plugins/TavrikTech/Navigation/Navigator.h"
#include "Plugins/TavrikTech/Utils/Vector3Utils.h"

COMPONENT(NavigationPositionGroup)

namespace {
constexpr float SqrReachedDistance = 0.05f;
constexpr float LookDistance = 10;    // of the point that a place faces
}    // namespace

bool NavigationPositionGroup::IsFull() const {
    // Entries of destroyed navigators stay in the table until the next FindOrAdd, so they are not
    // counted: three places with three entries, one of them gone, are not full.
    const auto isHere = [](const auto& entry) { return bool(entry.first); };
    return std::ranges::count_if(_navigatorInfosTable, isHere) >= std::ssize(_positions);
}

bool NavigationPositionGroup::Add(Navigator& navigator, INavigatorInfo& info) {
    info = FindOrAdd(navigator);
    return bool(info);
}

std::shared_ptr<NavigationPositionGroup::NavigatorInfo> NavigationPositionGroup::FindOrAdd(Navigator& navigator) {
    // ChoosePlace treats each place in the table as taken, while IsFull skips the navigators that
    // are gone. Without this step a group that is not full could leave ChoosePlace with an empty
    // list.
    std::erase_if(_navigatorInfosTable, [](const auto& entry) { return !entry.first; });
    const auto found = _navigatorInfosTable.find(navigator);
    if (found != _navigatorInfosTable.end()) return found->second;
    // Comes after the lookup, so that an owner gets its place back even when the group is full. It
    // also guarantees ChoosePlace at least one free place.
    if (IsFull()) return nullptr;
    auto info = std::make_shared<NavigatorInfo>();
    info->Waypoint = ChoosePlace(navigator);
    _navigatorInfosTable.emplace(navigator, info);
    return info;
}

Ref<SceneObject> NavigationPositionGroup::ChoosePlace(const Navigator& navigator) const {
    std::vector<Ref<SceneObject>> free = _positions;
    for (const auto& [owner, info] : _navigatorInfosTable) {
        // Each place in the table must still be among the positions, since erase needs an element
        // to remove.
        free.erase(std::find(free.begin(), free.end(), info->Waypoint));
    }

    const auto distance = [&](const Ref<SceneObject>& place) {
        return glm::distance(place->Position(), navigator.Position());
    };
    switch (_distribution) {
        case DistributionType::Closest:
            return *std::min_element(free.begin(), free.end(),
                                     [&](const auto& a, const auto& b) { return distance(a) < distance(b); });
        case DistributionType::Random: return ListExtender::GetRandom(free);
        case DistributionType::Ordered: break;
    }
    // The first free one in list order: of A, B and C with A taken, it is B.
    return free.front();
}

bool NavigationPositionGroup::AddAndMove(Navigator& navigator, INavigatorInfo& info) {
    const auto own = FindOrAdd(navigator);
    info = own;
    // A walk under way goes on undisturbed. Once it has ended, another call sends the owner to its
    // place again.
    if (own && !own->MovementCoroutineHandle.IsRunning()) {
        own->MovementCoroutineHandle.Start(AddAndMoveSequence(navigator, own), this);
    }
    return bool(own);
}

Sequence NavigationPositionGroup::AddAndMoveSequence(Ref<Navigator> navigator, std::shared_ptr<NavigatorInfo> info) {
    navigator->MoveTo(info->Waypoint->Position(), true);
    // Read back from the navigator, so that the loop compares like with like.
    const Vector3 target = navigator->TargetPosition();
    while (IsEnabled() && navigator && navigator->IsMoving()) {
        if (navigator->TargetPosition() != target) {    // somebody else has sent it away
            // Frees the place at once. The navigator is not stopped, because it is following the
            // new order by now.
            _navigatorInfosTable.erase(navigator);
            co_return;
        }
        co_await NextFrame();
    }
    // Remove empties the waypoint, and the navigator may have been destroyed during the wait.
    if (!navigator || !info->Waypoint) co_return;
    // The limit is squared: 0.05 is about 0.22 units. Stopping 0.2 away gives 0.04 and counts as
    // reached, 0.3 away gives 0.09 and does not.
    info->PositionReached =
        Vector3Utils::SqrDistance(navigator->Position(), info->Waypoint->Position()) <= SqrReachedDistance;
    if (info->PositionReached) {
        navigator->LookAt(info->Waypoint->Position() + info->Waypoint->Forward() * LookDistance, true);
    }
}

bool NavigationPositionGroup::Remove(Navigator& navigator) {
    const auto found = _navigatorInfosTable.find(navigator);
    if (found == _navigatorInfosTable.end()) return false;
    // Keeps the info alive after its entry is erased, for the steps below. Callers who hold it see
    // that the place is lost.
    const std::shared_ptr<NavigatorInfo> info = found->second;
    _navigatorInfosTable.erase(found);
    info->Waypoint = nullptr;
    info->PositionReached = false;
    info->MovementCoroutineHandle.Stop();
    navigator.Stop();
    return true;
}
