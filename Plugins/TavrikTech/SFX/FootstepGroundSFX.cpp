/*
 * Makes a handler for a character, which gives the character's AudioSourcePlus the clips of the
 * ground it enters. The handler looks for that source once, when it is made, and does nothing for
 * a character without a FootstepSourceSFX.
 */
#include "Plugins/TavrikTech/SFX/FootstepGroundSFX.h"

#include "Engine/Audio/AudioClip.h"
#include "Plugins/TavrikTech/Audio/AudioSourcePlus.h"
#include "Plugins/TavrikTech/SFX/FootstepSourceSFX.h"

COMPONENT(FootstepGroundSFX)

namespace {

/// Gives a character the sounds of the ground that it stands on.
class Handler final : public GroundBehaviourHandler<FootstepGroundSFX> {
public:
    explicit Handler(const SceneObject& character) {
        if (character.Get<FootstepSourceSFX>()) _audioSourcePlus = character.Get<AudioSourcePlus>();
    }

private:
    void OnEnter(FootstepGroundSFX& ground) override {
        if (_audioSourcePlus) _audioSourcePlus->AudioClips = ground.AudioClips;
    }
    void OnExit(FootstepGroundSFX*) override {
        // The exit from the old ground has to come before the entry to the new one, or this
        // empties the clips just given.
        if (_audioSourcePlus) _audioSourcePlus->AudioClips.clear();
    }

    Ref<AudioSourcePlus> _audioSourcePlus;
};

}    // namespace

std::unique_ptr<IGroundBehaviourHandler> FootstepGroundSFX::CreateHandler(SceneObject& character) {
    return std::make_unique<Handler>(character);
}
