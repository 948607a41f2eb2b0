/*
 * Plays a rescue whose talk depends on whether somebody else still waits to be freed.
 */
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Cutscenes/RescueCutscene.h"
#include "Scripts/Game/GameProfile.h"

/// Troy is free, and thinks of his friend.
class Cutscene02UnlockTroy : public RescueCutscene {
public:
    Cutscene02UnlockTroy() : RescueCutscene(&CutsceneProgression::Cutscene02TroyUnlock) {}

    FIELDS(RescueCutscene)

protected:
    Sequence PlaySequence() override {
        co_await Meet();
        co_await Say(Friend(), "谢谢，你是救命恩人！");
        // If nobody waits, the plea and the camera's trip are left out. Both branches return to
        // the player before the card is given.
        if (const Ref<CrewmateCharacter> prisoner = WhoWaits()) {
            co_await Say(Friend(), "My friend is also \nstuck on this island...");
            co_await Show(prisoner->sceneObject().Position(), 1.5f);
            co_await Seconds(1);
            co_await ShowPlayer();
            co_await Say(Friend(), "You should go help him, \nhe could surely help \nyou with your cards!");
        } else {
            co_await ShowPlayer();
        }
        co_await GiveCard(OwnCard());
    }
};
COMPONENT(Cutscene02UnlockTroy)
