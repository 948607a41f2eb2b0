/*
 * Plays through the home level with a simulated thumb and checks building, deliveries, screens and
 * crew there. The fixture marks the introductions as seen and enters the level; the tests then
 * walk with StopAt, read the offered buttons as words and press them. Time moves in three ways:
 * Run plays on, Time::SkipDate moves the date under the running game, and Restart takes the
 * seconds that pass while the game is closed. Houses are looked up through Site again after a
 * restart or a change of level, because it searches the level that is current.
 */
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICardDeck.h"
#include "Scripts/Game/UI/UIInteractableButtons.h"
#include "Scripts/Game/UI/UIInventory.h"
#include "Scripts/Game/UI/UIShop.h"
#include "Scripts/Game/UI/UITownHall.h"
#include "Scripts/Game/UI/UIWorldMap.h"
#include "Scripts/Game/UI/WorldSpace/UITextPopup.h"
#include "Scripts/Game/UI/WorldSpace/UIWarehousePopup.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

constexpr int Hour = 3600;

Ref<ItemData> Item(const std::string& name) { return GameResources::Instance().GetData<ItemData>("ITEM." + name); }
Ref<CardData> Card(const std::string& name) { return GameResources::Instance().GetData<CardData>("CARD." + name); }
int Owned(const std::string& item) { return Belongings().Items().GetDataCount(Item(item)); }
// The name has to exist in the current level and belong to a building, as neither result is
// checked.
BuildingInteractable& Site(const std::string& name) {
    return *GameLevel::Current()->sceneObject().Find(name)->Get<BuildingInteractable>();
}
// Joins the enabled texts with single spaces. A screen with none gives an empty string, which the
// tests read as no button on offer.
std::string Words(const Component& part) {
    std::string words;
    for (const Text* text : part.AllInChildren<Text>()) {
        if (text->IsEnabled()) words += (words.empty() ? "" : " ") + text->Written();
    }
    return words;
}

/// The player comes home from the third island, and has been introduced to everybody.
class LanternCove : public testing::Test {
protected:
    LanternCove() {
        // The member player is built before this body runs. The introductions are marked as seen
        // before the level is entered, so that it starts with them already behind the player.
        CutsceneProgression& seen = Game::Instance().CutsceneProgression();
        seen.CutsceneHUBStart = seen.CutsceneHUBShop = seen.CutsceneHUBCard = seen.CutsceneHUBTownHall =
            seen.CutsceneHUBEnd = true;
        TutorialProgression& learned = Game::Instance().TutorialProgression();
        learned.UICardDeck01 = learned.UICardDeck02 = learned.UICrew01 = learned.UIWorldMap01 = true;
        Game::Instance().SetUnlockedExpeditionLevelCount(4);
        Game::Instance().SetCurrentLevel(GameResources::Instance().HUBLevel());
        player.Run(1);
    }

    /// What can be pressed there, after a moment.
    std::string StopAt(Vector2 place) {
        // ASSERT_TRUE cannot stand in a function that returns a value, so a walk that gets stuck
        // is reported and the test goes on from there.
        EXPECT_TRUE(player.WalkTo(place)) << "stuck at " << player.Place().x << ", " << player.Place().z;
        player.Lift();
        // Long enough for the buttons to appear, but too short for a screen to open by itself;
        // later tests rely on both.
        player.Run(0.2);
        return Words(GameUI::Instance().Screen<UIInteractableButtons>());
    }
    // Taps the first button on offer, so there has to be one: call it after StopAt has given a
    // word.
    void Press() { player.Tap(*GameUI::Instance().Screen<UIInteractableButtons>().GetInChildren<Button>()); }

    static constexpr Vector2 BeforeShop{15, 6.8f}, BeforeCardHouse{-15, 6.8f};
    Thumb player;
};

}    // namespace

