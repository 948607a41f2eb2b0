/*
 * Plays a rescue with two gifts: the card set on this scene, then, after one more line, the
 * friend's own.
 */
#include "Scripts/Game/Cutscenes/RescueCutscene.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/CardData.h"

/// John is free, and has been keeping something safe.
class Cutscene03UnlockJohn : public RescueCutscene {
public:
    Cutscene03UnlockJohn() : RescueCutscene(&CutsceneProgression::Cutscene03JohnUnlock) {}

    FIELDS(RescueCutscene, _card)

protected:
    Sequence PlaySequence() override {
        co_await Meet();
        co_await Say(Friend(), "Oh thank you!");
        co_await Say(Friend(), "You must have already \nmet Andy, he's a good guy.");
        co_await Say(Friend(), "我看到你收集了这些");
        co_await Seconds(0.25f);
        co_await GiveCard(_card);
        co_await Say(Friend(), "对我来说就是这样！");
        // Not awaited, so the camera is sent back to the player while the second card is being
        // given.
        ShowPlayer();
        co_await GiveCard(OwnCard());
    }

private:
    Ref<CardData> _card;
};
COMPONENT(Cutscene03UnlockJohn)
