/*
 * Tests for the tiles that close off parts of an island until the player has paid for them in
 * tools. Standing before a tile drains tools from Belongings into it bit by bit, and at zero it
 * opens. The first tests play on Fernshore with the thumb; the others write an island of their own
 * with Land and warp the player about with Stand. They check the pace of payment, which tiles wait
 * for others, what a restart keeps and what appears once the ground is open.
 */
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Text.h"
#include "Engine/System/Files.h"
#include "Plugins/TavrikTech/Interaction/DelegateInteractable.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Interactable/UnlockableTileInteractable.h"
#include "Tests/Scripts/Game/TestGame.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

int Owned(const char* item) {
    return Belongings().Items().GetDataCount(GameResources::Instance().GetData<ItemData>(item));
}
void Give(const char* item, int count) {
    Belongings().AddItems(GameResources::Instance().GetData<ItemData>(item), count);
}
// The index follows the level's own list, which on the test islands matches the order the tiles
// are written in. Fetched anew each time, so it also works after a restart.
UnlockableTileInteractable& Tile(std::size_t index = 0) { return *GameLevel::Current()->Tiles()[index]; }

/// Its price, as the player sees it; nothing while it is not to be seen.
std::string Price(const UnlockableTileInteractable& tile) {
    const Ref<CanvasGroup> display = tile.GetInChildren<CanvasGroup>();
    // A display that has faded out counts as not shown, even if it still holds a text.
    return display && display->Alpha() > 0 ? display->GetInChildren<Text>()->Written() : "";
}

/// The game on an island with tiles of the test's own.
class Tiles : public testing::Test {
protected:
    // The pieces are JSON members set in before the closing brace, so they must not end with a
    // comma. The ground is one unit thick with its centre at -0.5, which puts its surface at
    // height 0. Content is read when the level loads, hence the restart.
    void Land(const std::string& pieces) {
        game.Write("Islands/01", R"({
            "GameLevel": { "_type": "Expedition", "_spawnPosition": "/Spawn" },
            "/Spawn": { "at": [0, 0, 0] },
            "/Ground": { "at": [0, -0.5, 0], "layer": "Terrain.Ground", "BoxCollider": { "size": [90, 1, 90] } }, )" +
                                     pieces + "}");
        game.Restart();
        game.Run(1);
    }
    void Stand(Vector3 place) {
        game.Game().Player()->Character()->Navigator()->WarpTo(place, Quaternion(1, 0, 0, 0), false);
        // Half a second in which a tile nearby already takes tools; tests that count them must
        // allow for it.
        game.Run(0.5);
    }

    TestGame game;
};

}    // namespace

TEST(FernshoreTiles, BurstOpenUnderThePlayersTools) {
    Thumb player;
    Give("ITEM.Tool", 5);
    EXPECT_EQ(Price(Tile()), "8");
    ASSERT_TRUE(player.WalkTo({0, 1.8f}));
    player.Run(0.5);
    EXPECT_EQ(Owned("ITEM.Tool"), 0);
    // Part payments stay in the tile: 8 less 5 leaves 3. Of the next 5 tools it takes just those
    // 3, and 2 are left over.
    EXPECT_EQ(Price(Tile()), "3");
    EXPECT_FALSE(Tile().IsUnlocked());

    ASSERT_TRUE(player.WalkTo({0, -3}));
    Give("ITEM.Tool", 5);
    ASSERT_TRUE(player.WalkTo({0, 1.8f}));
    player.Run(0.5);
    EXPECT_TRUE(Tile().IsUnlocked());
    EXPECT_EQ(Owned("ITEM.Tool"), 2);
    player.Run(3);
    EXPECT_EQ(Owned("ITEM.Wood"), 5);
    EXPECT_TRUE(player.WalkTo({0.5f, 6.5f})) << "where brambles were";
}

