/*
 * Plays an arrival without a companion: the player's own face and exclamations, then a tour of
 * sights.
 */
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Cutscenes/ArrivalCutscene.h"
#include "Scripts/Game/GameProfile.h"

/// Snow on cliffs, and somebody far up.
class Cutscene04Start : public ArrivalCutscene {
public:
    Cutscene04Start() : ArrivalCutscene(&CutsceneProgression::Cutscene04Start) {}

    FIELDS(ArrivalCutscene)

protected:
    Sequence PlaySequence() override {
        BeginInBlack();
        ShowFace();
        co_await Seconds(1);
        co_await FadeIn(1);
        Exclaim(Player(), "...");
        co_await Seconds(3);
        co_await Exclaim(Player(), "<size=64><shake>!</shake></size>");

        std::vector<Vector3> sights = Chests();
        // Five chests are cut to three, while two stay two; a bare resize to three would add a
        // place where no chest is.
        sights.resize(std::min(sights.size(), MostChests));
        if (const Ref<CrewmateCharacter> prisoner = WhoWaits()) {
            // Put in after the cut, so he comes first and takes no chest's place: four stops at
            // most.
            sights.insert(sights.begin(), prisoner->sceneObject().Position());
        }
        co_await ShowAll(sights);
        co_await ShowPlayer();
    }

private:
    static constexpr std::size_t MostChests = 3;
};
COMPONENT(Cutscene04Start)
