/*
 * Plays an arrival where the companion grumbles beside the sleeping player, and once it is awake
 * points out the ship and some of the chests.
 */
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Cutscenes/ArrivalCutscene.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/CrewmateData.h"

/// Another boat is gone. A friend grumbles beside Kit until he wakes.
class Cutscene03Start : public ArrivalCutscene {
public:
    Cutscene03Start() : ArrivalCutscene(&CutsceneProgression::Cutscene03Start) {}

    FIELDS(ArrivalCutscene, _crewmateCardData, _targetPosition)

protected:
    Sequence PlaySequence() override {
        BeginInBlack();
        const Ref<CrewmateCharacter> companion = CheckCrewmate(_crewmateCardData);
        WashAshore(5, 4);
        Place(companion, _targetPosition);
        co_await Seconds(2);
        co_await FadeIn(1);
        co_await Seconds(1);
        // Awaited, unlike a shout meant to run beside other steps, so the second remark follows
        // the first.
        co_await Exclaim(companion, "<shake>...</shake>");
        co_await Exclaim(companion, "<shake>We should really \nbuild better boats...</shake>");
        co_await Seconds(1);
        co_await WakeUp();
        co_await Seconds(1);
        FaceEachOther(Player(), companion);
        co_await Seconds(1);
        co_await Say(companion, "Oh you're finally awake!");
        co_await Say(companion, "Our boat is broken again...");
        co_await Say(companion, "我们应该走得更快这次要修复它");
        co_await ShowShip();
        co_await Say(companion, "我看到了一些有趣的东西周围，你应该看看。");
        // The second and third are for later: they hide behind what cannot be reached yet.
        std::vector<Vector3> chests = Chests();
        // Clamps an index to the end of the list, so that short lists are cut without running past
        // them.
        const auto at = [&chests](std::size_t index) { return chests.begin() + long(std::min(index, chests.size())); };
        // Of five chests the first, fourth and fifth remain. Of two, at(3) becomes the end and the
        // first remains; with none the range is empty and nothing happens.
        chests.erase(at(1), at(3));
        co_await ShowAll(chests);
        co_await ShowPlayer();
        co_await Seconds(0.5f);
    }

private:
    Ref<CrewmateData> _crewmateCardData;
    Ref<SceneObject> _targetPosition;
};
COMPONENT(Cutscene03Start)
