/*
 * Gives a character a steady push for as long as it stands on the belt: entering starts
 * PushSequence, leaving stops it.
 */
#include "Plugins/TavrikTech/Navigation/Ground/ConveyorBeltGround.h"

#include "Plugins/TavrikTech/Navigation/Navigator.h"

COMPONENT(ConveyorBeltGround)

class ConveyorBeltGround::Handler : public GroundBehaviourHandler<ConveyorBeltGround> {
public:
    explicit Handler(Ref<Navigator> navigator) : _navigator(std::move(navigator)) {}

protected:
    void OnEnter(ConveyorBeltGround& belt) override { _push.Start(belt.PushSequence(_navigator), &belt); }
    void OnExit(ConveyorBeltGround*) override { _push.Stop(); }

private:
    Ref<Navigator> _navigator;
    SequenceHandle _push;
};

std::unique_ptr<IGroundBehaviourHandler> ConveyorBeltGround::CreateHandler(SceneObject& character) {
    return std::make_unique<Handler>(character.Get<Navigator>());
}

Sequence ConveyorBeltGround::PushSequence(Ref<Navigator> navigator) {
    while (IsEnabled() && navigator) {
        // Added to the velocity rather than set, so that other pushes of the same frame survive.
        // The navigator uses velocity up, so it has to come anew each frame. Once the loop has
        // found the belt disabled it is over, and only a new OnEnter starts it again.
        navigator->SetVelocity(navigator->Velocity() + sceneObject().Rotation() * _velocity);
        co_await NextFrame();
    }
}