TEST_F(LanternCove, BuildsOneHouseAtATimeFromWhatHasArrived) {
    EXPECT_EQ(Owned("Wood"), 200);
    EXPECT_EQ(Owned("Stone"), 160);
    EXPECT_EQ(StopAt(BeforeShop), "BUILD");
    Press();
    player.Run(0.2);
    // The shop costs 50 Wood and 40 Stone (200 - 50 and 160 - 40), taken when the work begins and
    // not when it ends.
    EXPECT_EQ(Owned("Wood"), 150);
    EXPECT_EQ(Owned("Stone"), 120);
    EXPECT_EQ(Words(GameUI::Instance().Screen<UIInteractableButtons>()), "");

    EXPECT_EQ(StopAt(BeforeCardHouse), "");
    const auto notice = GameUI::Instance().WorldSpaceTransform()->GetInChildren<UITextPopup>();
    ASSERT_TRUE(notice);
    EXPECT_EQ(notice->Text(), "One building already in progress");
    player.Run(20);
    EXPECT_TRUE(Site("Shop").IsBuild());
    // The player has stood here since before the shop was done, so the offer has to come by itself
    // when the work ends.
    EXPECT_EQ(Words(GameUI::Instance().Screen<UIInteractableButtons>()), "BUILD") << "without another step";
    // Leaves 150 - 120 = 30 Wood, too little for this house. No frame runs before the check, so
    // the button must go as soon as the items do.
    Belongings().RemoveItems(Item("Wood"), 120);
    EXPECT_EQ(Words(GameUI::Instance().Screen<UIInteractableButtons>()), "") << "it has been spent elsewhere";
}

TEST_F(LanternCove, GrowsOnWhileThePlayerIsAway) {
    Belongings().AddItems(Item("Wood"), 1000);
    Belongings().AddItems(Item("Stone"), 1000);
    ASSERT_EQ(StopAt({-15, 16.8f}), "BUILD") << "the sawmill";
    Press();
    // The sawmill takes 600 seconds, and the 100 spent away count towards them.
    player.Restart(100);
    EXPECT_NEAR(Site("Sawmill").BuildTimeLeft(), 600 - 100, 3);
    // Two hours backwards must neither lengthen nor shorten the work: 500 seconds remain.
    player.Restart(-7200);
    EXPECT_NEAR(Site("Sawmill").BuildTimeLeft(), 600 - 100, 6) << "the clock was set back";
    // A pause counts like a restart: 100 + 200 seconds are done, so about 300 remain.
    player->SetPaused(true);
    Time::SkipDate(200);
    player->SetPaused(false);
    EXPECT_NEAR(Site("Sawmill").BuildTimeLeft(), 600 - 300, 9);

    Belongings().AddCards(Card("Crane"), 1);
    const float left = Site("Sawmill").BuildTimeLeft();
    player.Run(4);
    // The card makes the work a quarter faster, so 4 played seconds take 5 off.
    EXPECT_NEAR(left - Site("Sawmill").BuildTimeLeft(), 4 * 1.25f, 0.1f) << "with a crane";
    Game::Instance().SetCurrentLevel(GameResources::Instance().ExpeditionLevels()[3]);
    player.Run(1);
    // About 295 seconds are left, so 300 spent on an expedition finish the house although its
    // level is not the current one.
    Time::SkipDate(300);
    Game::Instance().SetCurrentLevel(GameResources::Instance().HUBLevel());
    player.Run(1);
    EXPECT_TRUE(Site("Sawmill").IsBuild());
    EXPECT_EQ(StopAt(BeforeShop), "BUILD") << "all hands are free again";
}

