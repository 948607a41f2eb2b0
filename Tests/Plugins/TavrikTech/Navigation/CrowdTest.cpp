/*
 * Sends people across an island to shared places, over a lift, over a plain link and into a
 * waiting line, and checks that they arrive, stand still and free their places again. The land is
 * baked into the navigation mesh first; lifts and links are instantiated afterwards and bridge the
 * gap between the land and a plateau. A crowd is driven in rounds by Crowd::SendAll, with world
 * time running between them. The remaining tests book and free places directly and watch what
 * their owners do.
 */
#include "Engine/Navigation/NavigationObstacle.h"
#include "Plugins/TavrikTech/Navigation/Ground/PlatformGround.h"
#include "Plugins/TavrikTech/Navigation/NavigationPositionGroup.h"
#include "Plugins/TavrikTech/Navigation/NavigationQueue.h"
#include "Tests/Plugins/TavrikTech/Navigation/Island.h"
#include "Tests/TestWorld.h"

namespace {

/// Between the land around the origin and a plateau in the east, three units higher.
const char* const ElevatorText = R"({
    "NavigationLink": { "start": "/Start", "end": "/End" },
    "Elevator": { "_waypointA": "/A", "_waypointB": "/B" },
    "/Platform": {
        "at": [21.5, 0, 0], "layer": "Terrain.Ground",
        "BoxCollider": { "size": [3, 1, 3], "center": [0, -0.5, 0] }, "PlatformGround": {}
    },
    "/A": { "at": [21.5, 0, 0] },
    "/B": { "at": [24.5, 3, 0] },
    "/Start": { "at": [19, 0, 0], "BoxCollider": { "size": [3, 2, 6], "center": [0, 1, 0], "isTrigger": true } },
    "/End": { "at": [27, 3, 0], "BoxCollider": { "size": [3, 2, 6], "center": [0, 1, 0], "isTrigger": true } }
})";

/// As the crew does: whoever is stuck waits a moment and tries again.
struct Crowd {
    NavigationPositionGroup& group;
    std::vector<Ref<CharacterControllerNavigator>> members;

    // Plays one round and returns how many had already reached their places. Adding a member who
    // has a place already must succeed again and yield the same booking, since this happens every
    // round.
    int SendAll() {
        int arrived = 0;
        for (const auto& member : members) {
            NavigationPositionGroup::INavigatorInfo info;
            EXPECT_TRUE(group.Add(*member, info));
            if (info->PositionReached) {
                ++arrived;
            } else if (member->IsStuck() && member->IsMoving()) {
                // Only stopped in this round. As it no longer moves, the next round takes the last
                // branch and sends it off afresh.
                member->Stop();
            } else if (member->sceneObject().Layer() == 0) {    // nothing carries it
                group.AddAndMove(*member, info);
            }
        }
        return arrived;
    }
};

// Writes a group as scene text and loads it. Places stand six to a row, 2.2 apart: number 7 lies
// in column 1 of row 1, at first + (2.2, 0, 2.2). Their turn of 90 degrees makes them face along
// x, which the crowd test checks at the end.
NavigationPositionGroup& PutGroup(TestWorld& world, int count, Vector3 first) {
    std::string places, names;
    for (int i = 0; i < count; ++i) {
        const std::string name = "/P" + std::to_string(i);
        const Vector3 at = first + Vector3(i % 6, 0, i / 6) * 2.2f;
        // The list of names needs a comma before all but its first entry. The places follow the
        // component in the same object, so each of them starts with one.
        names += (i ? ", \"" : "\"") + name + "\"";
        places += ", \"" + name + "\": { \"turn\": 90, \"at\": [" + std::to_string(at.x) + ", " + std::to_string(at.y) +
                  ", " + std::to_string(at.z) + "] }";
    }
    world.Write("Group", "{ \"NavigationPositionGroup\": { \"_positions\": [" + names + "] }" + places + " }");
    return Instantiate(Content::Load<NavigationPositionGroup>("Group"));
}

}    // namespace

