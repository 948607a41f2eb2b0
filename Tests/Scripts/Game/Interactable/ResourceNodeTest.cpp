/*
 * Tests for nodes that Kit strikes for wood and stone. The helpers put a node on the meadow, warp
 * Kit beside it, wait for his action's hit event and compare what Belongings holds before and
 * after. Kit works without being told to, so warping him away is what ends the striking. The tests
 * cover how drops are shared out over the hits, growing back, and drops caught in flight by a
 * save, a restart or a journey.
 */
#include "Engine/Physics/Collider.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Interactable/ItemDropOnHitInteractable.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

/// Kit on a meadow, beside something to work at.
class ResourceNodes : public testing::Test {
protected:
    ResourceNodes() { game.Run(0.5); }

    CrewmateCharacter& Kit() const { return *game.Game().Player()->Character(); }
    ItemDropOnHitInteractable& Place(const std::string& node, Vector3 place) {
        SceneObject& object = Instantiate(Content::Load<SceneObject>(node), place, Math::Unturned);
        return *object.Get<ItemDropOnHitInteractable>();
    }
    // Keeps the rotation he has, so a warp changes where he stands but not where he looks.
    static void Warp(CrewmateCharacter& body, Vector3 place) {
        body.Navigator()->WarpTo(place, body.Navigator()->Rotation(), false);
    }
    int Carried(const char* item) const { return Belongings().Items().GetDataCount(game.Data<ItemData>(item)); }
    // Has no time limit: Kit must already stand where he can strike something, or the loop never
    // ends. The handler writes to a local variable, so it has to be removed before returning.
    void AwaitHit() {
        bool hasHit = false;
        const auto onHit = [&hasHit](CrewmateCharacter&) { hasHit = true; };
        Kit().ActionAnimationHit.Add(&Kit(), onHit);
        while (!hasHit) game.Frame();
        Kit().ActionAnimationHit.Remove(&Kit(), onHit);
    }
    /// What Kit gets for one hit. The next one waits until all of it has landed.
    int Strike(Vector3 place, const char* item) {
        const int before = Carried(item);
        Warp(Kit(), place);
        AwaitHit();
        // Leaving right after the hit keeps a second one from being counted; the two seconds let
        // the drop arrive.
        Warp(Kit(), Vector3(0));
        game.Run(2);
        return Carried(item) - before;
    }

    TestGame game;
};

// Each row has one entry per health point, and its entries add up to the items held. They match
// rounding down after each hit: 5 items over 2 hits give 2, then 3; 2 items over 4 hits give 0, 1,
// 0, 1.
TEST_F(ResourceNodes, GiveAllTheyHoldWhateverAHitTakes) {
    const struct {
        int health, items;
        std::vector<int> dropped;
    } rows[] = {{6, 6, {1, 1, 1, 1, 1, 1}}, {4, 2, {0, 1, 0, 1}}, {3, 1, {0, 0, 1}}, {2, 5, {2, 3}}};
    float x = 10;
    for (const auto& row : rows) {
        // The health differs in each row, so each row writes content under a name of its own.
        const std::string name = "Node" + std::to_string(row.health);
        game.Write(name, R"({ "is": "Nodes/Tree", "ItemDropOnHitInteractable": { "_healthPoint": )" +
                             std::to_string(row.health) + R"(, "_maxDrop": )" + std::to_string(row.items) + " } }");
        const ItemDropOnHitInteractable& node = Place(name, {x, 0, 0});
        for (const int dropped : row.dropped) EXPECT_EQ(Strike({x, 0, -1}, "ITEM.Wood"), dropped) << row.health;
        EXPECT_TRUE(node.IsEmpty());
        EXPECT_EQ(Kit().CurrentAction(), CrewmateCharacter::Action::None);
        x += 5;
    }
}

TEST_F(ResourceNodes, GrowBackOnceNobodyIsNear) {
    const ItemDropOnHitInteractable& rock = Place("Nodes/Rock", {10, 0, 0});
    Warp(Kit(), {10, 0, -1.5f});
    game.Run(8);
    EXPECT_TRUE(rock.IsEmpty());
    EXPECT_EQ(Carried("ITEM.Stone"), 6);
    // Long enough to show that time alone does not bring the rock back; once Kit has gone, four
    // seconds do.
    game.Run(40);
    EXPECT_TRUE(rock.IsEmpty()) << "it grew through Kit";
    Warp(Kit(), {0, 0, 0});
    game.Run(4);
    EXPECT_FALSE(rock.IsEmpty());
    Warp(Kit(), {10, 0, -1.5f});
    game.Run(8);
    EXPECT_EQ(Carried("ITEM.Stone"), 12);
}

TEST_F(ResourceNodes, LoseAndDoubleNothingThatIsInTheAir) {
    // Leaves one wood in flight with neither Kit nor the tree near it. The tree is destroyed so
    // that it cannot be struck again in a later round.
    const auto chopOnce = [this] {
        SceneObject& tree = Place("Nodes/Tree", {10, 0, 0}).sceneObject();
        Warp(Kit(), {10, 0, -1});
        AwaitHit();
        Warp(Kit(), Vector3(0));
        Destroy(tree);
    };
    int wood = 0;
    for (const float moment : {0.0f, 0.5f, 1.3f}) {    // just struck out; falling; on its way into the rucksack
        chopOnce();
        game.Run(moment);
        game->SetPaused(true);    // saves
        game->SetPaused(false);
        game.Run(2);
        EXPECT_EQ(Carried("ITEM.Wood"), ++wood) << moment << " s, and on";

        chopOnce();
        game.Run(moment);
        game.Restart();
        // Checked straight after the restart, with no time for a flight to finish: the wood must
        // already be counted.
        EXPECT_EQ(Carried("ITEM.Wood"), ++wood) << moment << " s, and restarted";
        game.Run(0.5);

        chopOnce();
        game.Run(moment);
        game.TravelTo("02");
        // Wood belongs to the island it was cut on, so none shows here, and it is back on return.
        EXPECT_EQ(Carried("ITEM.Wood"), 0);
        game.TravelTo("01");
        EXPECT_EQ(Carried("ITEM.Wood"), ++wood) << moment << " s, and left";
    }
}

TEST_F(ResourceNodes, AreLeftInTheMiddleOfAllWork) {
    Warp(Kit(), {10, 0, -1});
    // Just hit; an item in the air; another on its way into the rucksack.
    for (const float time : {0.6f, 1.0f, 1.7f, 2.3f}) {
        const ItemDropOnHitInteractable& tree = Place("Nodes/Tree", {10, 0, 0});
        // Ties the tree to the current island rather than leaving it loose in the scene.
        tree.sceneObject().SetParent(&GameLevel::Current()->sceneObject());
        game.Run(time);
        EXPECT_EQ(Kit().CurrentAction(), CrewmateCharacter::Action::WoodCutting);
        game.TravelTo(GameLevel::Current()->Index() == 0 ? "02" : "01");
        EXPECT_EQ(Kit().CurrentAction(), CrewmateCharacter::Action::None);
        game.Run(2);
        Warp(Kit(), {10, 0, -1});
    }
}

}    // namespace
