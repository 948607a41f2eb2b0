#include "Engine/Interface/Control.h"
#include "Scripts/Game/Camera/GameCamera.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Cutscenes/Cutscene.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/UnlockableTileInteractable.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

/// Somebody who watches the scenes of the real islands, and taps from line to line.
class Audience : public Thumb {
public:
    Audience() : Thumb(true) {}

    /// Until the player is free again. False if that takes too long.
    bool WatchToTheEnd() { return Watch(100); }
    /// For so many seconds at most.
    bool Watch(double seconds) {
        for (const double end = Time::Now() + seconds; Time::Now() < end;) {
            Touches::Press(0, Screen::Size() * 0.5f);
            Frame();
            Touches::Release(0, Screen::Size() * 0.5f);
            Run(0.25);
            if (Cutscene::CanStart()) return true;
        }
        return false;
    }
    CutsceneProgression& Seen() const { return Game::Instance().CutsceneProgression(); }
};

void ExpectFreedom(Audience& player) {
    EXPECT_TRUE(GameCamera::Instance().IsTrackingPlayer());
    EXPECT_FALSE(Game::Instance().Player()->Character()->DisableInteractions());
    player.Run(1);
    EXPECT_EQ(GameUI::Instance().FadeScreenAlpha(), 0);
    const Vector3 before = player.Place();
    for (int frame = 0; frame < 30; ++frame) player.Push({0.7f, -0.7f});
    EXPECT_GT(glm::distance(player.Place(), before), 0.5f);
    player.Lift();
}

}    // namespace

TEST(IslandScenes, BeginWithKitOnTheShore) {
    Audience player;
    EXPECT_TRUE(GameUI::Instance().InCinematicMode());
    for (const double moment : {0.5, 5.0, 9.0, 13.0}) {
        player.Run(moment);
        EXPECT_FALSE(player.Seen().Cutscene01Start);
        player.Restart();    // somebody is called to supper
        EXPECT_TRUE(GameUI::Instance().InCinematicMode());
    }
    EXPECT_TRUE(player.WatchToTheEnd());
    player.Run(0.1);
    EXPECT_TRUE(player.Seen().Cutscene01Start);
    ExpectFreedom(player);
    player.Restart();
    EXPECT_TRUE(Cutscene::CanStart());
}

TEST(IslandScenes, LilyThanksOnceAndGivesOneCard) {
    Audience player;
    player.Seen().Cutscene01Start = true;
    player.Restart();
    GameLevel::Current()->Tiles()[0]->PlayUnlock(true);
    GameLevel::Current()->Pieces<BuildingInteractable>()[0]->InstantBuild();
    player.Run(1);
    ASSERT_TRUE(GameUI::Instance().InCinematicMode());
    for (double moment = 0.5; !player.Watch(moment); moment += 1) {
        player.Restart();
        ASSERT_FALSE(Cutscene::CanStart()) << "after it was left at " << moment;
    }
    player.Run(0.1);
    EXPECT_TRUE(player.Seen().Cutscene01LilyUnlock);
    EXPECT_TRUE(GameUI::Instance().CardDeckButton()->sceneObject().IsActive());
    const auto lily = GameResources::Instance().GetData<CrewmateData>("CREW.Lily");
    const PlayerInventory& cards = Game::Instance().Player()->Inventory();
    EXPECT_EQ(cards.GetCardRank(lily->Card()), 1);
    EXPECT_EQ(cards.Cards().GetDataCount(lily->Card()), 0) << "copies left over";
    EXPECT_TRUE(lily->InstantiatedCharacter()->AI()->IsEnabled());
    ExpectFreedom(player);
    player.Restart();
    EXPECT_TRUE(Cutscene::CanStart());
}