TEST_F(LanternCove, TellsAtTheWarehouseWhatArrivesAndWhen) {
    const auto popup = GameLevel::Current()->GetInChildren<UIWarehousePopup>();
    EXPECT_FALSE(popup->IsEnabled());
    ASSERT_TRUE(player.WalkTo({3.4f, -12}));
    // These 32 characters hold the Wood, 200 of 10000 with 200 an hour, and the beginning of the
    // Stone. The size tag is part of the written text.
    EXPECT_EQ(Words(*popup).substr(0, 32), "200/10000 200<size=80%>/h 160/10");
    // The last digit is left open, as the walk has already taken a few seconds off the hour.
    EXPECT_NE(Words(*popup).find("Next Arrival: 59m 5"), std::string::npos) << Words(*popup);
    Site("Sawmill").InstantBuild();
    Belongings().AddItems(Item("Wood"), 9700);
    // Only the two full hours in 2.5 bring something. Wood would reach 200 + 9700 + 2 * 200 =
    // 10300 and stops at 10000, Stone goes from 160 to 480, and the sawmill adds 2 * 100 Plank.
    Time::SkipDate(2.5 * Hour);
    player.Run(4);
    EXPECT_EQ(Owned("Wood"), 10000) << "there is no room for more";
    EXPECT_EQ(Owned("Stone"), 3 * 160);
    EXPECT_EQ(Owned("Plank"), 2 * 100);
    EXPECT_NE(Words(*popup).find("200/10000 100<size=80%>/h"), std::string::npos) << "planks: " << Words(*popup);
    ASSERT_TRUE(player.WalkTo({0, 0}));
    EXPECT_FALSE(popup->IsEnabled());

    // Arrivals have to be reckoned from the new date. If the old one were kept, the hour skipped
    // below would bring nothing, and the next delivery would be some two days off.
    Time::SkipDate(-50 * Hour);
    player.Run(1);
    EXPECT_EQ(Owned("Stone"), 3 * 160) << "the clock was set back";
    Time::SkipDate(Hour);
    player.Run(1);
    EXPECT_EQ(Owned("Stone"), 4 * 160) << "and nobody waits for two days";
}

TEST_F(LanternCove, ShowsWhatAHouseOffersToWhoeverStopsThere) {
    GameUI& ui = GameUI::Instance();
    const struct {
        const char* house;
        Vector2 place;
        Component& screen;
    } Stops[]{
        {"CardHouse", BeforeCardHouse, ui.Screen<UICardDeck>()}, {"Shop", BeforeShop, ui.Screen<UIShop>()},
        {"TownHall", {0, 16.7f}, ui.Screen<UITownHall>()},       {"", {0, -13.4f}, ui.Screen<UIInventory>()},
        {"", {0, -23.5f}, ui.Screen<UIWorldMap>()},
    };
    for (const auto& [house, place, screen] : Stops) {
        if (*house) Site(house).InstantBuild();
        StopAt(place);
        // StopAt has waited 0.2 seconds, which is too short; the 0.5 that follow have to open the
        // screen.
        EXPECT_FALSE(screen.IsActive()) << house;
        player.Run(0.5);
        EXPECT_TRUE(screen.IsActive()) << house;
        const auto buttons = screen.AllInChildren<Button>();
        player.Tap(**std::find_if(buttons.begin(), buttons.end(), [](const Button* button) {
            return button->sceneObject().Name() == "Close";
        }));
        // The player still stands on the same spot, yet the screen must not open a second time.
        player.Run(2);
        EXPECT_FALSE(screen.IsActive()) << "once is enough";
    }
}

