/*
 * Sends navigators over baked and unbaked ground and checks where they stop, how they get round
 * obstacles and what they report when stuck or paused. The tests place walls, build the mesh, give
 * an order with MoveTo and then run time. The flag given to MoveTo decides between following the
 * mesh (true) and going straight (false). One test drives a navigator without a physical body; the
 * others use those from PutNavigator.
 */
#include "Engine/Core/Random.h"
#include "Plugins/TavrikTech/Navigation/NavMeshAgentNavigator.h"
#include "Tests/Plugins/TavrikTech/Navigation/Island.h"
#include "Tests/TestWorld.h"

namespace {

Vector3 Somewhere(float reach) { return {Random::Range(-reach, reach), 0, Random::Range(-reach, reach)}; }

}    // namespace

TEST(Navigator, TenThousandWalksAllEndWhereTheyShould) {
    TestWorld world;
    Island island;
    for (int i = 0; i < 40; ++i)
        island.Wall(Somewhere(25) + Math::Up, {Random::Range(0.5f, 4.0f), 2, Random::Range(0.5f, 4.0f)});
    island.Build();
    const Navigation& navigation = Navigation::Instance();

    // framesLeft does two jobs: it is the time limit of the current walk, and a value above 0
    // marks that a walk is under way whose end has yet to be counted.
    struct Walker {
        Ref<CharacterControllerNavigator> navigator;
        Vector3 goal;
        int framesLeft = 0;
    };
    std::vector<Walker> walkers(200);
    for (Walker& walker : walkers) {
        // A random spot may lie inside a wall, so it is moved to a nearby walkable place first.
        walker.navigator = PutNavigator(navigation.SamplePosition(Somewhere(25), NavigatorSize::Small, false, 20));
        walker.navigator->sceneObject().SetLayer(Layers::Find("CharacterPhysic.PassCharacter"));
    }
    int begun = 0, ended = 0, missed = 0;
    // One pass handles the walkers and then runs one frame. The loop ends after a pass in which
    // nobody walks, which can only be once all 10,000 walks have begun.
    for (bool isSomebodyWalking = true; isSomebodyWalking;) {
        isSomebodyWalking = false;
        for (Walker& walker : walkers) {
            CharacterControllerNavigator& navigator = *walker.navigator;
            if (!navigator.IsMoving()) {
                if (walker.framesLeft > 0) {
                    ++ended;
                    // Only a complete path promises arrival. A walk whose path was cut short may
                    // end elsewhere and does not count as a miss.
                    if (navigator.PathStatus() == NavigationPathStatus::Complete &&
                        FlatDistance(navigator.Position(), walker.goal) > 0.11f)
                        ++missed;
                }
                walker.framesLeft = 0;
                // No walks are left to hand out. The walker rests without setting the flag, so the
                // loop can end.
                if (begun == 10'000) continue;
                ++begun;
                const Vector3 goal = navigator.Position() + Somewhere(3);
                walker.goal = navigation.SamplePosition(goal, navigator);
                navigator.SetMoveSpeed(Random::Range(1.0f, 12.0f));
                // Half a minute at sixty frames a second, ample for a goal at most 3 away along
                // each axis.
                walker.framesLeft = 60 * 30;
                navigator.MoveTo(walker.goal, true);
            }
            // Counts down once per frame of walking, so a walker that neither arrives nor gives up
            // fails here instead of keeping the loop running forever.
            ASSERT_GT(--walker.framesLeft, 0) << "from " << navigator.Position().x << ", " << navigator.Position().z
                                              << " to " << walker.goal.x << ", " << walker.goal.z;
            isSomebodyWalking = true;
        }
        world.Frame();
    }
    EXPECT_EQ(ended, 10'000);
    EXPECT_EQ(missed, 0);
}

TEST(Navigator, SaysWhenItIsStuckAndSaysItAgain) {
    TestWorld world;
    Island island;
    island.Build();
    auto& navigator = PutNavigator({0, 0, 0});
    // Placed after Build, so the path leads straight through it and the body is held up at about z
    // = 2.5.
    island.Wall({0, 1, 3}, {4, 2, 1});    // nobody told the navigation mesh
    int stuck = 0;
    navigator.Stuck.Add(&navigator, [&](Navigator&) { ++stuck; });
    navigator.SetCheckStuck(true);
    navigator.MoveTo({0, 0, 10}, true);
    world.Run(0.9);
    EXPECT_EQ(stuck, 0);
    world.Run(0.6);
    EXPECT_EQ(stuck, 1);
    EXPECT_TRUE(navigator.IsStuck());
    world.Run(3);
    // The first report came between 0.9 and 1.5 s. With 1.5 s between reports, two more fit in
    // before 4.5 s.
    EXPECT_EQ(stuck, 3) << "every second and a half";
}

TEST(Navigator, GoesAsFarAsItCanAndStopsThere) {
    TestWorld world;
    Island island({20, 1, 20});
    island.Box("Terrain.Ground", {0, -0.5f, 20}, {20, 1, 10});
    island.Build();
    auto& navigator = PutNavigator({0, 0, 0});
    navigator.MoveTo({0, 0, 18}, true);    // on the other side of the water
    world.Run(5);
    EXPECT_FALSE(navigator.IsMoving());
    // The near land ends at z = 10 and the far one begins at 15. The walker stops about 0.4 short
    // of the edge.
    EXPECT_NEAR(navigator.Position().z, 9.6f, 0.2f);
    EXPECT_NEAR(navigator.Position().y, 0, 0.01f);
}

TEST(Navigator, StopsBesideWhateverStandsOnItsGoal) {
    TestWorld world;
    Island island;
    island.Wall({-10, 1, 0}, {4, 2, 4});
    SceneObject& pot = SceneObject::Create("Pot", island.root);
    pot.SetLayer(Layers::Find("ObstaclePhysic.Low"));
    pot.SetPosition({10, 1, 0});
    auto& round = pot.Add<CapsuleCollider>();
    round.SetRadius(2);
    round.SetHeight(6);
    island.Build();
    // Unlike the wall and the pot, this obstacle is a person, who is cut out of the mesh at run
    // time.
    PutNavigator({0, 0, 10}, "Stander").SetCarve(true);
    auto& walker = PutNavigator({0, 0, 0}, "Walker");
    world.Run(0.2);
    // The three goals lie inside the box, the round pot and the standing person. The first is off
    // the box's centre, so its sides are at unequal distances.
    for (const Vector3 goal : {Vector3(-10.5f, 0, 0.5f), {10, 0, 0}, {0, 0, 10}}) {
        for (int i = 0; i < 12; ++i) {
            // Twelve starting points, 30 degrees apart, on a circle of 5 around the goal.
            const Vector3 side = Math::FromEuler({0, 30.0f * float(i), 0}) * Math::Forward;
            walker.WarpTo(goal + 5.0f * side, walker.Rotation(), false);
            world.Run(0.1);
            // To the thing itself, and to the nearest place beside it.
            walker.MoveTo(i % 2 ? goal : Navigation::Instance().SamplePosition(goal + side, walker), true);
            world.Run(4);
            EXPECT_FALSE(walker.IsMoving()) << "at " << walker.Position().x << ", " << walker.Position().z;
            // The farthest corner of the box is about 3.54 from the goal, so the limit still
            // allows a stop beside that corner.
            EXPECT_LT(FlatDistance(walker.Position(), goal), 3.6f);
        }
    }
}

TEST(Navigator, GoesOnWhereverItIsSentBeforeItsWayEnds) {
    TestWorld world;
    Island island;
    island.Wall({0, 1, 5}, {4, 2, 4});
    island.Build();
    auto& navigator = PutNavigator({0, 0, 0});
    // The front of the wall is at z = 3, a little over half a second away at a speed of 5. Second
    // orders after 20 to 39 frames therefore fall before, around and after the moment of stopping.
    for (int frames = 20; frames < 40; ++frames) {
        navigator.WarpTo({0, 0, 0}, Math::Unturned, false);
        world.Run(0.1);
        navigator.MoveTo({0, 0, 5}, true);    // inside the wall: it stops in front
        world.Frames(frames);
        navigator.MoveTo({5, 0, 0}, true);
        world.Run(3);
        EXPECT_LT(FlatDistance(navigator.Position(), {5, 0, 0}), 0.11f) << "sent on after " << frames << " frames";
    }
}

TEST(Navigator, WaysLeadRoundThoseWhoStandWhereverTheyWerePut) {
    TestWorld world;
    Island island;
    island.Build();
    auto& stander = PutNavigator({0, 0, 0}, "Stander");
    auto& walker = PutNavigator({-5, 0, 5}, "Walker");
    stander.SetCarve(true);
    world.Run(0.2);
    // The stander had already been cut out of the mesh at the origin. The hole has to follow it to
    // its new place, which lies exactly on the walker's straight line.
    stander.WarpTo({0, 0, 5}, stander.Rotation(), false);
    world.Run(0.2);
    EXPECT_EQ(stander.Position(), Vector3(0, 0, 5));

    walker.MoveTo({5, 0, 5}, true);
    float nearest = Math::Infinity;
    for (int frame = 0; frame < 180; ++frame) {
        world.Frame();
        nearest = std::min(nearest, FlatDistance(walker.Position(), stander.Position()));
    }
    EXPECT_GT(nearest, 0.75f);
    EXPECT_NEAR(walker.Position().x, 5, 0.11f);
    EXPECT_EQ(stander.Position(), Vector3(0, 0, 5)) << "nobody pushed it";
}

TEST(Navigator, WhoeverIsNotThereIsInNobodysWay) {
    TestWorld world;
    Island island;
    island.Build();
    auto& hidden = PutNavigator({0, 0, 5}, "Hidden");
    auto& walker = PutNavigator({0, 0, 0}, "Walker");
    world.Run(0.2);
    hidden.sceneObject().SetActive(false);
    // Set while the object is inactive: it must not cut a hole yet, but has to do so on waking,
    // without being set again.
    hidden.SetCarve(true);
    world.Run(0.2);
    // Tells how far the nearest walkable place is from the spot. It is nearly 0 when the spot is
    // free and grows when somebody is cut out there.
    const auto wayBeside = [&] {
        return FlatDistance(Navigation::Instance().SamplePosition({0, 0, 5}, walker), {0, 0, 5});
    };
    EXPECT_LT(wayBeside(), 0.01f);
    hidden.sceneObject().SetActive(true);
    world.Run(0.2);
    EXPECT_GT(wayBeside(), 0.5f);
}

TEST(Navigator, PausingTheGameLeavesItsSpeedAlone) {
    TestWorld world;
    Island island;
    auto& navigator = PutNavigator({0, 0, 0});
    navigator.MoveTo({0, 0, 10}, false);
    world.Run(0.5);
    Time::SetScale(0);
    world.Run(0.5);
    // Nothing moves while time stands still, yet this must not be taken for a speed of 0.
    EXPECT_NEAR(navigator.ActualSpeed(), 5, 0.1f);
    Time::SetScale(1);
    world.Run(3);
    EXPECT_NEAR(navigator.Position().z, 10, 0.01f);
    EXPECT_LT(navigator.ActualSpeed(), 0.001f);
}

TEST(Navigator, WhoHasNoBodyGlidesRoundWallsAllTheSame) {
    TestWorld world;
    Island island;
    island.Wall({0, 1, 5}, {6, 2, 1});
    island.Build();
    auto& navigator = SceneObject::Create("Ghost").Add<NavMeshAgentNavigator>();
    navigator.SetMoveSpeed(5);
    navigator.SetTurnSpeed(720);
    navigator.MoveTo({0, 0, 10}, true);
    for (int frame = 0; frame < 240; ++frame) {
        world.Frame();
        const Vector3 place = navigator.Position();
        // The wall covers x from -3 to 3 and z from 4.5 to 5.5. Without a body no collision would
        // stop the navigator, so its place is checked in each frame.
        ASSERT_FALSE(std::abs(place.x) < 3 && std::abs(place.z - 5) < 0.5f) << "inside the wall";
    }
    EXPECT_FALSE(navigator.IsMoving());
    EXPECT_LT(FlatDistance(navigator.Position(), {0, 0, 10}), 0.01f);
    navigator.LookAt({-5, 0, 10}, true);
    world.Run(0.5);
    EXPECT_LT(navigator.Forward().x, -0.99f);
    EXPECT_FALSE(navigator.IsTurning());

    navigator.MoveTo({0, 0, 0}, false);
    world.Run(3);
    EXPECT_FALSE(navigator.IsMoving());
    EXPECT_EQ(navigator.Position(), Vector3(0)) << "straight through, when told so";

    SceneObject& cat = SceneObject::Create("Cat");
    // Given an object instead of a point, the navigator has to set off again whenever the object
    // moves, even after it has come to rest.
    navigator.MoveTo(cat, true);
    for (const Vector3 place : {Vector3(3, 0, 0), {3, 0, -3}}) {    // it rests in between
        cat.SetPosition(place);
        world.Run(2);
        EXPECT_FALSE(navigator.IsMoving());
        EXPECT_LT(FlatDistance(navigator.Position(), place), 0.01f);
        // The land ends at x = 30. Had the navigator gone out to the shore, the next round's two
        // seconds at speed 5 would be too short to bring it back, so that round also shows that it
        // stayed near.
        cat.SetPosition({90, 0, 0});    // at sea
        world.Run(6);
        EXPECT_FALSE(navigator.IsMoving());
    }
}
