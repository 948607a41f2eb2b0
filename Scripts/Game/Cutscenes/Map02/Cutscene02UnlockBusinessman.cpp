/*
 * Plays a rescue that ends in a gift. After Meet the friend speaks, hands over a card, and then
 * tells what it does, so the last lines make sense only after GiveCard.
 */
#include "Scripts/Game/Cutscenes/RescueCutscene.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/CardData.h"

/// Nate is free, and still has something to give.
class Cutscene02UnlockBusinessman : public RescueCutscene {
public:
    Cutscene02UnlockBusinessman() : RescueCutscene(&CutsceneProgression::Cutscene02BusinessmanUnlock) {}

    FIELDS(RescueCutscene, _card)

protected:
    Sequence PlaySequence() override {
        co_await Meet();
        co_await Say(Friend(), "谢谢你！终于自由了！");
        co_await Say(Friend(), "Luckily my stuff is intact.");
        co_await Say(Friend(), "我知道，我可能还年轻，但是");
        co_await Say(Friend(), "And to thank you, I'll \ngive you something special!");
        co_await Seconds(0.5f);
        // The card set on this scene, not the friend's own from OwnCard().
        co_await GiveCard(_card);
        co_await Say(Friend(), "多亏了这个你可以游泳，很酷不是吗？");
        co_await Say(Friend(), "我会有更多的卡片");
    }

private:
    Ref<CardData> _card;
};
COMPONENT(Cutscene02UnlockBusinessman)
