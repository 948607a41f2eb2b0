#pragma once
#include "Engine/Scene/Component.h"

class Navigator;

/// People wait in line here, the first at the first waypoint.
class NavigationQueue : public Component {
public:
    struct Item {
        Ref<::Navigator> Navigator;
        float Progress = 0;    // along the line
        bool WasMoving = false;
    };
    const std::vector<Item>& Navigators() const { return _navigators; }
    float Length() const;

    /// False if there is no room left, or if it waits here already.
    bool AddNavigator(Navigator& navigator);
    /// The others move up. False if it does not wait here.
    bool RemoveNavigator(Navigator& navigator);

    FIELDS(Component, _waypoints, _distanceBetweenNavigators)

protected:
    void Tick() override;

private:
    struct Place {
        Vector3 position;
        Vector3 towardsHead;
    };
    Place PlaceAt(float progress) const;
    void MoveUp();

    std::vector<Ref<SceneObject>> _waypoints;
    float _distanceBetweenNavigators = 1;
    std::vector<Item> _navigators;
};
