/*
 * Fills, empties, saves and loads a pile of twelve places, and checks which place an item takes or
 * leaves. Saved turns the pile into a list of numbers, one for a place, and most checks compare
 * that list. Items fly to the pile, so the tests let the game run before they look at where things
 * lie.
 */
#include "Scripts/Game/Items/ItemStack.h"

#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

class ItemStackTest : public testing::Test {
protected:
    ItemStackTest() { game.Run(0.5); }

    /// Two rows of two, three high.
    ItemStack& Pile(const std::string& options = "") {
        // The options land inside the ItemStack object, right after _positionStack, so a text that
        // isn't empty has to begin with a comma.
        game.Write("Pile", R"({ "ItemStack": { "_positionStack": { "_count": [2, 3, 2] })" + options + " } }");
        ItemStack& pile = Instantiate(Content::Load<ItemStack>("Pile"));
        pile.sceneObject().SetPosition({10, 0, 0});
        return pile;
    }
    void Add(ItemStack& pile, const std::vector<const char*>& items) {
        for (const char* item : items) pile.AddJumpTo(game.Game().sceneObject(), game.Data<ItemData>(item));
    }
    // A value is 0 for an empty place, otherwise the number of the kind in ItemDataIDs, counted
    // from 1. Wood, a gap and Stone give 1, 0, 2.
    static std::vector<int> Saved(const ItemStack& pile) {
        ItemStack::GameProfile record;
        pile.SaveProfile(record);
        return record.Values;
    }
    static std::vector<ItemObject*> Lying(const ItemStack& pile) { return pile.AllInChildren<ItemObject>(); }

    TestGame game;
};

const char *const Wood = "ITEM.Wood", *const Stone = "ITEM.Stone";

}    // namespace

TEST_F(ItemStackTest, GivesBackWhatWasPutOnItFromTheTop) {
    ItemStack& pile = Pile();
    Add(pile, {Wood, Wood, Stone, Wood, Wood});
    EXPECT_EQ(pile.SpaceLeft(), 7) << "those on their way count";
    game.Run(1);
    const Vector3 first = Lying(pile)[0]->sceneObject().LocalPosition(),
                  fifth = Lying(pile)[4]->sceneObject().LocalPosition();
    // A layer holds 2 * 2 items, so the fifth shares its column with the first, one layer up.
    EXPECT_EQ(fifth - first, Vector3(0, 0.25f, 0)) << "on the first one";

    Lying(pile)[1]->Unspawn();
    game.Run(1);
    EXPECT_EQ(Saved(pile), (std::vector{1, 0, 2, 1, 1})) << "this pile does not fall";
    Add(pile, {Wood});
    // The new item fills the lowest gap instead of going on top.
    EXPECT_EQ(Saved(pile), (std::vector{1, 1, 2, 1, 1}));

    pile.RemoveJumpToAndUnspawn(game.Game().sceneObject());
    EXPECT_EQ(Saved(pile), (std::vector{1, 1, 2, 1}));
    EXPECT_TRUE(pile.Remove());
    EXPECT_EQ(pile.Remove()->Data(), game.Data<ItemData>(Stone));
    game.Run(1);

    // Two pieces of wood are left by now, so ten of these twelve find a place and the others are
    // turned away.
    Add(pile, std::vector(12, Wood));
    EXPECT_EQ(pile.SpaceLeft(), 0);
    EXPECT_EQ(pile.Count(), 12) << "there is no room for more";
}

TEST_F(ItemStackTest, LetsThoseAboveFallWhereOneWasTaken) {
    ItemStack& pile = Pile(R"(, "_itemsArePickable": true, "_itemsCanFall": true)");
    Add(pile, {Wood, Wood, Wood, Wood, Stone, Stone});
    game.Run(1.1);
    // Index 5 lies above index 1, as 5 - 4 = 1, so this is the one that has to come down.
    const SceneObject& above = Lying(pile)[5]->sceneObject();
    Lying(pile)[1]->Unspawn();
    EXPECT_EQ(Saved(pile), (std::vector{1, 0, 1, 1, 2, 2}));
    game.Run(1);
    EXPECT_EQ(Saved(pile), (std::vector{1, 2, 1, 1, 2, 0}));
    EXPECT_EQ(above.LocalPosition().y, 0);
}

TEST_F(ItemStackTest, IsTakenByWhoeverWalksOverIt) {
    ItemStack& pile = Pile(R"(, "_itemsArePickable": true)");
    ItemStack::GameProfile record;
    record.ItemDataIDs = {Wood, "ITEM.Forgotten"};
    // Only the two 1s name a known kind: 2 leads to the forgotten item, 7 is past the end of the
    // list and -1 before its start.
    record.Values = {1, 2, 7, -1, 1};    // kinds that are not known any more
    pile.LoadProfile(record);
    EXPECT_EQ(pile.Count(), 2);
    game.Game().Player()->Character()->Navigator()->WarpTo(pile.sceneObject().Position(), Math::Unturned, false);
    game.Run(1);
    EXPECT_TRUE(pile.IsEmpty());
    EXPECT_EQ(Belongings().Items().GetDataCount(game.Data<ItemData>(Wood)), 2);
}
