/*
 * Plays the first visit to the home level in one go: it walks after the arrow, taps the build
 * buttons and taps through scenes and screens, then compares what the player owns and which
 * buttons have appeared. Watch leaves and restarts the game with growing patience until the flag
 * of a scene is set, and TapThrough does the tapping for it. The steps of the test depend on their
 * order, since each building is paid from what came before and leads to the next scene.
 */
#include "Engine/Interface/Control.h"
#include "Scripts/Game/AidArrow.h"
#include "Scripts/Game/Cutscenes/Cutscene.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICardDeck.h"
#include "Scripts/Game/UI/UIInteractableButtons.h"
#include "Scripts/Game/UI/UIInventory.h"
#include "Scripts/Game/UI/UIRewards.h"
#include "Scripts/Game/UI/UIShop.h"
#include "Scripts/Game/UI/UITownHall.h"
#include "Scripts/Game/UI/UITutorialInteractiveStep.h"
#include "Scripts/Game/UI/UIWorldMap.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

GameUI& UI() { return GameUI::Instance(); }

/// Comes home from the third island, follows the arrow, and does what scenes and screens ask for.
class Homecomer : public Thumb {
public:
    Homecomer() : Thumb(true) { BeginAt("LanternCove"); }

    /// Sees the scene that begins now, or then, after it was left again and again, ever later:
    /// in good order, or killed.
    void Watch(
        bool CutsceneProgression::*scene, const std::function<void()>& begin = [] {}) {
        (*this)->SetPaused(true);
        (*this)->SetPaused(false);
        // Asks for the game anew at each call, so the answer stays right after Restart.
        const auto isOver = [scene] { return Game::Instance().CutsceneProgression().*scene; };
        bool isKilled = false;
        // The patience grows from 0.7 to 2.1, 6.3, 18.9, 56.7 and 170.1 seconds. If the seventh
        // try, with 510.3, does not end it either, the limit of 200 fails the test.
        for (double moment = 0.7;; moment *= 3) {
            // Repeated in each round, because a restart puts the player back before the event that
            // sets the scene off.
            begin();
            Run(0.6);
            ASSERT_FALSE(Cutscene::CanStart()) << "nothing happens after it was left at " << moment / 3;
            // The flag may be set while a screen is still open, so either sign ends the loop, and
            // the last check below gives that screen three more seconds.
            if (TapThrough(moment) || isOver()) break;
            ASSERT_LT(moment, 200) << "it never ends";
            isKilled = !isKilled;
            // Every other interruption, beginning with the first, is a kill; the rest are plain
            // restarts.
            if (isKilled) Game::Instance().Quit(true);
            Restart();
        }
        EXPECT_TRUE(isOver());
        EXPECT_TRUE(TapThrough(3)) << "the screen that it leads to";
    }

