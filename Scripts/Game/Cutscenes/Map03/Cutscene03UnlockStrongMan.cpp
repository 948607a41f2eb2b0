/*
 * Plays the thanks of a freed crewmate, and opens the crew screen for use. The talk itself gives
 * no card; what the player gains comes from OnPlayed.
 */
#include "Scripts/Game/Cutscenes/RescueCutscene.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICrew.h"

/// Andy is free, and at everybody's service. Now there is a party to choose.
class Cutscene03UnlockStrongMan : public RescueCutscene {
public:
    Cutscene03UnlockStrongMan() : RescueCutscene(&CutsceneProgression::Cutscene03StrongMan) {}

    FIELDS(RescueCutscene)

protected:
    Sequence PlaySequence() override {
        co_await Meet();
        co_await Say(Friend(), "Hey buddy, thank you!");
        co_await Say(Friend(), "You seem to need a strong \nperson to support you.");
        co_await Say(Friend(), "You're lucky, I'm here!");
        co_await Say(Friend(), "So don't worry, \nlet me carry, or cut stuff.");
        co_await Say(Friend(), "我在找人");
        co_await Say(Friend(), "You seem like a confident \nperson buddy, I like that.");
        co_await Say(Friend(), "让我们重建村庄,我跟你说了！");
        co_await Seconds(0.5f);
    }
    // Kept apart from PlaySequence, so the talk can be changed without touching what it unlocks.
    void OnPlayed() override { GameUI::Instance().Screen<UICrew>().SetEnabled(true); }
};
COMPONENT(Cutscene03UnlockStrongMan)
