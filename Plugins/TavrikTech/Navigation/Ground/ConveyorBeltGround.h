#pragma once
#include "Plugins/TavrikTech/Navigation/Ground/GroundBehaviourDetector.h"

class Navigator;

/// Pushes those who stand on it.
class ConveyorBeltGround : public Component, public IGroundBehaviour {
public:
    std::unique_ptr<IGroundBehaviourHandler> CreateHandler(SceneObject& character) override;

    FIELDS(Component, _velocity)

private:
    class Handler;
    Sequence PushSequence(Ref<Navigator> navigator);

    Vector3 _velocity = Math::Forward;    // turns with the belt
};
