/*
 * Tests the arrow that points a player to the next useful thing. Arrows moves a goal of its own
 * around Kit and looks at which of the arrow's two parts, "Way" or "Mark", is active. Hints plays
 * on the real islands: Own sets the rucksack to exact counts, Build finishes a site, and Goal lets
 * time pass before it names what the arrow has chosen. The checks within a test build on each
 * other, since what was built, unlocked or filled stays so for the next one.
 */
#include "Scripts/Game/AidArrow.h"
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/ItemDropOnHitInteractable.h"
#include "Scripts/Game/Interactable/ShipInteractable.h"
#include "Scripts/Game/Interactable/Storage.h"
#include "Scripts/Game/Interactable/UnlockableTileInteractable.h"
#include "Tests/Scripts/Game/TestGame.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

AidArrow& Arrow() { return *Game::Instance().AidArrow(); }

/// The game's arrow and something to point at, with Kit at the origin.
class Arrows : public testing::Test {
protected:
    // Kit is moved after the first moments of play, so the places in the tests can be read as
    // offsets from the origin.
    Arrows() {
        game.Run(0.2);
        Game::Instance().Player()->Character()->sceneObject().SetPosition(Vector3(0));
    }
    /// The arrow that is to be seen, if there is one.
    static Ref<SceneObject> Seen() {
        const auto way = Arrow().sceneObject().Find("Way"), mark = Arrow().sceneObject().Find("Mark");
        EXPECT_FALSE(way->IsActive() && mark->IsActive());
        // Gives null when neither part is active, which SeenName turns into an empty name.
        return way->IsActive() ? way : mark->IsActive() ? mark : nullptr;
    }
    static std::string SeenName() { return Seen() ? Seen()->Name() : ""; }

    TestGame game;
    // Declared after game, so a game is already there when the object is created.
    SceneObject& goal = SceneObject::Create("Goal");
};

/// What a player who does as the arrow says meets on Fernshore.
class Hints : public testing::Test {
protected:
    // Takes out whatever is there before it adds, so the count is exact whatever earlier steps
    // left behind.
    static void Own(const char* item, int count) {
        PlayerInventory& rucksack = Belongings();
        const auto data = TestGame::Data<ItemData>(item);
        rucksack.RemoveItems(data, rucksack.Items().GetDataCount(data));
        rucksack.AddItems(data, count);
    }
    static void Own(int tools, int wood, int stone) {
        Own("ITEM.Tool", tools);
        Own("ITEM.Wood", wood);
        Own("ITEM.Stone", stone);
    }
    /// The name and the place of what the arrow shows a second later.
    std::string Goal() {
        // A little more than a second, so the arrow has had time to choose again after the last
        // change.
        player.Run(1.1);
        const Ref<SceneObject> goal = Arrow().CurrentTarget();
        if (!goal) return "nothing";
        // The target may lie deep inside a piece of the island. Climbing until the parent holds
        // the GameLevel gives the name of the whole piece; a target outside the level keeps its
        // own name.
        for (Ref<SceneObject> part = goal; part; part = part->Parent()) {
            if (part->Parent() && part->Parent()->Get<GameLevel>()) return part->Name();
        }
        return goal->Name();
    }
    // A failed walk ends this helper but not the test that called it, so later checks still run.
    void Work(Vector2 place, double seconds) {
        ASSERT_TRUE(player.WalkTo(place));
        player.Lift();
        player.Run(seconds);
    }
    static const GameLevel& Island() { return *GameLevel::Current(); }
    static void Build(const char* name) {
        // A name that no site bears builds nothing and reports nothing; it shows up in the next
        // check of Goal.
        for (const auto& site : Island().Pieces<BuildingInteractable>()) {
            if (site->sceneObject().Name() == name) site->InstantBuild();
        }
    }

    Thumb player;
};

}    // namespace

TEST_F(Arrows, LeadToWhatIsFarAndStandOverWhatIsNear) {
    const struct {
        Vector3 goal, arrow;
        // The arrow floats 1.7 from Kit towards the goal, at a height of 0.5. Its turn is 0 for a
        // goal at negative z, so one at positive z needs 180 and one at positive x 270.
        float turn;
    } ways[] = {{{0, 0, 8}, {0, 0.5f, 1.7f}, 180}, {{7.01f, 0, 0}, {1.7f, 0.5f, 0}, 270}, {{0, 0, -20}, {0, 0.5f, -1.7f}, 0}};
    const Vector3 player = Game::Instance().Player()->Character()->sceneObject().Position();
    for (const auto& way : ways) {
        goal.SetPosition(player + way.goal);
        Arrow().SetCurrentTarget(goal);
        game.Frame();
        ASSERT_EQ(SeenName(), "Way");
        EXPECT_LT(glm::distance(Seen()->Position(), player + way.arrow), 0.02f);
        // The remainder folds the difference into -180 to 180, so a turn of 359.95 counts as 0.05
        // away from 0.
        EXPECT_NEAR(std::remainder(Math::ToEuler(Seen()->Rotation()).y - way.turn, 360), 0, 0.1f);
    }
    // Together with 7.01 above, 6.9 encloses the distance at which the arrow changes. The second
    // goal is 20 up but 3 away on the ground, so height does not count.
    for (const Vector3 near : {Vector3(6.9f, 0, 0), {3, 20, 0}}) {
        goal.SetPosition(player + near);
        game.Frame();
        ASSERT_EQ(SeenName(), "Mark");
        EXPECT_NEAR(Seen()->Position().x, goal.Position().x, 0.01f);
        EXPECT_LT(Seen()->Position().y, 5) << "its height is its own";
    }
    const float height = Seen()->Position().y;
    game.Run(0.2);
    EXPECT_NE(Seen()->Position().y, height) << "it hovers";
    // No frame runs before the check: without a target the arrow has to vanish at once.
    Arrow().SetCurrentTarget(nullptr);
    EXPECT_EQ(SeenName(), "");
}

