/*
 * Follows pooled coins through spawning, parking, preloading and destruction. The tests compare
 * addresses to see whether a coin is reused, and count new objects or the pool's children to see
 * whether any were made. Spawn() hands out a parked copy of the given original if there is one,
 * and Unspawn() puts a copy back under the pool.
 */
#include "Plugins/TavrikTech/Pooling/Pool.h"

#include "Plugins/TavrikTech/Pooling/PoolablePreloader.h"
#include "Tests/TestWorld.h"

namespace {

class PoolTest : public testing::Test {
protected:
    PoolTest() { world.Write("Coin", R"({ "at": [0, 1, 0], "PoolableBehaviour": {} })"); }

    PoolableBehaviour& Coin() { return Content::Load<PoolableBehaviour>("Coin"); }
    /// Every new object takes the next number.
    static int ObjectsMadeSoFar() { return SceneObject::Create("Counter").InstanceId(); }

    TestWorld world;
};

}    // namespace

TEST_F(PoolTest, HandsOutTheSameCoinsAgainInsteadOfMakingNewOnes) {
    Pool& pool = Pool::Instance();
    PoolableBehaviour& first = pool.Spawn(Coin());
    PoolableBehaviour& second = pool.Spawn(Coin());
    EXPECT_EQ(first.sceneObject().Position(), Vector3(0, 1, 0));
    EXPECT_TRUE(Coin().IsOriginalOf(first));

    // Counting makes an object too, so the second reading is one higher even if the loop made
    // none.
    const int before = ObjectsMadeSoFar();
    for (int i = 0; i < 100; ++i) {
        first.Unspawn();
        second.Unspawn();
        // Parking twice must count once. Otherwise the two spawns below would both return second.
        second.Unspawn();
        EXPECT_FALSE(first.sceneObject().IsActive());

        // The coin parked last comes out first, hence second before first.
        EXPECT_EQ(&pool.Spawn(Coin(), {5, 0, 5}, Math::Unturned), &second);
        EXPECT_EQ(&pool.Spawn(Coin(), {6, 0, 6}, Math::Unturned), &first);
    }
    EXPECT_EQ(ObjectsMadeSoFar(), before + 1);
    EXPECT_TRUE(first.sceneObject().IsActive());
    EXPECT_EQ(first.sceneObject().Position(), Vector3(6, 0, 6));
}

TEST_F(PoolTest, CoinsKeepTheirSizeHoweverOftenTheyFly) {
    SceneObject& screen = SceneObject::Create("Screen");
    screen.SetLocalScale(0.5f);
    for (int i = 0; i < 3; ++i) {
        PoolableBehaviour& coin = Pool::Instance().Spawn(Coin(), {1, 2, 3}, Math::Unturned, &screen, false);
        // The coin's own scale of 1 times the screen's 0.5. A scale carried over from an earlier
        // round would show as another value in the second or third.
        EXPECT_EQ(coin.sceneObject().WorldScale(), Vector3(0.5f));
        EXPECT_EQ(coin.sceneObject().Position(), Vector3(1, 2, 3));
        coin.Unspawn();
    }
}

TEST_F(PoolTest, SkipsCoinsThatWereDestroyedWhileParked) {
    Pool& pool = Pool::Instance();
    PoolableBehaviour &kept = pool.Spawn(Coin()), &lost = pool.Spawn(Coin());
    kept.Unspawn();
    lost.Unspawn();
    // The lost coin was parked last, so it would be the next one handed out.
    DestroyNow(lost.sceneObject());
    world.Frame();
    EXPECT_EQ(&pool.Spawn(Coin()), &kept);

    int seen = 0;
    pool.ApplyUpdate(Coin(), [&](PoolableBehaviour&) { ++seen; });
    EXPECT_EQ(seen, 2) << "the original and the one that is left";
}

TEST_F(PoolTest, PreloadsUpToTheCapOfFreeCoins) {
    Pool& pool = Pool::Instance();
    pool.Spawn(Coin()).Unspawn();
    const auto made = [&](int count, int cap) {
        const std::size_t before = pool.sceneObject().Children().size();
        pool.Preload(Coin(), count, true, cap);
        return pool.sceneObject().Children().size() - before;
    };
    // One coin is free already, so a cap of 4 leaves room for three of the five. The next call
    // finds the cap reached, and -1 means no cap.
    EXPECT_EQ(made(5, 4), 3u);
    EXPECT_EQ(made(5, 4), 0u);
    EXPECT_EQ(made(2, -1), 2u);

    world.Write("Purse", R"({ "PoolablePreloader": { "_items": [{ "Original": "Coin", "Count": 3 }] } })");
    Instantiate(Content::Load<SceneObject>("Purse"));
    world.Frames(2);
    // 1 + 3 + 2 coins from above and three from the purse.
    EXPECT_EQ(pool.sceneObject().Children().size(), 9u);
}

TEST_F(PoolTest, PutsAwayCopiesWhoseOriginalHasGone) {
    Pool& pool = Pool::Instance();
    PoolableBehaviour& original = Instantiate(Coin());
    const Ref<PoolableBehaviour> used = pool.Spawn(original), free = pool.Spawn(original);
    free->Unspawn();
    original.Unspawn();    // an original is never handed out, only put away
    pool.DestroyAllUnspawnedOriginals();
    world.Frame();
    // A Ref turns false once its object is destroyed. The parked copy goes with its original,
    // while the one in use lives on and can still be put away.
    EXPECT_FALSE(free);
    ASSERT_TRUE(used);
    EXPECT_FALSE(used->IsOriginal());
    used->Unspawn();
    EXPECT_FALSE(used->sceneObject().IsActive());
}