TEST(FernshoreTiles, LoseAndDoubleNothingWheneverTheGameEnds) {
    Thumb player;
    Give("ITEM.Tool", 20);
    const std::string file = player.DataFolder() + "/" + GameProfile::FileName;
    std::set<int> prices;
    for (int i = 0; i < 40 && Owned("ITEM.Wood") == 0; ++i) {
        // Pushes on until one more tool has been paid than at the last save. The lowest price seen
        // is the latest, since prices only fall: after a save at 5 this waits for 4. Both loops
        // are bounded, so a tile that takes nothing fails the test instead of hanging it.
        for (int frame = 0; frame < 400 && Tile().RequiredGoldLeft() == (prices.empty() ? 8 : *prices.begin());
             ++frame) {
            player.Push({0, 1});
        }
        // Saved on the way to another program, played on for a moment, and killed.
        player->SetPaused(true);
        player->SetPaused(false);
        const std::string saved = *Files::Read(file);
        prices.insert(Tile().RequiredGoldLeft());
        player.Frames(5);
        player->Quit();
        // Written after Quit, so the five frames played since the save are forgotten.
        Files::Write(file, saved);
        player.Restart();
        EXPECT_EQ(Tile().RequiredGoldLeft(), *prices.begin());
        // Twenty tools less the full price of 8 leave 12, and what is unpaid is still in hand: at
        // a price of 3 that makes 15.
        EXPECT_EQ(Owned("ITEM.Tool"), 12 + *prices.begin());
    }
    // Every step below 8 was met once, so the game was ended after each single tool.
    EXPECT_EQ(prices, (std::set{0, 1, 2, 3, 4, 5, 6, 7}));
    player.Run(3);
    EXPECT_EQ(Owned("ITEM.Wood"), 5);
    EXPECT_TRUE(Tile().IsUnlocked());
    EXPECT_TRUE(player.WalkTo({0.5f, 6.5f}));
}

TEST_F(Tiles, TakeHighPricesFasterAndFaster) {
    Land(R"("/Tile": { "is": "Tiles/Thicket", "at": [0, 0, 10], "UnlockableTileInteractable": { "_toolCost": 2345 } })");
    Give("ITEM.Tool", 345);
    Stand({0, 0, 6.8f});
    EXPECT_EQ(Price(Tile()), "2.29k");
    // The first half second takes little; after five more all 345 tools are paid, leaving 2000 of
    // 2345.
    game.Run(5);
    EXPECT_EQ(Price(Tile()), "2.0k");
    EXPECT_EQ(Tile().RequiredGoldLeft(), 2000);

    // Stepping away and back makes the payment start slowly again. The remaining 2000 still go
    // within the next few seconds, and 3000 of the 5000 tools are left.
    Stand({0, 0, 0});
    Give("ITEM.Tool", 5000);
    Stand({0, 0, 6.8f});
    EXPECT_GT(Tile().RequiredGoldLeft(), 1500) << "slow at first";
    game.Run(3);
    EXPECT_TRUE(Tile().IsUnlocked());
    EXPECT_EQ(Owned("ITEM.Tool"), 3000);
}

TEST_F(Tiles, WaitForThoseBeforeThem) {
    // By index: 0 is First, 1 waits for it by name, 2 needs the neighbour below it, which is
    // First, and 3 needs neighbours on both sides but has one just on its right.
    Land(R"(
        "/First": { "is": "Tiles/Thicket", "at": [0, 0, 5] },
        "/Later": { "is": "Tiles/Thicket", "at": [15, 0, 0], "UnlockableTileInteractable": { "_dependentTo": ["/First"] } },
        "/Beside": { "is": "Tiles/Thicket", "at": [0, 0, 10], "UnlockableTileInteractable": { "_requireDirectionUnlocked": ["Bottom"] } },
        "/Never": { "is": "Tiles/Thicket", "at": [-5, 0, 5], "UnlockableTileInteractable": { "_requireDirectionUnlocked": ["Right", "Left"] } })");
    Give("ITEM.Tool", 30);
    Stand({11.8f, 0, 0});
    EXPECT_EQ(Price(Tile(1)), "");
    EXPECT_EQ(Owned("ITEM.Tool"), 30);

    // Opens it without payment, so the 8 tools missing at the end all went into Later.
    Tile(0).PlayUnlock(false);
    Stand({0, 0, 3});
    game.Run(1);
    EXPECT_EQ(Price(Tile(2)), "8");
    EXPECT_EQ(Price(Tile(3)), "");
    EXPECT_EQ(Price(Tile(1)), "") << "out of sight";
    Stand({11.8f, 0, 0});
    game.Run(1);
    EXPECT_TRUE(Tile(1).IsUnlocked());
    EXPECT_EQ(Owned("ITEM.Tool"), 22);
}

