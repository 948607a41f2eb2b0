/*
 * Tests for loading the raft and sailing it to another island. The fixture builds the raft at
 * once, and its helpers walk the player to the beach, read what is still missing and see which
 * button is offered. Goods go aboard while the player stands there, and the button appears once
 * the cargo is complete and Lily has been freed. Save and Kill together replay a sudden end at a
 * chosen moment, so the tests can check that goods, crew and progress survive it.
 */
#include "Scripts/Game/Interactable/ShipInteractable.h"

#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Engine/System/Files.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Cutscenes/Cutscene.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/UI/UIAppRatingRequestPopup.h"
#include "Scripts/Game/UI/UIInteractableButtons.h"
#include "Scripts/Game/UI/WorldSpace/UIItemsNeeded.h"
#include "Tests/Scripts/Game/TestGame.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

/// Fernshore once the raft has been built, with Lily still beyond the bridge.
class Raft : public testing::Test {
protected:
    static constexpr Vector2 Beach{15, -11.5f};
    // The order matters: Give matches its counts to these by position, and the tests expect
    // Missing to list its counts in the same order.
    static constexpr const char* Cargo[] = {"ITEM.Wood", "ITEM.Stone", "ITEM.Berry"};

    Raft() {
        Ship().ShipBuildingInteractable()->InstantBuild();
        player.Run(0.5);
    }

    // An ASSERT in a helper leaves just the helper, so after a failure here the test still runs
    // on.
    void FreeLily() {
        GameLevel::Current()->UnlockAll(true);
        player.Run(0.5);
        GameLevel::Current()->UpdateCrewmatesUnlock();
        player.Run(0.5);
        ASSERT_EQ(Friends().size(), 1u);
    }
    static const std::vector<Ref<CrewmateAI>>& Friends() { return TheCrew().CrewmateAIs(); }
    static ShipInteractable& Ship() { return *GameLevel::Current()->ShipInteractable(); }

    static int Owned(const char* item) { return Belongings().Items().GetDataCount(TestGame::Data<ItemData>(item)); }
    // Fewer counts than cargo are fine: {25, 3} hands out wood and stone but no berries. More than
    // three would read past the end of Cargo.
    static void Give(std::vector<int> counts) {
        for (std::size_t i = 0; i < counts.size(); ++i) {
            Belongings().AddItems(TestGame::Data<ItemData>(Cargo[i]), counts[i]);
        }
    }
    static std::vector<int> Missing() {
        return {Ship().MissingCount(0), Ship().MissingCount(1), Ship().MissingCount(2)};
    }

    void StandBesideIt(double seconds) {
        ASSERT_TRUE(player.WalkTo(Beach));
        player.Lift();
        player.Run(seconds);
    }
    /// The one that is offered where the player stands.
    static Ref<Button> Offer() { return GameUI::Instance().Screen<UIInteractableButtons>().GetInChildren<Button>(); }
    // Empty when there is no button, so tests can compare the text without checking for null
    // first.
    static std::string Offered() { return Offer() ? Offer()->GetInChildren<Text>()->Written() : ""; }

    std::string SaveFile() const { return player.DataFolder() + "/" + GameProfile::FileName; }
    // Pausing is what writes the profile. No frame runs between that and the read, so the text
    // returned matches the state the caller sees.
    std::string Save() {
        player->SetPaused(true);
        player->SetPaused(false);
        return *Files::Read(SaveFile());
    }
    /// The game is killed, and begins anew from what had been saved before.
    void Kill(const std::string& saved) {
        player->Quit();
        // Has to come after Quit and before Restart, so that nothing written while quitting
        // replaces the state to begin from.
        Files::Write(SaveFile(), saved);
        player.Restart();
    }
    // What the player must be able to do after a voyage: see the screen without a fade, start a
    // cutscene and walk. The rating question may be open, and is answered first.
    void ExpectFreedom() {
        const Ref<UIAppRatingRequestPopup> question = &GameUI::Instance().Screen<UIAppRatingRequestPopup>();
        if (question->sceneObject().IsActive()) player.Tap(*question->GetInChildren<Button>());
        player.Run(1);
        EXPECT_EQ(GameUI::Instance().FadeScreenAlpha(), 0);
        EXPECT_TRUE(Cutscene::CanStart());
        EXPECT_TRUE(player.WalkTo({0, -3}));
        player.Lift();
    }

    Thumb player;
};

}    // namespace

