/*
 * Keeps the dock inactive until the shop scene has been played and the player comes near, then
 * lets Lily explain it. OnPlayed activates the dock, so a scene that breaks off leaves it closed
 * and plays again on a later visit.
 */
#include "Plugins/TavrikTech/Utils/Vector3Utils.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Cutscenes/Cutscene.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/CrewmateData.h"

/// The way back to the islands, and to new ones. It opens once Lily has explained it.
class CutsceneHUBDock : public Cutscene {
public:
    // The flag is CutsceneHUBEnd, unlike the name of the class.
    CutsceneHUBDock() : Cutscene(&CutsceneProgression::CutsceneHUBEnd) {}

    FIELDS(Cutscene, _lilyCardData, _dock, _playerWarpPosition, _lilyPosition01, _lilyPosition02)

protected:
    Sequence PlaySequence() override {
        _dock->SetActive(false);
        co_await Until([] { return Game::Instance().CutsceneProgression().CutsceneHUBShop; });
        co_await Until([this] {
            // Both are asked in the same moment. If Begin alone waited for quiet, the player could
            // have walked away from the dock by then.
            return Vector3Utils::SqrDistance(Player()->sceneObject().Position(), _dock->Position()) <= SqrNear &&
                   CanStart();
        });
        co_await Begin();
        // Before the first direction to Player(), which returns whoever is controlled at that
        // moment.
        co_await SwapToMainCharacter();
        const Ref<CrewmateCharacter> lily = CheckCrewmate(_lilyCardData);
        co_await Place(lily, _lilyPosition01);
        co_await Show(lily, 3);
        co_await Seconds(2);
        co_await Say(lily, "我明白了，你找到了港口。");
        // Awaited, so that the warp's rotation does not override the turn to the dock below.
        co_await Place(Player(), _playerWarpPosition);
        co_await WalkTo(lily, _lilyPosition02, 2);
        Face(Player(), _dock->Position());
        co_await Say(lily, "With it you can explore new \nislands and revisit old ones !");
        co_await Say(lily, "For that, nothing could \nbe simpler, you just have to \nchoose an island and a crew!");
        co_await Exclaim(lily, "我很想再去..");
        co_await Seconds(0.5f);
        co_await Show(Player(), 1);
    }
    void OnPlayed() override { _dock->SetActive(true); }

private:
    // A squared distance, about 2.65 units. An offset of (2, 0, 1.5) gives 6.25 and is near; (2,
    // 0, 2) gives 8 and is not.
    static constexpr float SqrNear = 7;

    Ref<CrewmateData> _lilyCardData;
    Ref<SceneObject> _dock, _playerWarpPosition, _lilyPosition01, _lilyPosition02;
};
COMPONENT(CutsceneHUBDock)