    void FollowArrow() {
        // Gives the arrow time to turn to its next target after whatever was done last.
        Run(1.1);
        const Ref<SceneObject> target = Game::Instance().AidArrow()->CurrentTarget();
        ASSERT_TRUE(target);
        StopAt({target->Position().x, target->Position().z});
    }
    /// Anew in each run of the game.
    bool IsSentToWarehouse() {
        Run(1.1);
        const Ref<SceneObject> target = Game::Instance().AidArrow()->CurrentTarget();
        return target && target->Parent()->Name() == "Warehouse";
    }
    void VisitWarehouse() {
        FollowArrow();
        Run(1.5);
        EXPECT_TRUE(UI().Screen<UIInventory>().IsActive());
        EXPECT_TRUE(TapThrough(3));
    }
    void StopAt(Vector2 place) {
        WalkTo(place);    // a scene may begin on the way
        // The tolerance of 3 units lets a walk pass that a scene has cut short near its goal.
        ASSERT_LT(glm::distance(Place(), Vector3(place.x, 0, place.y)), 3)
            << "on the way to " << place.x << ", " << place.y;
        Lift();
        Run(0.2);
    }
    Ref<Button> ButtonHere() const { return UI().Screen<UIInteractableButtons>().GetInChildren<Button>(); }
    void Build(double seconds) {
        ASSERT_TRUE(ButtonHere());
        Tap(*ButtonHere());
        Run(seconds);
    }
    /// For so many seconds at most. True if the player is free again by then.
    bool TapThrough(double seconds) {
        // Taps before it asks, so there is one tap even when the player is free already.
        for (const double end = Time::Now() + seconds; Time::Now() < end;) {
            TapWhatIsNext();
            Run(0.25);
            if (Cutscene::CanStart()) return true;
        }
        return false;
    }

private:
    void TapWhatIsNext() {
        // The lesson goes first, then a closing button on an active screen, and only then the
        // middle of the screen, which moves spoken lines on.
        if (const auto lesson = UI().Screen<UICardDeck>().GetInChildren<UITutorialInteractiveStep>()) {
            return Tap(*lesson);
        }
        for (Component* screen : std::initializer_list<Component*>{
                 &UI().Screen<UIRewards>(), &UI().Screen<UICardDeck>(), &UI().Screen<UIShop>(),
                 &UI().Screen<UITownHall>(), &UI().Screen<UIInventory>(), &UI().Screen<UIWorldMap>()}) {
            if (!screen->IsActive()) continue;
            for (const Button* button : screen->AllInChildren<Button>()) {
                const std::string& name = button->sceneObject().Name();
                // Other buttons are left alone, so tapping through never buys or builds anything
                // by accident.
                if (name == "Continue" || name == "Close") return Tap(*button);
            }
        }
        Touches::Press(0, Screen::Size() * 0.5f);
        Frame();
        // No frame follows here; the release is seen in the Run that TapThrough does next.
        Touches::Release(0, Screen::Size() * 0.5f);
    }
};

int Owned(const char* item) {
    return Belongings().Items().GetDataCount(GameResources::Instance().GetData<ItemData>(std::string("ITEM.") + item));
}

}    // namespace

TEST(FirstVisitHome, LeadsFromTheWarehouseToTheSea) {
    using Seen = CutsceneProgression;
    constexpr Vector2 BeforeCardHouse{-15, 6.8f}, BeforeTownHall{0, 16.8f};
    Homecomer player;
    player.Watch(&Seen::CutsceneHUBStart);

    player.VisitWarehouse();
    player.StopAt(BeforeCardHouse);
    EXPECT_FALSE(player.ButtonHere()) << "the shop comes first";
    player.FollowArrow();
    player.Build(20);
    player.Watch(&Seen::CutsceneHUBShop);
    EXPECT_TRUE(UI().ShopButton()->IsActive());

    player.StopAt(BeforeCardHouse);
    player.Build(45);
    player.Watch(&Seen::CutsceneHUBCard);
    const auto pickaxe = GameResources::Instance().GetData<CardData>("CARD.Pickaxe");
    // Rank 2 with no card left over: a gift handed out twice by a restarted scene would show up as
    // a spare card.
    EXPECT_EQ(Belongings().GetCardRank(pickaxe), 2);
    EXPECT_EQ(Belongings().Cards().GetDataCount(pickaxe), 0);
    // Gifts and prices have to count once each, however often Watch began the scenes again. That
    // leaves 110 gold, and 260 wood below.
    EXPECT_EQ(Belongings().Gold(), 100 + 60 - 50);
    EXPECT_EQ(Owned("Wood"), 200 - 50 - 40 + 150);

    player.StopAt(BeforeTownHall);
    player.Build(60);
    player.Watch(&Seen::CutsceneHUBTownHall);
    EXPECT_TRUE(UI().TownHallButton()->IsActive());

    EXPECT_FALSE(UI().WorldMapButton()->IsActive());
    // After a restart the arrow may point to the warehouse first, and it leads on to this scene
    // only when that visit is done.
    player.Watch(&Seen::CutsceneHUBEnd, [&player] {
        if (player.IsSentToWarehouse()) player.VisitWarehouse();
        player.FollowArrow();
    });
    EXPECT_TRUE(UI().WorldMapButton()->IsActive());
    player.Run(1);
    EXPECT_FALSE(Game::Instance().AidArrow()->CurrentTarget());
    // Walking there is enough to open the map; nothing is tapped.
    player.StopAt({0, -23.5f});
    player.Run(0.5);
    EXPECT_TRUE(UI().Screen<UIWorldMap>().IsActive());
}