TEST_F(Raft, IsLoadedByStandingBesideItAndSailsToTheNextIslandWithTheCrew) {
    FreeLily();
    Give({25, 3});
    StandBesideIt(2.5);
    // The raft takes 30 wood, 20 stone and 8 berries. With 25 and 3 delivered, 5, 17 and 8 remain.
    EXPECT_EQ(Missing(), (std::vector{5, 17, 8}));
    EXPECT_EQ(Owned("ITEM.Wood") + Owned("ITEM.Stone"), 0);
    EXPECT_EQ(Offered(), "");

    Give({100, 100, 100});
    player.Run(3);
    EXPECT_EQ(Missing(), (std::vector{0, 0, 0}));
    // It takes no more than it needs: 8 of the 100 berries go, 92 stay.
    EXPECT_EQ(Owned("ITEM.Berry"), 92);
    ASSERT_EQ(Offered(), "LEAVE ISLAND");
    ASSERT_TRUE(player.WalkTo({15, -3}));
    player.Lift();
    EXPECT_EQ(Offered(), "");
    StandBesideIt(0.5);
    ASSERT_EQ(Offered(), "LEAVE ISLAND");

    const Ref<CrewmateCharacter> kit = Game::Instance().Player()->Character(), lily = Friends()[0]->Character();
    player.Tap(*Offer());
    player.Run(8);
    const Vector3 ship = Ship().sceneObject().Position();
    EXPECT_LT(glm::distance(ship, kit->sceneObject().Position()), 3) << "he is on board, and so is she";
    EXPECT_LT(glm::distance(ship, lily->sceneObject().Position()), 3);
    player.Run(6);
    EXPECT_EQ(GameLevel::Current()->Id(), "LEVEL.02");
    ASSERT_EQ(Friends().size(), 1u);
    EXPECT_EQ(Friends()[0]->Character()->Data()->Id(), "CREW.Lily");
    EXPECT_EQ(Owned("ITEM.Wood"), 0) << "goods stay on their island";
    ExpectFreedom();

    player.Restart();
    EXPECT_EQ(GameLevel::Current()->Id(), "LEVEL.02");
    ExpectFreedom();
}

TEST_F(Raft, LosesAndDoublesNothingHoweverOftenTheGameEndsWhileItIsLoaded) {
    // Exactly the price of the raft. What is still owned therefore equals what is still missing at
    // any moment: with 10 wood aboard, both are 20.
    Give({30, 20, 8});
    std::set<std::vector<int>> moments;
    for (int i = 0; i < 20 && !Ship().IsFilled(); ++i) {
        StandBesideIt(0.5);
        const std::string saved = Save();
        const std::vector<int> missing = Missing();
        // This bit of loading happens after the save and must be undone by Kill.
        player.Run(0.3);
        Kill(saved);
        EXPECT_EQ(Missing(), missing);
        EXPECT_EQ((std::vector{Owned(Cargo[0]), Owned(Cargo[1]), Owned(Cargo[2])}), missing);
        moments.insert(missing);
    }
    // More than three different states prove that the saves really fell in the middle of loading.
    EXPECT_GT(moments.size(), 3u);
    EXPECT_TRUE(Ship().IsFilled());
}

TEST_F(Raft, BringsThePlayerOnWheneverTheGameEndsWhileItLeaves) {
    FreeLily();
    Give({30, 20, 8});
    StandBesideIt(4);
    const std::string ready = Save();
    // Seconds after the tap, from the tap itself to late in the voyage. Each round starts again
    // from the same save with a full raft, and one second after the restart the player must be on
    // the next island.
    for (const double moment : {0.0, 1.2, 2.2, 5.0, 8.0, 10.0, 11.0, 12.0}) {
        Kill(ready);
        // The button is there just while the player is near, and Offer is dereferenced next.
        StandBesideIt(0.5);
        player.Tap(*Offer());
        player.Run(moment);
        Kill(Save());
        player.Run(1);
        EXPECT_EQ(GameLevel::Current()->Id(), "LEVEL.02") << moment;
        ASSERT_EQ(Friends().size(), 1u) << moment;
        ExpectFreedom();
    }
}

TEST_F(Raft, LeavesNobodyBehind) {
    // Looks through the texts that float in the world, not those on the screen.
    const auto said = [] {
        const auto texts = GameUI::Instance().WorldSpaceTransform()->AllInChildren<Text>();
        return std::ranges::any_of(texts, [](const Text* text) { return text->Written() == "Missing survivors"; });
    };
    Give({30, 20, 8});
    StandBesideIt(4);
    EXPECT_TRUE(Ship().IsFilled());
    EXPECT_EQ(Offered(), "");
    EXPECT_TRUE(said());
    FreeLily();
    // The player steps away and comes back, so the offer is checked on a fresh arrival.
    ASSERT_TRUE(player.WalkTo({15, -3}));
    StandBesideIt(0.5);
    EXPECT_EQ(Offered(), "LEAVE ISLAND");
}

TEST_F(Raft, SailsHomeFromTheEndOfTheWorldAndTakesALonelyPlayerAlong) {
    Game::Instance().SetUnlockedExpeditionLevelCount(4);
    Game::Instance().SetCurrentLevel(TestGame::Level("04"));
    player.Run(2);
    // Started directly, without cargo or a tap. The player has walked nowhere, so being near the
    // ship seven seconds later means the departure itself brought him aboard.
    Ship().DoAnimationDeparture();
    player.Run(7);
    EXPECT_LT(glm::distance(Ship().sceneObject().Position(), player.Place()), 3);
    player.Run(6);
    EXPECT_EQ(GameLevel::Current()->Type(), GameLevelType::HUB);
    ExpectFreedom();
}