TEST(Crowd, ThirtyWalkThroughAGateRideUpTakeTheirPlacesAndStandStill) {
    TestWorld world;
    Island island({40, 1, 40});
    // The top of this box is at 1 + 2 = 3 and its western edge at x = 26. The island ends at x =
    // 20, which leaves a gap of six that only the lift crosses.
    island.Box("Terrain.Ground", {41, 1, 0}, {30, 4, 40});
    // The two walls leave z from -1.5 to 1.5 open, exactly the width of the gate.
    island.Wall({0, 1, -11}, {1, 2, 19});
    island.Wall({0, 1, 11}, {1, 2, 19});
    SceneObject& gate = island.Wall({0, 1, 0}, {1, 2, 3});
    gate.Add<NavigationObstacle>().SetSize({1, 2, 3});
    island.Build();
    world.Write("Lift", ElevatorText);
    // Comes after Build, so the platform is not part of the baked mesh and the way across has to
    // come from the link.
    Instantiate(Content::Load<SceneObject>("Lift"));

    Crowd crowd{PutGroup(world, 30, {32, 3, -4}), {}};
    for (int i = 0; i < 30; ++i) {
        auto& member = PutNavigator({-16 + i % 6 * 1.5f, 0, -4 + i / 6 * 1.5f}, "Member " + std::to_string(i));
        member.sceneObject().Add<GroundBehaviourDetector>();
        member.SetCarve(true);
        member.SetCheckStuck(true);
        crowd.members.push_back(member);
    }
    crowd.SendAll();
    world.Run(6);
    // Without this, a leak in the wall would go unnoticed and the gate would prove nothing.
    for (const auto& member : crowd.members) ASSERT_LT(member->Position().x, 0) << "the gate is closed";

    gate.SetActive(false);
    // Up to sixty rounds follow, one second apart. If the limit is hit, the count below fails and
    // reports the time.
    int seconds = 0;
    while (crowd.SendAll() < 30 && ++seconds < 60) world.Run(1);
    EXPECT_EQ(crowd.SendAll(), 30) << "after " << seconds << " s";

    world.Run(2);
    std::vector<Vector3> places;
    for (const auto& member : crowd.members) {
        places.push_back(member->Position());
        EXPECT_NEAR(member->Position().y, 3, 0.01f);
        EXPECT_GT(member->Forward().x, 0.99f) << "it faces as its place does";
        EXPECT_LT(member->ActualSpeed(), 0.001f);
    }
    world.Run(2);
    // Compared exactly: even slight jostling between neighbours would move someone in these two
    // seconds.
    for (std::size_t i = 0; i < places.size(); ++i) EXPECT_EQ(crowd.members[i]->Position(), places[i]);
}

TEST(Crowd, TheLiftDoesNotWaitForWhoeverVanishedOnTheWayToIt) {
    TestWorld world;
    Island island({40, 1, 40});
    island.Box("Terrain.Ground", {41, 1, 0}, {30, 4, 40});
    island.Build();
    world.Write("Lift", ElevatorText);
    Instantiate(Content::Load<SceneObject>("Lift"));
    auto &first = PutNavigator({16, 0, 0}, "First"), &second = PutNavigator({10, 0, 0}, "Second");
    for (auto* rider : {&first, &second}) {
        rider->sceneObject().Add<GroundBehaviourDetector>();
        rider->MoveTo({30, 3, 0}, true);
    }
    while (first.Position().x < 20.5f) world.Frame();
    // The platform begins at x = 20 and its waiting point is at 21.5, so First disappears after
    // stepping on but before getting there. Second must still be taken up.
    first.sceneObject().SetActive(false);
    world.Run(15);
    EXPECT_NEAR(second.Position().x, 30, 0.11f);
    EXPECT_NEAR(second.Position().y, 3, 0.01f);
}

