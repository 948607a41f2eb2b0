/*
 * Covers timers, cached lookups, small containers and a logging helper with one test each. The
 * timer tests run the world to just before the delay ends and then just past it, and check what
 * has happened by then. The lookups differ in what they remember: a component search keeps its
 * miss, while a missing resource is looked for again.
 */
#include "Engine/Graphics/SpriteRenderer.h"
#include "Plugins/TavrikTech/DelayAction.h"
#include "Plugins/TavrikTech/DelayActivation.h"
#include "Plugins/TavrikTech/Utils/AnalyticsEventUtils.h"
#include "Plugins/TavrikTech/Utils/GetOrAdd.h"
#include "Plugins/TavrikTech/Utils/LazyResource.h"
#include "Plugins/TavrikTech/Utils/Nullable.h"
#include "Plugins/TavrikTech/Utils/SimplePool.h"
#include "Plugins/TavrikTech/Utils/Tuple.h"
#include "Tests/TestWorld.h"

TEST(DelayAction, RingsTheBellOnceItsTimeHasCome) {
    TestWorld world;
    world.Write("Tower", R"({ "DelayAction": { "Delay": 1, "Action": [["/Bell", "SetActive", true]] },
                              "/Bell": { "active": false } })");
    SceneObject& tower = Instantiate(Content::Load<SceneObject>("Tower"));
    SceneObject& bell = *tower.Find("Bell");
    const Ref<DelayAction> delay = tower.Get<DelayAction>();
    int rings = 0;
    delay->Action.Add(&tower, [&] { ++rings; });

    world.Run(0.5);
    // This call is ignored. The first delay ends at 1, so the bell is active at 1.1, where a
    // restart would have moved it to 1.5. A second delay beside the first would have made two
    // rings by 2.1.
    delay->StartDelay();    // one is under way
    EXPECT_FALSE(bell.IsActive());
    world.Run(0.6);
    EXPECT_TRUE(bell.IsActive());
    world.Run(1);
    EXPECT_EQ(rings, 1);

    // Deactivating the tower drops this delay. If it lived on beside the new one, the count would
    // reach 3.
    delay->StartDelay();
    tower.SetActive(false);
    tower.SetActive(true);    // starts a whole new one
    world.Run(0.9);
    EXPECT_EQ(rings, 1);
    world.Run(0.2);
    EXPECT_EQ(rings, 2);

    delay->StartDelay();
    delay->SetEnabled(false);    // alone, that does not stop it
    tower.SetActive(false);      // but this does
    // The component is still disabled, so activating its object starts no new delay.
    tower.SetActive(true);
    world.Run(2);
    EXPECT_EQ(rings, 2);
}

TEST(DelayActivation, ShowsTheRainbowAfterTheRain) {
    TestWorld world;
    world.Write("Sky", R"({ "DelayActivation": { "Delay": 2, "Target": "/Rainbow", "UpdateSegment": "RealTime" },
                            "/Rainbow": {} })");
    SceneObject& sky = Instantiate(Content::Load<SceneObject>("Sky"));
    // Scaled time stands still now, so only a delay in real time can end. The rainbow is not
    // switched off in the content: the component hides it for the wait.
    Time::SetScale(0);
    world.Run(1.9);
    EXPECT_FALSE(sky.Find("Rainbow")->IsActive());
    world.Run(0.2);
    EXPECT_TRUE(sky.Find("Rainbow")->IsActive());
}

TEST(GetOrAdd, AddsOneAndRemembersIt) {
    TestWorld world;
    SceneObject& object = SceneObject::Create("Kit");
    GetInChildren<DelayAction> search;
    // The miss is stored, so this search stays empty even after the component has been added.
    EXPECT_FALSE(search.Get(object));
    GetOrAdd<DelayAction> lookup;
    const Ref<DelayAction> added = lookup.Get(object);
    EXPECT_EQ(lookup.Get(object), added);
    EXPECT_EQ(object.Components().size(), 1u);
    EXPECT_FALSE(search.Get(object)) << "it looks only once";
}

TEST(Nullable, KnowsWhatWasThere) {
    TestWorld world;
    SceneObject& lamp = SceneObject::Create("Lamp");
    const Nullable<SceneObject> seen = lamp;
    DestroyNow(lamp);
    // HasValue tells whether an object was given, not whether it still lives. Wrapping the dead
    // reference anew counts as nothing.
    EXPECT_TRUE(seen.HasValue());
    EXPECT_FALSE(seen.Value());
    EXPECT_FALSE(Nullable(seen.Value()).HasValue());
    EXPECT_FALSE(Nullable<SceneObject>().HasValue());
}

TEST(SimplePool, GivesBackTheLastOneFirst) {
    SimplePool<int> pool(1);
    // The pool hands out more than the 1 it was constructed with.
    const auto a = pool.Get(), b = pool.Get();
    *a = 1, *b = 2;
    pool.Release(a);
    pool.Release(b);
    EXPECT_EQ(pool.Get(), b);
    EXPECT_EQ(pool.Get(), a);
    // Both are out again, so this is a new one and starts at 0.
    EXPECT_EQ(*pool.Get(), 0);
}

TEST(Tuple, OfThreeIsOneOfTwo) {
    Tuple kit{2.5f, 3, std::string("Kit")};
    // The longer tuple derives from the shorter one, so the reference changes the kit itself and
    // not a copy.
    Tuple<float, int>& counts = kit;
    ++counts.Item2;
    EXPECT_EQ(kit.Item2, 4);
    EXPECT_EQ(kit.Item3, "Kit");
}

TEST(LazyResource, IsLoadedWhenAskedFor) {
    TestWorld world;
    const LazyResource<DelayAction> bell("Towers/Bell");
    // This miss is not kept: the same resource is found once its file has been written.
    EXPECT_FALSE(bell.Get());
    world.Write("Towers/Bell", R"({ "DelayAction": {} })");
    EXPECT_EQ(bell.ObjectName(), "Bell");

    const auto answer = bell.GetAsync();
    // The answer is not given within the call but by the next frame.
    EXPECT_FALSE(answer.IsGiven());
    world.Frame();
    ASSERT_TRUE(answer.IsGiven());
    EXPECT_TRUE(answer.Value());
    EXPECT_EQ(bell.Get(), answer.Value());
    EXPECT_FALSE(LazyResource<DelayActivation>("Towers/Bell").Get()) << "something else is there";
    EXPECT_TRUE(LazyResource<Sprite>("Icons/Items/Coin").Get()) << "a picture has no text file";
}

enum class Delivery { Ok, Offline };
ENUM(Delivery, Ok, Offline)

TEST(AnalyticsEventUtils, LogsHowItWent) {
    TestWorld world;
    std::vector<std::string> lines;
    const int listener = Log::AddListener([&](const LogMessage& message) { lines.push_back(message.text); });
    // Ok gives the plain line, while the other result puts its enum name into the text.
    for (const Delivery result : {Delivery::Ok, Delivery::Offline}) {
        AnalyticsEventUtils::Send([&] { return result; }, "chest_opened");
    }
    // The listener writes into a local vector, so it has to be removed before that vector is gone.
    Log::RemoveListener(listener);
    EXPECT_EQ(lines,
              (std::vector<std::string>{"ANALYTICS ► chest_opened", "ANALYTICS FAILED (Offline) ► chest_opened"}));
}
