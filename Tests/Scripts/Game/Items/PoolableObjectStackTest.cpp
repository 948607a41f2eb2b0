/*
 * Loads and unloads a cargo that counts more things than it shows. The two numbers given to Cargo
 * set how many places can be seen and how many things may be counted, and the tests compare the
 * count with the objects found below the cargo. Jumps are checked at both ends: room is taken when
 * one starts, while the object shows up only on landing.
 */
#include "Scripts/Game/Items/PoolableObjectStack.h"

#include "Scripts/Game/Items/PoolableObject.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

const char* const Wood = "Models/Items/Wood";

class PoolableObjectStackTest : public testing::Test {
protected:
    PoolableObjectStack& Cargo(int slots, int count) {
        game.Write("Cargo", R"({ "PoolableObjectStack": { "_positionStack": { "_count": [1, )" + std::to_string(slots) +
                                R"(, 1] }, "_maxDataCount": )" + std::to_string(count) + " } }");
        return Instantiate(Content::Load<PoolableObjectStack>("Cargo"));
    }
    static int Seen(const PoolableObjectStack& cargo) { return int(cargo.AllInChildren<PoolableObject>().size()); }

    TestGame game;
};

TEST_F(PoolableObjectStackTest, ShowsOneLogForSeveral) {
    PoolableObjectStack& cargo = Cargo(20, 100);
    const struct {
        // With 20 places for 100 things, one log stands for 100 / 20 = 5 of them. Nine things
        // therefore show one log, and the percentage follows the logs: 1 / 20 = 0.05, not 0.09.
        int count, seen;
        float percent;
    } rows[] = {{4, 0, 0}, {5, 1, 0.05f}, {9, 1, 0.05f}, {10, 2, 0.1f}, {100, 20, 1}};
    int count = 0;
    for (const auto& row : rows) {
        // The count runs on from row to row, so a row adds only what it lacks: one thing to get
        // from 4 to 5, ninety from 10 to 100.
        for (; count < row.count; ++count) cargo.Add(Wood);
        EXPECT_EQ(Seen(cargo), row.seen) << count;
        EXPECT_FLOAT_EQ(cargo.Percent(), row.percent) << count;
    }
    cargo.Add(Wood);
    EXPECT_EQ(cargo.LeftSpace(), 0);
    // This leaves 99, which no longer fill the twentieth log.
    cargo.Remove();
    EXPECT_EQ(Seen(cargo), 19);
    cargo.RemoveAll();
    EXPECT_EQ(Seen(cargo), 0);
}

TEST_F(PoolableObjectStackTest, WithoutSlotsItCountsAllTheSame) {
    // With no places there is nothing to share the count among, yet the limit of two still holds.
    PoolableObjectStack& cargo = Cargo(0, 2);
    cargo.AddJumpTo(cargo.sceneObject(), Wood);
    cargo.Add(Wood);
    game.Run(1);
    EXPECT_TRUE(cargo.IsFull());
    EXPECT_EQ(Seen(cargo), 0);
}

TEST_F(PoolableObjectStackTest, IsLoadedAndUnloadedThroughTheAir) {
    PoolableObjectStack& cargo = Cargo(2, 2);
    SceneObject& shore = SceneObject::Create("Shore");
    shore.SetPosition({6, 0, 0});
    cargo.Add(Wood);
    const SequenceHandle loading = cargo.AddJumpTo(shore, Wood);
    EXPECT_TRUE(cargo.IsFull()) << "its place is taken";
    // A full cargo answers with a handle that isn't running, and so does an empty one when asked
    // to unload at the end.
    EXPECT_FALSE(cargo.AddJumpTo(shore, Wood).IsRunning());
    game.Run(0.3);
    EXPECT_EQ(Seen(cargo), 1);
    game.Run(0.3);
    EXPECT_FALSE(loading.IsRunning());
    EXPECT_EQ(Seen(cargo), 2);

    cargo.RemoveJumpTo(shore, 0, 0);
    EXPECT_EQ(Seen(cargo), 1) << "it has lifted off";
    cargo.Remove();
    EXPECT_FALSE(cargo.RemoveJumpTo(shore).IsRunning());
}

}    // namespace