TEST(Crowd, ALinkFloatsPeopleOverAGap) {
    TestWorld world;
    Island island({40, 1, 40});
    island.Box("Terrain.Ground", {41, 1, 0}, {30, 4, 40});
    island.Build();
    world.Write("Link", R"({
        "NavigationLink": { "start": "/Start", "end": "/End" }, "TestOffMeshLink": {},
        "/Start": { "at": [19, 0, 0], "BoxCollider": { "size": [3, 2, 6], "isTrigger": true } },
        "/End": { "at": [27, 3, 0], "BoxCollider": { "size": [3, 2, 6], "isTrigger": true } }
    })");
    Instantiate(Content::Load<SceneObject>("Link"));
    CharacterControllerNavigator& walker = PutNavigator({16, 0, 0});
    walker.MoveTo({30, 3, 0}, true);
    world.Run(3);
    // The link runs from (19, 0) to (27, 3), so the height follows from x alone: at x = 23 it is
    // 1.5.
    EXPECT_NEAR(walker.Position().y, 3 * (walker.Position().x - 19) / 8, 0.4f) << "in a straight line";
    // Gravity has to be off during the crossing, as there is no ground below, and must come back
    // on the other side.
    EXPECT_FALSE(walker.UseGravity());
    world.Run(4);
    EXPECT_NEAR(walker.Position().x, 30, 0.11f);
    EXPECT_NEAR(walker.Position().y, 3, 0.01f);
    EXPECT_TRUE(walker.UseGravity());
}

TEST(Crowd, APlaceIsFreeAgainWhenItsOwnerIsSentAwayOrGone) {
    TestWorld world;
    Island island;
    island.Build();
    NavigationPositionGroup& group = PutGroup(world, 2, {5, 0, 5});
    auto &a = PutNavigator({0, 0, 0}), &b = PutNavigator({2, 0, 0}), &c = PutNavigator({4, 0, 0});
    NavigationPositionGroup::INavigatorInfo info;
    EXPECT_TRUE(group.AddAndMove(a, info));
    EXPECT_TRUE(a.IsMoving());
    EXPECT_TRUE(group.Add(b, info));
    // Both places are booked by now. A refusal must also clear info, which still held b's booking
    // from the line before.
    EXPECT_FALSE(group.Add(c, info));
    EXPECT_EQ(info, nullptr);

    // An order to go elsewhere gives up the place by itself, once a frame has passed. That is why
    // the Remove that follows finds nothing and c gets in.
    a.MoveTo({-5, 0, 0}, true);
    world.Frame();
    EXPECT_FALSE(group.Remove(a));
    EXPECT_TRUE(group.Add(c, info));
    EXPECT_FALSE(group.Add(a, info));
    EXPECT_TRUE(group.IsFull());
    DestroyNow(b.sceneObject());
    // No frame has run since b was destroyed, so the group has to notice the loss when asked.
    EXPECT_FALSE(group.IsFull());
    EXPECT_TRUE(group.Add(a, info));
    EXPECT_TRUE(group.Remove(a));
    // The booking object outlives the removal, but no longer names a place.
    EXPECT_FALSE(info->Waypoint);
}

TEST(Crowd, AWaitingLineMovesUp) {
    TestWorld world;
    Island island;
    island.Build();
    world.Write("Line", R"({ "NavigationQueue": { "_waypoints": ["/Head", "/Tail"] },
                             "/Head": { "at": [0, 0, 5] }, "/Tail": { "at": [2, 0, 5] } })");
    auto& line = Instantiate(Content::Load<NavigationQueue>("Line"));
    std::vector<CharacterControllerNavigator*> people;
    for (int i = 0; i < 4; ++i) people.push_back(&PutNavigator({float(i), 0, 0}));
    // The line is two units long and holds three people, the third at the tail, x = 2. The fourth
    // is refused until somebody leaves.
    for (int i = 0; i < 4; ++i) EXPECT_EQ(line.AddNavigator(*people[std::size_t(i)]), i < 3);
    world.Run(3);
    EXPECT_NEAR(people[2]->Position().x, 2, 0.11f);
    EXPECT_LT(people[2]->Forward().x, -0.99f) << "looks at the head of the line";
    EXPECT_TRUE(line.RemoveNavigator(*people[0]));
    // The one who left the line is also sent off, so that the head is free for the next.
    people[0]->MoveTo({0, 0, 10}, true);
    world.Run(3);
    EXPECT_NEAR(people[1]->Position().x, 0, 0.11f);
    EXPECT_TRUE(line.AddNavigator(*people[3]));

    // One vanishes and another leaves before a frame runs. The last in line must still move up by
    // two places, to the head.
    DestroyNow(people[1]->sceneObject());
    EXPECT_TRUE(line.RemoveNavigator(*people[2])) << "in the same moment";
    world.Run(3);
    EXPECT_NEAR(people[3]->Position().x, 0, 0.11f);
}
