/*
 * Plays a second washing ashore: the companion is put beside the sleeping player in the dark,
 * calls until it wakes, and then talks while the camera visits the ship and the chests.
 */
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Cutscenes/ArrivalCutscene.h"
#include "Scripts/Game/GameProfile.h"

/// The raft has not held. A friend wakes Kit, and they look round.
class Cutscene02Start : public ArrivalCutscene {
public:
    Cutscene02Start() : ArrivalCutscene(&CutsceneProgression::Cutscene02Start) {}

    FIELDS(ArrivalCutscene, _lilyStartPosition)

protected:
    Sequence PlaySequence() override {
        BeginInBlack();
        const Ref<CrewmateCharacter> companion = Companion();
        WashAshore(5, 4);
        Place(companion, _lilyStartPosition);
        // Still dark: the placement above is not awaited, and this second passes before anything
        // is seen.
        co_await Seconds(1);
        co_await FadeIn(1);
        co_await Seconds(1);
        // Call and shout start together, and waking follows one second later.
        Act(companion, "Call");
        Exclaim(companion, "<shake>WAKE UP !</shake>");
        co_await Seconds(1);
        co_await WakeUp();
        co_await Seconds(2);
        co_await Say(companion, "我们搁浅了...");
        co_await Say(companion, "Our boat is broken...");
        co_await ShowShip();
        co_await Say(companion, "我们需要找到一种修复它的方法");
        co_await Say(companion, "我们应该探索周围环境！");
        co_await ShowAll(Chests());
        co_await ShowPlayer();
        co_await Seconds(0.5f);
    }

private:
    Ref<SceneObject> _lilyStartPosition;
};
COMPONENT(Cutscene02Start)
