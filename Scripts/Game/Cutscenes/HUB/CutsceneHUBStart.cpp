/*
 * Plays the opening talk on the home island. The scene waits until one chosen crewmate can be
 * found, stands him on a mark, and moves the camera between the buildings, the shop and the player
 * while he speaks. It runs as a coroutine: a step under co_await holds back the lines after it,
 * while a bare call such as Place lets the scene go on at once.
 */
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Cutscenes/Cutscene.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/CrewmateData.h"

/// Home at last, and everything is in ruins. A friend looks round, and has plans.
class CutsceneHUBStart : public Cutscene {
public:
    CutsceneHUBStart() : Cutscene(&CutsceneProgression::CutsceneHUBStart) {}

    FIELDS(Cutscene, _crewmateCardData, _buildings, _shop, _targetPosition)

protected:
    Sequence PlaySequence() override {
        // BeginInBlack comes after this wait, so the screen stays as it was until the crewmate is
        // found.
        co_await Until([this] { return bool(CheckCrewmate(_crewmateCardData)); });
        BeginInBlack();
        CutTo(-5.0f * Math::Forward);
        co_await Until([] { return !TheCrew().CrewmateAIs().empty(); });
        // Looked up again, since the first wait tested the result but kept nothing.
        const Ref<CrewmateCharacter> guide = CheckCrewmate(_crewmateCardData);
        Place(guide, _targetPosition);
        Show(Vector3(0), 4);
        co_await Seconds(2);
        Face(Player(), _targetPosition->Position());    // the warehouse is behind the player
        co_await FadeIn(1);
        co_await Say(guide, "我们做到了！");
        co_await Say(guide, "感谢安迪，我们可以在这个岛上休息");
        co_await Say(guide, "But we have to rebuild everything...");

        std::vector<Vector3> places;
        // The tour follows the order of this list; its entries must be set, as they are
        // dereferenced untested.
        for (const Ref<SceneObject>& building : _buildings) places.push_back(building->Position());
        co_await ShowAll(places);
        co_await Show(Vector3(0), 1);
        co_await Say(guide, "我们有很多工作要做！");
        co_await Say(guide, "我建议你帮助 Nate 建立他的事业");
        co_await Say(guide, "He will surely thank you \nwith attracting things!");
        co_await Show(_shop->Position(), 2);
        co_await Seconds(2);
        co_await Show(Player(), 1);
        co_await Say(guide, "First, look at the warehouse behind you");
        co_await Say(guide, "Each island you complete\n gives us resources");
        co_await Say(guide, "It's the only way to get resources\n on this island!");
    }

private:
    Ref<CrewmateData> _crewmateCardData;
    std::vector<Ref<SceneObject>> _buildings;
    Ref<SceneObject> _shop, _targetPosition;
};
COMPONENT(CutsceneHUBStart)
