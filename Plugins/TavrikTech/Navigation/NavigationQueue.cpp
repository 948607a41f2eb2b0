/*
 * Keeps navigators in line along the waypoints, with a fixed distance between them measured along
 * the way. A newcomer goes behind the last one, and MoveUp closes the gaps when somebody leaves or
 * is destroyed. PlaceAt turns a distance from the head into a point and a direction, which Tick
 * uses to turn people around when they arrive.
 */
#include "Plugins/TavrikTech/Navigation/NavigationQueue.h"

#include "Plugins/TavrikTech/Navigation/Navigator.h"

COMPONENT(NavigationQueue)

namespace {
bool IsGone(const NavigationQueue::Item& item) { return !item.Navigator; }
}    // namespace

float NavigationQueue::Length() const {
    float length = 0;
    for (std::size_t i = 1; i < _waypoints.size(); ++i) {
        length += glm::distance(_waypoints[i - 1]->Position(), _waypoints[i]->Position());
    }
    return length;
}

NavigationQueue::Place NavigationQueue::PlaceAt(float progress) const {
    // Takes off whole legs until the rest fits into one. With legs of 3 and 4 units, a progress of
    // 5 leaves 2 on the second leg, which is its middle.
    for (std::size_t i = 1; i < _waypoints.size(); ++i) {
        const Vector3 from = _waypoints[i - 1]->Position(), to = _waypoints[i]->Position();
        const float length = glm::distance(from, to);
        // Two waypoints on the same spot make a leg of no length, which would mean dividing by
        // zero.
        if (progress <= length && length > 0) return {glm::mix(from, to, progress / length), from - to};
        progress -= length;
    }
    // For a single waypoint, or a progress past the end. The direction of no length makes
    // SetForward keep the present one. There must be at least one waypoint, which AddNavigator
    // checks.
    return {_waypoints.back()->Position(), Vector3(0)};
}

bool NavigationQueue::AddNavigator(Navigator& navigator) {
    const auto isIt = [&](const Item& item) { return item.Navigator.Get() == &navigator; };
    if (_waypoints.empty() || std::ranges::any_of(_navigators, isIt)) return false;
    const float progress = _navigators.empty() ? 0 : _navigators.back().Progress + _distanceBetweenNavigators;
    // The end itself still counts: a line of 4 units with a distance of 1 holds five, at 0 to 4.
    if (progress > Length()) return false;
    _navigators.push_back({navigator, progress});
    navigator.MoveTo(PlaceAt(progress).position, true);
    return true;
}

bool NavigationQueue::RemoveNavigator(Navigator& navigator) {
    if (!std::erase_if(_navigators, [&](const Item& item) { return item.Navigator.Get() == &navigator; })) return false;
    navigator.Stop();
    MoveUp();
    return true;
}

void NavigationQueue::MoveUp() {
    std::erase_if(_navigators, IsGone);
    float progress = 0;
    for (Item& item : _navigators) {
        // Gives the item the old value and moves on by one distance: 0, 1, 2 and so on for a
        // distance of 1.
        item.Progress = std::exchange(progress, progress + _distanceBetweenNavigators);
        item.Navigator->MoveTo(PlaceAt(item.Progress).position, true);
    }
}

void NavigationQueue::Tick() {
    if (std::ranges::any_of(_navigators, IsGone)) MoveUp();
    for (Item& item : _navigators) {
        // The exchange comes first, so WasMoving on the right is already the new state. The result
        // is true just in the tick in which walking turns into standing.
        const bool hasArrived = std::exchange(item.WasMoving, item.Navigator->IsMoving()) && !item.WasMoving;
        if (hasArrived) item.Navigator->SetForward(PlaceAt(item.Progress).towardsHead);
    }
}
