/*
 * Plays the arrival on shore: the player lies there in the dark, wakes slowly, and the camera goes
 * to a prisoner who calls.
 */
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Cutscenes/ArrivalCutscene.h"
#include "Scripts/Game/GameProfile.h"

/// Washed ashore, Kit comes to and hears a call for help.
class Cutscene01Start : public ArrivalCutscene {
public:
    Cutscene01Start() : ArrivalCutscene(&CutsceneProgression::Cutscene01Start) {}

    FIELDS(ArrivalCutscene)

protected:
    Sequence PlaySequence() override {
        BeginInBlack();
        WashAshore(30, 10);
        co_await FadeIn(1);
        co_await Seconds(7.5f);
        co_await WakeUp();
        co_await Seconds(2);

        const Ref<CrewmateCharacter> prisoner = WhoWaits();
        // With nobody waiting the scene ends here, before the camera has left the player.
        if (!prisoner) co_return;
        co_await Show(prisoner->sceneObject().Position(), 2);
        // Gesture and cry are not awaited, so they share the two seconds below.
        Act(prisoner, "Call");
        Exclaim(prisoner, "<shake>Help !</shake>");
        co_await Seconds(2);
        co_await ShowPlayer();
        co_await Seconds(0.5f);
    }
};
COMPONENT(Cutscene01Start)