TEST_F(LanternCove, BuildsItsLighthouseInThreeStepsOnceItsCardIsFound) {
    constexpr Vector2 Below{0, 26.6f};
    const std::vector<std::pair<const char*, int>> costs[]{
        {{"Plank", 1500}, {"Brick", 1500}}, {{"Cloth", 1500}, {"Ingot", 1000}}, {{"Brick", 2500}, {"Ingot", 1500}}};
    // Stocks up for the three steps at once, Brick for instance with 1500 + 2500, so that only the
    // missing card can hold the work back. As the sums are exact, nothing may be left at the end.
    for (const auto& step : costs) {
        for (const auto& [item, count] : step) Belongings().AddItems(Item(item), count);
    }
    EXPECT_EQ(StopAt(Below), "");
    EXPECT_GT(Site("Lighthouse").sceneObject().Find("Board/Needs/Box")->Get<CanvasGroup>()->Alpha(), 0)
        << "one has to see that it is locked";
    Belongings().AddCards(Card("Lighthouse"), 1);
    for (const double hours : {2, 6, 12}) {
        EXPECT_EQ(StopAt(Below), "BUILD");
        Press();
        EXPECT_NEAR(Site("Lighthouse").BuildTimeLeft(), hours * Hour, 1);
        // Leaves about one hour of the step, whether it takes 2, 6 or 12.
        player.Restart((hours - 1) * Hour);
        const float left = Site("Lighthouse").BuildTimeLeft();
        // After 11 hours, a float that holds the elapsed 39600 seconds moves in steps of 1/256,
        // wider than a frame of 1/360. Frames added to it would each be rounded up, and these 720
        // would count as 2.8 seconds instead of 2.
        player.frameTime = 1 / 360.0f;
        player.Frames(2 * 360);
        player.frameTime = World::FrameTime;
        EXPECT_NEAR(left - Site("Lighthouse").BuildTimeLeft(), 2, 0.3f) << "however fast the screen, and long the work";
        // A day outlasts the hour that is left, so the next round finds this step done.
        player.Restart(24 * Hour);
    }
    EXPECT_TRUE(Site("Lighthouse").IsBuild());
    for (const char* item : {"Plank", "Brick", "Cloth", "Ingot"}) EXPECT_EQ(Owned(item), 0);

    const SceneObject& built = *Site("Lighthouse").sceneObject().Find("Built");
    EXPECT_TRUE(built.Find("Rank 1")->IsActive());
    // These come on top of the one card already owned. No frame runs between the upgrade and the
    // checks, so the ranks have to change with the upgrade itself.
    Belongings().AddCards(Card("Lighthouse"), 3);
    Belongings().AddGold(50);
    EXPECT_TRUE(Belongings().UpgradeCard(Card("Lighthouse")));
    EXPECT_TRUE(built.Find("Rank 2")->IsActive());
    EXPECT_FALSE(built.Find("Rank 1")->IsActive());
}

TEST_F(LanternCove, ShowsItsOrdersFromAfarWhileTheTownHallStands) {
    SceneObject& button = GameUI::Instance().TownHallButton()->sceneObject();
    // Switched off by hand, so that the check below can only pass if the game switches it on.
    button.SetActive(false);
    Site("TownHall").InstantBuild();
    player.Frame();
    EXPECT_TRUE(button.IsActive());
    Game::Instance().SetCurrentLevel(GameResources::Instance().ExpeditionLevels()[3]);
    player.Run(1);
    EXPECT_FALSE(button.IsActive());
}

TEST_F(LanternCove, HasNateBesideHisCounter) {
    Belongings().AddCards(Card("Nate"), 1);
    Site("Shop").InstantBuild();
    player.Restart();
    player.Run(1);
    CrewmateCharacter& nate = *GameResources::Instance().GetData<CrewmateData>("CREW.Nate")->InstantiatedCharacter();
    const Vector3 place = nate.Navigator()->Position();
    EXPECT_NEAR(place.x, 16.5f, 0.1f);
    EXPECT_NEAR(place.z, 7.5f, 0.1f);
    player.Run(10);
    EXPECT_EQ(nate.Navigator()->Position(), place);
}

TEST_F(LanternCove, OpensNothingBehindAScreenOrForAStranger) {
    Site("Shop").InstantBuild();
    const UIShop& shop = GameUI::Instance().Screen<UIShop>();
    StopAt(BeforeShop);
    // Comes within the short wait before the shop would open by itself, so the settings have to
    // hold it back.
    player.Tap(*GameUI::Instance().sceneObject().Find("HUD/Buttons/Settings")->Get<Button>());
    player.Run(1);
    EXPECT_FALSE(shop.IsActive());
    player.Tap(*GameUI::Instance().sceneObject().Find("Settings/Column/Close")->Get<Button>());

    Belongings().AddCards(Card("Nate"), 1);
    player.Run(1);
    Crew& crew = TheCrew();
    // From here on the body before the shop is no longer the player's, so its standing there must
    // not open the screen.
    crew.SetControlledCrewmate(GameResources::Instance().GetData<CrewmateData>("CREW.Nate"));
    crew.ApplyParty();
    player.Run(2);
    EXPECT_FALSE(shop.IsActive()) << "for the body that the player has left";
}