TEST_F(Arrows, LeaveTheStageToScenesWhichMayMarkSomething) {
    goal.SetPosition({20, 0, 0});
    Arrow().SetCurrentTarget(goal);
    game.Frame();
    GameUI::Instance().SetCinematicMode(true, true);
    game.Frame();
    EXPECT_EQ(SeenName(), "");
    GameUI::Instance().SetCinematicMode(false, true);
    game.Frame();
    EXPECT_EQ(SeenName(), "Way");

    Arrow().EnableTutorialArrow(true, goal);
    game.Run(0.5);
    EXPECT_EQ(SeenName(), "Mark") << "although it is far away";
    EXPECT_EQ(Seen()->Position().x, 20);
    // Ending the tutorial arrow does not bring back the target set before it, so the goal is set
    // again below.
    Arrow().EnableTutorialArrow(false, nullptr);
    EXPECT_EQ(SeenName(), "");
    Arrow().SetCurrentTarget(goal);
    // A destroyed target must read as none, and half a second of play must get by without it.
    DestroyNow(Ref(goal));
    game.Run(0.5);
    EXPECT_FALSE(Arrow().CurrentTarget());
}

TEST_F(Hints, LeadThroughTheFirstIslandUntilItsShipLeaves) {
    EXPECT_EQ(Goal(), "Rock");
    Work({-8.8f, 0.2f}, 1);
    EXPECT_EQ(Arrow().sceneObject().Find("Mark")->LocalScale().x, 0) << "it would hide whoever works there";
    player.Run(7);
    EXPECT_EQ(Goal(), "Tree");
    const Vector3 tree = Arrow().CurrentTarget()->Position();
    // Vector2 places hold x and z, so this is 1.2 beside the trunk.
    Work({tree.x - 1.2f, tree.z}, 8);
    Work({0, 0}, 0);

    // Brambles for 8 tools.
    Own(2, 5, 9);
    // Six wood and six stones are wanted here. Wood is looked for first: with 5 the arrow shows
    // the tree although there are stones enough, and with 6 wood and 5 stones it shows the rock.
    EXPECT_EQ(Goal(), "Tree");
    Own(2, 6, 5);
    EXPECT_EQ(Goal(), "Rock");
    Own(2, 6, 6);
    EXPECT_EQ(Goal(), "Workshop");
    Own(8, 0, 0);
    EXPECT_EQ(Goal(), "Tile a");
    Island().Tiles()[0]->PlayUnlock(false);
    // The bridge takes 18 wood, so 17 still leads to a tree.
    Own(0, 17, 0);
    EXPECT_EQ(Goal(), "Tree");
    Own(0, 18, 0);
    EXPECT_EQ(Goal(), "Bridge");
    Build("Bridge");
    Own(10, 0, 0);
    EXPECT_EQ(Goal(), "Tile b");
    Island().Tiles()[1]->PlayUnlock(false);
    player.Run(1);

    // One wood too few for the rack, so the bin comes first; with 15 of each the rack goes before
    // the bin.
    Own(0, 14, 15);
    EXPECT_EQ(Goal(), "StoneBin");
    Own(0, 15, 15);
    EXPECT_EQ(Goal(), "TimberRack");
    Build("TimberRack");
    Build("StoneBin");
    EXPECT_EQ(Goal(), "Pot");
    Build("Pot");
    EXPECT_EQ(Goal(), "nothing");
    Own(0, 30, 15);
    EXPECT_EQ(Goal(), "Dock");
    Build("Raft");
    EXPECT_EQ(Goal(), "nothing") << "its own board says what it needs";

    player.Restart();    // rocks and trees are taught anew
    TheCrew().SetEnergy(0);
    EXPECT_EQ(Goal(), "Pot") << "the crew is hungry";
    ShipInteractable& ship = *Island().ShipInteractable();
    // Fills each slot of the ship by what it still lacks. The energy was last set to 0, so a full
    // ship counts for more than a hungry crew.
    for (std::size_t i = 0; i < ship.ItemsNeeded().size(); ++i) ship.AddItems(i, ship.MissingCount(i));
    EXPECT_EQ(Goal(), "Dock");
    Game::Instance().SetUnlockedExpeditionLevelCount(2);
    // Going to 02 and back makes 01 an island that the player has already left.
    for (const char* island : {"02", "01"}) {
        Game::Instance().SetCurrentLevel(TestGame::Level(island));
        player.Run(2);
    }
    EXPECT_EQ(Goal(), "nothing") << "nobody works there any more";
}

TEST_F(Hints, TellOnLaterIslandsWhatKeepsTheCrewFromWork) {
    for (const char* island : {"02", "03"}) {
        Game::Instance().SetCurrentLevel(TestGame::Level(island));
        player.Run(2);
        GameLevel::Current()->UnlockAll(true);
        player.Run(1);
        TheCrew().SetEnergy(1);
        EXPECT_EQ(Goal(), "nothing");
        Storage& storage = *Island().Pieces<Storage>()[0];
        // Far more than the storage should hold, so it counts as full.
        for (const auto& item : storage.AcceptedItems()) storage.AddItem(item, 1000);
        EXPECT_EQ(Goal(), storage.sceneObject().Name()) << island;
        // The storage is still full here, so hunger goes before it.
        TheCrew().SetEnergy(0);
        EXPECT_EQ(Goal(), "Pot");
    }
}
