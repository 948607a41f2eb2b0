/*
 * Keeps copies of where both ends of a link stood at its activation or last update, and has the
 * link listed in the navigation world while it is active.
 */
#include "Engine/Navigation/NavigationLink.h"

#include "Engine/Navigation/NavigationWorld.h"

COMPONENT(NavigationLink)

void NavigationLink::SetEnds(const Ref<SceneObject>& newStart, const Ref<SceneObject>& newEnd) {
    start = newStart;
    end = newEnd;
    UpdatePositions();
}

void NavigationLink::UpdatePositions() {
    // With an end missing the old points stay, but NavigationWorld::Links skips the link.
    _isJoined = start && end;
    if (!_isJoined) return;
    _startPoint = start->Position();
    _endPoint = end->Position();
}

void NavigationLink::OnActivated() {
    UpdatePositions();
    NavigationWorld::Now().Add(*this);
}

void NavigationLink::OnDeactivated() { NavigationWorld::Now().Remove(*this); }
