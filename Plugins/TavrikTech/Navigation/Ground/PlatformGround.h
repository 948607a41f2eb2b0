#pragma once
#include "Plugins/TavrikTech/Navigation/Ground/GroundBehaviourDetector.h"

class Navigator;

/// Carries along those who stand on it. Turning, it leaves them as they are.
class PlatformGround : public Component, public IGroundBehaviour {
public:
    bool HasCharacter() const { return !_navigatorsInContact.empty(); }

    std::unique_ptr<IGroundBehaviourHandler> CreateHandler(SceneObject& character) override;

    FIELDS(Component)

protected:
    void OnCreated() override { SetEnabled(false); }    // until somebody steps on it
    void OnActivated() override { _lastPosition = sceneObject().Position(); }
    void LateTick() override;
    void OnDestroyed() override;

private:
    class Handler;
    bool IsNear(Vector3 feet) const;
    void RegisterNavigator(const Ref<Navigator>& navigator);
    void UnregisterNavigator(const Ref<Navigator>& navigator);
    Sequence UnregisterSequence(Ref<Navigator> navigator);

    std::vector<Ref<Navigator>> _navigatorsInContact;
    Vector3 _lastPosition{0};
};