TEST_F(Tiles, NeverCostMoreThanTheyDoNow) {
    Land(R"("/Tile": { "is": "Tiles/Thicket", "at": [0, 0, 10] })");
    const auto paidPart = std::make_shared<std::int32_t>(2345);    // under an older version
    Tile().LoadProfile(paidPart);
    // The part still to pay is cut down to today's price, and the correction is written back into
    // the shared record.
    EXPECT_EQ(*paidPart, Tile().ToolCost());
}

TEST_F(Tiles, GrowWhatWasNotThere) {
    Land(R"("/Stairs": {
        "is": "Tiles/Thicket", "at": [0, 0, 10], "UnlockableTileInteractable": { "_disappearOnUnlock": false, "_unlockAnimators": [] } })");
    // Finds the tile again on each call, which the check after the restart relies on.
    const auto size = [] { return Tile().sceneObject().Find("Thicket")->LocalScale().x; };
    // With _disappearOnUnlock off the model works the other way round: hidden at first, and full
    // size once paid for.
    EXPECT_EQ(size(), 0);
    Give("ITEM.Tool", 8);
    Stand({0, 0, 6.8f});
    game.Run(2);
    EXPECT_EQ(size(), 1);
    game.Restart();
    game.Run(1);
    EXPECT_GE(size(), 1);
}

TEST_F(Tiles, ShowWhatStandsOnThemOnceAllOfThemAreOpen) {
    game.Write("Stall", R"({
        "is": "World/Appearing", "PropAnimation": { "Delay": [0.2, 0.2] },
        "DelegateInteractable": {}, "SphereCollider": { "isTrigger": true },
        "/Roof": { "Model": { "shape": "Models/Bridge" } }
    })");
    // The stall stands at 12.5, between tiles centred at 10 and 15, so it needs both open. The
    // free one is far from either and is there from the start.
    Land(R"(
        "/South": { "is": "Tiles/Thicket", "at": [0, 0, 10] },
        "/North": { "is": "Tiles/Thicket", "at": [0, 0, 15] },
        "/Stall": { "is": "Stall", "at": [0, 0, 12.5] },
        "/Free": { "is": "Stall", "at": [20, 0, 0] })");
    const auto stalls = GameLevel::Current()->AllInChildren<DelegateInteractable>();
    const auto size = [&](int index) { return stalls[std::size_t(index)]->sceneObject().LocalScale().x; };
    EXPECT_EQ(size(0), 0);
    EXPECT_EQ(size(1), 1);
    EXPECT_FALSE(stalls[0]->IsEnabled());

    Tile(0).PlayUnlock(false);
    game.Run(2);
    EXPECT_EQ(size(0), 0);
    Tile(1).PlayUnlock(false);
    // It can be used at once, while its appearance still waits for the delay of 0.2 seconds.
    EXPECT_TRUE(stalls[0]->IsEnabled());
    game.Run(0.1);
    EXPECT_EQ(size(0), 0);
    game.Run(1);
    EXPECT_EQ(size(0), 1);

    game.Restart();
    game.Frames(3);
    // Looked up again, because the list above belongs to the level before the restart. Three
    // frames are too few for the delay, so the stall must be there without appearing anew.
    EXPECT_EQ(GameLevel::Current()->AllInChildren<DelegateInteractable>()[0]->sceneObject().LocalScale().x, 1);
}
