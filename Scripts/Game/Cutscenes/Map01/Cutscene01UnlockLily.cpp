/*
 * Plays the thanks of a freed crewmate: Meet waits for him and brings the two together, then come
 * two lines, a look at the ship, and his own card.
 */
#include "Scripts/Game/Cutscenes/RescueCutscene.h"
#include "Scripts/Game/GameProfile.h"

/// Lily is free, and has a plan.
class Cutscene01UnlockLily : public RescueCutscene {
public:
    Cutscene01UnlockLily() : RescueCutscene(&CutsceneProgression::Cutscene01LilyUnlock) {}

    FIELDS(RescueCutscene)

protected:
    Sequence PlaySequence() override {
        co_await Meet();
        co_await Say(Friend(), "谢谢你！");
        co_await Say(Friend(), "让我们造一条船去,离开这里！");
        co_await ShowShip();
        co_await GiveCard(OwnCard());
    }
};
COMPONENT(Cutscene01UnlockLily)
