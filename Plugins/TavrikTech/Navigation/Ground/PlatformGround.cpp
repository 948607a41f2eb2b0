/*
 * Moves its riders by the same way the platform itself has made since the last LateTick, with
 * their gravity switched off meanwhile. A handler for each character registers it on entering and,
 * on leaving, either releases it at once or after a short delay that a hop can outlast. The
 * platform is enabled only while it has riders.
 */
#include "Plugins/TavrikTech/Navigation/Ground/PlatformGround.h"

#include "Engine/Physics/Collider.h"
#include "Plugins/TavrikTech/Navigation/Navigator.h"

COMPONENT(PlatformGround)

namespace {
constexpr float ReleaseTime = 0.1f, HopLength = 1;    // a hop does not end the ride
}

class PlatformGround::Handler : public GroundBehaviourHandler<PlatformGround> {
public:
    explicit Handler(Ref<Navigator> navigator) : _navigator(std::move(navigator)) {}

protected:
    void OnEnter(PlatformGround& platform) override {
        if (!_navigator) return;
        // Back on the same platform within 0.1 seconds, the body is still registered. A second
        // entry in the list would make LateTick move it twice as far.
        const bool isStillOnIt = _leaving.IsRunning() && _platform.Get() == &platform;
        // The old platform has to let go first: that turns gravity on, and registering with the
        // new one turns it off again.
        if (_leaving.IsRunning() && !isStillOnIt && _platform) _platform->UnregisterNavigator(_navigator);
        _leaving.Stop();
        _platform = platform;
        if (!isStillOnIt) platform.RegisterNavigator(_navigator);
    }
    void OnExit(PlatformGround* platform) override {
        if (!platform || !_navigator.IsSet()) return;
        // It would drag whoever has been put elsewhere into the ground there.
        if (_navigator && !platform->IsNear(_navigator->Position())) return platform->UnregisterNavigator(_navigator);
        // Nobody owns it: it also has to release those who are switched off meanwhile.
        _leaving.Start(platform->UnregisterSequence(_navigator), nullptr);
    }

private:
    Ref<Navigator> _navigator;
    Ref<PlatformGround> _platform;
    SequenceHandle _leaving;
};

std::unique_ptr<IGroundBehaviourHandler> PlatformGround::CreateHandler(SceneObject& character) {
    return std::make_unique<Handler>(character.Get<Navigator>());
}

bool PlatformGround::IsNear(Vector3 feet) const {
    const Ref<Collider> collider = Get<Collider>();
    // Measured from the nearest point of the bounds: feet 0.4 above the top are near, feet 3 away
    // are not. Without a collider nobody is near.
    return collider && glm::distance(collider->WorldBounds().ClosestPoint(feet), feet) < HopLength;
}

void PlatformGround::RegisterNavigator(const Ref<Navigator>& navigator) {
    navigator->SetUseGravity(false);
    _navigatorsInContact.push_back(navigator);
    // For the first rider this leads to OnActivated, which renews _lastPosition. Otherwise the
    // rider would be moved by all the way the platform made while empty.
    SetEnabled(true);
}

void PlatformGround::UnregisterNavigator(const Ref<Navigator>& navigator) {
    if (navigator) navigator->SetUseGravity(true);
    std::erase(_navigatorsInContact, navigator);
    if (_navigatorsInContact.empty()) SetEnabled(false);
}

Sequence PlatformGround::UnregisterSequence(Ref<Navigator> navigator) {
    co_await Seconds(ReleaseTime);
    if (IsAlive()) UnregisterNavigator(navigator);
}

void PlatformGround::LateTick() {
    // A platform that went from x = 2 to x = 2.5 moves each rider by 0.5, wherever on it they
    // stand.
    const Vector3 way = sceneObject().Position() - _lastPosition;
    if (way == Vector3(0)) return;
    _lastPosition = sceneObject().Position();
    for (const Ref<Navigator>& navigator : _navigatorsInContact) {
        if (navigator) navigator->SetPosition(navigator->Position() + way);
    }
}

void PlatformGround::OnDestroyed() {
    // UnregisterSequence does nothing once the platform is gone, so gravity has to come back here.
    for (const Ref<Navigator>& navigator : _navigatorsInContact) {
        if (navigator) navigator->SetUseGravity(true);
    }
}
