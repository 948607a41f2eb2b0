#pragma once
#include "Plugins/TavrikTech/Navigation/NavigationOffMeshLink.h"

class PlatformGround;

/// A platform between two landings. It leaves soon after somebody steps on it, and comes to those who wait.
/// While it is empty, it stays on the player's side.
class Elevator : public NavigationOffMeshLink {
public:
    const Ref<SceneObject>& ClosestWaypointToPosition(Vector3 position) const;
    const Ref<SceneObject>& FarthestWaypointToPosition(Vector3 position) const;

    FIELDS(NavigationOffMeshLink, _waypointA, _waypointB, _averageSpeed)

protected:
    void OnCreated() override;
    void Tick() override;
    void OnDestroyed() override;

    Sequence OnLinkEnteredCoroutine(Ref<CharacterControllerNavigator> navigator, Ref<SceneObject> entry,
                                    Ref<SceneObject> exit) override;
    void OnLinkExited(CharacterControllerNavigator& navigator) override;

private:
    struct Passenger {
        Ref<CharacterControllerNavigator> navigator;
        Ref<Component> driver;    // disabled for the ride
        bool isBoarding = false;
    };
    void TakeOver(const Ref<CharacterControllerNavigator>& navigator);
    /// The platform waits for those who are.
    void SetIsBoarding(const Ref<CharacterControllerNavigator>& navigator, bool isBoarding);

    bool IsPlatformAt(const Ref<SceneObject>& waypoint) const;
    void MovePlatformToWaypoint(const Ref<SceneObject>& waypoint);
    void OnMoveTweenComplete();

    Ref<SceneObject> _waypointA, _waypointB;
    float _averageSpeed = 5;

    Ref<PlatformGround> _platformGround;
    std::vector<Passenger> _passengers;
    float _timeLeftToMove = 0, _timeLeftForMoveToPlayer = 0;
    double _latestMoveTweenCompleteTime = -Math::Infinity;
    bool _isMoving = false;
};
