/*
 * Checks paths and samples on meshes built from small hand-made layouts. A test makes a world,
 * gathers floors and walls into sources, builds, and then queries; obstacles and links that change
 * after a build must show in the next query without another one. PathFrom, Length and Clearance
 * turn a query into numbers to compare with plain geometry. Many of these numbers rest on the
 * default agent keeping its middle 0.4 away from walls and rims. Builds go through static calls
 * and stay in force until replaced or cleared.
 */
#include "Engine/Navigation/NavigationLink.h"
#include "Engine/Scene/SceneLife.h"
#include "Tests/Engine/Navigation/Ground.h"
#include "Tests/TestWorld.h"

namespace {

using enum NavigationPathStatus;
using Sources = std::vector<NavigationSource>;
// Tests that set costs make a filter of their own, since copies share their costs and a change
// would reach later tests through this one.
const NavigationFilter Everywhere;

// The box comes from the sources alone; bodies and barriers placed beside them have no part in it.
void Build(const Sources& sources, const NavigationAgent& agent = {}) {
    NavigationMesh::Build(agent, sources, BoxAround(sources));
}

NavigationPath PathFrom(Vector3 from, Vector3 to, const NavigationFilter& filter = Everywhere) {
    NavigationPath path;
    const bool isFound = NavigationMesh::FindPath(from, to, filter, path);
    // A partial path counts as found: false goes with Invalid and with nothing else.
    EXPECT_EQ(isFound, path.status != Invalid);
    return path;
}

// Zero for a path of one corner or none. Starting at 1 also avoids size() - 1, which would wrap
// around on an empty path.
float Length(const NavigationPath& path) {
    float length = 0;
    for (std::size_t i = 1; i < path.corners.size(); ++i) length += glm::distance(path.corners[i - 1], path.corners[i]);
    return length;
}

/// How near the way comes to a place.
float Clearance(const NavigationPath& path, Vector3 place) {
    // Stays infinite when the path has fewer than two corners, as there is no stretch to measure.
    float nearest = Math::Infinity;
    for (std::size_t i = 1; i < path.corners.size(); ++i) {
        // Measuring at the corners alone would miss a straight path that runs right through the
        // place. A stretch of 10 is probed about every 0.1.
        for (int step = 0; step <= 100; ++step) {
            const Vector3 point = glm::mix(path.corners[i - 1], path.corners[i], float(step) / 100);
            nearest = std::min(nearest, glm::length(Math::Flat(point - place)));
        }
    }
    return nearest;
}

}    // namespace

TEST(NavigationMesh, PathsGoRoundWallsAndAreStraightOtherwise) {
    TestWorld world;
    Build({Floor(0, 0, 20, 20), Wall(0, 0, 4, 1)});
    const auto around = PathFrom({0, 0, -5}, {0, 0, 5});
    EXPECT_EQ(around.status, Complete);
    // The wall reaches 2 by 0.5 from its middle, so the agent turns at 2.4 and 0.9. That makes two
    // slants of hypot(2.4, 4.1) = 4.75 and 1.8 along the end of the wall, 11.3 in all.
    EXPECT_NEAR(Length(around), 2 * std::hypot(2.4f, 4.1f) + 1.8f, 0.3f);
    EXPECT_EQ(PathFrom({-8, 0, -8}, {8, 0, -7}).corners.size(), 2u);
}

// Two islands that differ only in the side their wall is on are built in turn. Anything kept from
// an earlier build must be used where the ground is the same, and never where the wall has come or
// gone.
TEST(NavigationMesh, WhatIsKnownOfAnIslandFromBeforeHoldsOnlyWhereNothingHasChanged) {
    TestWorld world;
    const NavigationSource floor = Floor(0, 0, 40, 40);
    const auto clearance = [&](const Sources& sources, float x) {
        world.Restart();
        Build(sources);
        return Clearance(PathFrom({x, 0, -5}, {x, 0, 5}), {x, 0, 0});
    };
    // The second visit meets both islands again, when results from the first may still be around.
    for (int visit = 0; visit < 2; ++visit) {
        for (const float wall : {-12.0f, 12.0f}) {
            // On the wall's side the path has to swing out to the end of the wall; on the other
            // side it must run straight over the same spot, as if no wall had ever been there.
            EXPECT_GT(clearance({floor, Wall(wall, 0, 4, 1)}, wall), 0.8f);
            EXPECT_LT(clearance({floor, Wall(wall, 0, 4, 1)}, -wall), 0.1f);
        }
    }
}

TEST(NavigationMesh, PathsGoRoundThoseWhoStand) {
    TestWorld world;
    Build({Floor(0, 0, 20, 20)});
    NavigationObstacle& stander = Stander({0, 0, 0});
    // Neither the arrival of the body, nor its move, nor its end is followed by a build: the
    // queries have to pick up each change by themselves.
    EXPECT_GT(Clearance(PathFrom({-5, 0, 0}, {5, 0, 0}), {0, 0, 0}), 0.65f);
    stander.sceneObject().SetPosition({0, 0, 4});
    // Two corners mean a straight line, so the hole at the old place has closed again.
    EXPECT_EQ(PathFrom({-5, 0, 0}, {5, 0, 0}).corners.size(), 2u);
    EXPECT_GT(Clearance(PathFrom({-5, 0, 4}, {5, 0, 4}), {0, 0, 4}), 0.65f);
    DestroyNow(stander.sceneObject());
    EXPECT_EQ(PathFrom({-5, 0, 4}, {5, 0, 4}).corners.size(), 2u);
}

TEST(NavigationMesh, AGateLetsPeopleThroughAtOnceWhenItOpens) {
    TestWorld world;
    // The walls cover 1.5 to 10 on either side, which leaves an opening of 3 that the barrier
    // fills exactly.
    Build({Floor(0, 0, 20, 20), Wall(-5.75f, 0, 8.5f, 1), Wall(5.75f, 0, 8.5f, 1)});
    NavigationObstacle& gate = Barrier({0, 1, 0}, {3, 2, 1});
    const Vector3 outside(0, 0, -5), inside(0, 0, 5);

    const auto closed = PathFrom(outside, inside);
    EXPECT_EQ(closed.status, Partial);
    // The front of the gate is at -0.5, and the agent's middle stays 0.4 before it.
    EXPECT_NEAR(closed.corners.back().z, -0.9f, 0.25f) << "as near as it gets";
    EXPECT_EQ(PathFrom(closed.corners.back(), inside).corners.size(), 1u) << "nothing left to walk";
    // The body now carves a hole around the very point where the path ended. A walker who asks
    // again from there must not be sent off to the rim of that hole.
    Stander(closed.corners.back());
    EXPECT_EQ(PathFrom(closed.corners.back(), inside).corners.size(), 1u) << "also for somebody who carves";

    // A gate can open in two ways, by its component being disabled or by its object being made
    // inactive, and both have to give the ground back.
    gate.SetEnabled(false);
    EXPECT_EQ(PathFrom(outside, inside).status, Complete);
    gate.SetEnabled(true);
    EXPECT_EQ(PathFrom(outside, inside).status, Partial);
    gate.sceneObject().SetActive(false);
    EXPECT_EQ(PathFrom(outside, inside).status, Complete);
}

// Whoever stands carves the mesh under their own feet, so both ends of a query can lie where there
// is no mesh. Such a query must still give a complete path.
TEST(NavigationMesh, SomebodyWhoStandsFindsOutOfTheirOwnHole) {
    TestWorld world;
    Build({Floor(0, 0, 20, 20)});
    // The one in the middle of a dense crowd, too.
    for (const Vector3 feet : {Vector3(0), Vector3(1.2f, 0, 0), Vector3(-1.2f, 0, 0), Vector3(0, 0, 1.2f)})
        Stander(feet);
    EXPECT_EQ(PathFrom({0, 0, 0}, {8, 0, 8}).status, Complete);
    EXPECT_EQ(PathFrom({8, 0, 8}, {0, 0, 0}).status, Complete) << "to somebody who stands";
}

TEST(NavigationMesh, APathLeadsOverALinkThroughBothItsEnds) {
    TestWorld world;
    // The floors end at -5 and 5, so nothing but a link can join them.
    Build({Floor(-10, 0, 10, 10), Floor(10, 0, 10, 10)});
    // The ends have uneven coordinates, and one lies 0.02 above the floor. The exact comparisons
    // below hold only if the path takes over the ends themselves and not some point of the mesh
    // near them.
    const Vector3 left(-6.03f, 0.02f, 1.07f), right(6.11f, 0, 1.03f), from(-13, 0, -2), to(13, 0, 3);
    EXPECT_EQ(PathFrom(from, to).status, Partial);

    SceneObject &start = SceneObject::Create("Start"), &end = SceneObject::Create("End");
    start.SetPosition(left);
    end.SetPosition(right);
    auto& link = SceneObject::Create("Lift").Add<NavigationLink>();
    link.SetEnds(start, end);
    // In the second round somebody stands on the left end, and the hole they carve must not cut
    // the link off.
    for (const bool isOccupied : {false, true}) {
        if (isOccupied) Stander(left);
        const auto there = PathFrom(from, to), back = PathFrom(to, from);
        EXPECT_EQ(there.status, Complete);
        // Start, both ends of the link, goal. This has to be an assertion, because the next lines
        // index the corners.
        ASSERT_EQ(there.corners.size(), 4u);
        EXPECT_EQ(there.corners[1], left);
        EXPECT_EQ(there.corners[2], right);
        ASSERT_EQ(back.corners.size(), 4u);
        EXPECT_EQ(back.corners[1], right);
    }
    // The start is already the left end, and the link's entry still follows it as a corner of its
    // own.
    EXPECT_EQ(PathFrom(left, to).corners[1], left) << "who has arrived at it enters it next";

    link.SetEnabled(false);
    EXPECT_EQ(PathFrom(from, to).status, Partial);
}

// The marsh covers x from -10 to 6 and z from -3 to 3, which leaves a strip of normal ground 4
// wide at its eastern end.
TEST(NavigationMesh, PathsAvoidSlowGroundWhenTheWayRoundIsCheaper) {
    TestWorld world;
    const int slow = NavigationSettings::Get().FindArea("GroundSlow");
    // A marsh across the island, with a way round at its end.
    NavigationSource marsh = Floor(-2, 0, 16, 6, slow);
    marsh.geometry.isConvex = false;
    Build({Floor(0, 0, 20, 20), marsh});
    const Vector3 from(2, 0, -6), to(2, 0, 6);
    NavigationFilter filter;
    EXPECT_EQ(PathFrom(from, to, filter).corners.size(), 2u);

    NavigationFilter copy = filter;
    copy.SetCost(slow, 5);
    // Straight on is 12 long, but at cost 5 the 6 units of marsh count as 30, 36 in all. The way
    // round by the corner at x = 6 is about 5 + 6 + 5 = 16. The cost was set on the copy, and the
    // original is asked.
    EXPECT_GT(Length(PathFrom(from, to, filter)), 13) << "copies share their costs";
    EXPECT_GT(Clearance(PathFrom(from, to, filter), {2, 0, 0}), 3.5f);
    // The straight line is about 6.3 long and costs about 32. Leaving the marsh and coming back
    // would cross 6 units of it and add 6 outside, about 35.
    EXPECT_EQ(PathFrom({-6, 0, -1}, {0, 0, 1}, filter).corners.size(), 2u) << "straight within the marsh";

    // The mask has a bit for each area. With the bit of the marsh taken out it is no ground at
    // all, whatever its cost.
    const NavigationFilter dry(0, ~(1u << slow));
    EXPECT_GT(Clearance(PathFrom(from, to, dry), {2, 0, 0}), 3.5f);
    NavigationHit hit;
    EXPECT_TRUE(NavigationMesh::Sample({-2, 0, 0}, 5, dry, hit));
    // From the middle of the marsh both edges are 3 away, so either side is right.
    EXPECT_NEAR(std::abs(hit.position.z), 3, 0.2f);
}

TEST(NavigationMesh, SamplesAreTheNearestGroundOrNothing) {
    TestWorld world;
    Build({Floor(0, 0, 20, 20), Wall(0, 0, 4, 4)});
    struct Case {
        Vector3 position;
        float maxDistance;
        std::optional<Vector3> found;
    };
    // Rocks and rims count with the agent's 0.4: from inside the rock the nearest ground is at 2 +
    // 0.4, which is 0.9 away, too far for a reach of 0.5. From x = 30 it is at 10 - 0.4 = 9.6, so
    // a reach of 25 finds it and 20 does not.
    for (const auto& [position, maxDistance, found] :
         {Case{{5, 0, 5}, 1, Vector3(5, 0, 5)}, Case{{5, 3, 5}, 2, {}}, Case{{5, 3, 5}, 5, Vector3(5, 0, 5)},
          Case{{0, 0, 1.5f}, 5, Vector3(0, 0, 2.4f)},    // inside of a rock
          Case{{0, 0, 1.5f}, 0.5f, {}}, Case{{30, 0, 0}, 25, Vector3(9.6f, 0, 0)}, Case{{30, 0, 0}, 20, {}}}) {
        NavigationHit hit;
        EXPECT_EQ(NavigationMesh::Sample(position, maxDistance, Everywhere, hit), found.has_value());
        EXPECT_LT(found ? glm::distance(hit.position, *found) : 0, 0.2f) << position.x << ", " << position.z;
        // A sample that finds nothing leaves infinity in the hit, so an unchecked result can't
        // pass for a real place.
        EXPECT_EQ(hit.position.x == Math::Infinity, !found);
    }
}

TEST(NavigationMesh, EachSizeHasItsOwnMeshAndALaterBuildReplacesIt) {
    TestWorld world;
    const auto& agents = NavigationSettings::Get().Agents();
    ASSERT_GE(agents.size(), 3u);
    const Sources gap{Floor(0, 0, 20, 20), Wall(-5.75f, 0, 10.2f, 1), Wall(5.75f, 0, 10.2f, 1)};    // 1.3 wide
    // Builds for different agents must stand side by side; otherwise just the last one would
    // answer below.
    for (const NavigationAgent& agent : agents) Build(gap, agent);
    const auto through = [&](int size) {
        return PathFrom({0, 0, -5}, {0, 0, 5}, NavigationFilter(agents[std::size_t(size)].id, ~0u)).status;
    };
    EXPECT_EQ(through(0), Complete);
    EXPECT_EQ(through(2), Partial);
    // Replaces the mesh of this agent with one that has no walls.
    Build({Floor(0, 0, 20, 20)}, agents[2]);
    EXPECT_EQ(through(2), Complete);
    // Without a mesh the answer is Invalid, not Partial as for a goal that is cut off.
    NavigationMesh::Clear();
    EXPECT_EQ(through(0), Invalid);
}

TEST(NavigationMesh, BridgesAndTheGroundBelowThemAreTwoFloors) {
    TestWorld world;
    // A ramp of steps leads up to a deck that crosses over the ground.
    Sources sources{Floor(0, 0, 24, 20), Block({0, 2.9f, 0}, {12, 0.2f, 3})};
    // Step i reaches from the ground up to 3 - 0.25 i, so the first is level with the top of the
    // deck and the last is 0.25 high. They are 0.4 wide but 0.3 apart, and overlap.
    for (int i = 0; i < 12; ++i)
        sources.push_back(
            Block({6.2f + float(i) * 0.3f, 1.5f - float(i) * 0.125f, 0}, {0.4f, 3 - float(i) * 0.25f, 3}));
    Build(sources);
    EXPECT_NEAR(Length(PathFrom({0, 0, -5}, {0, 0, 5})), 10, 0.1f) << "below";
    const auto up = PathFrom({0, 0, 0}, {0, 3, 0});
    EXPECT_EQ(up.status, Complete);
    // The goal is right above the start, so the path has to go out to the foot of the steps near x
    // = 9.5 and all the way back.
    EXPECT_GT(Length(up), 18);
    Stander({0, 3, 0});
    EXPECT_NEAR(Length(PathFrom({0, 0, -5}, {0, 0, 5})), 10, 0.1f) << "somebody above is not in the way";
    // The path starts on the deck, although there is ground at the same x and z 3 units below.
    EXPECT_NEAR(PathFrom({0, 3, 0}, {-5, 3, 0}).corners[0].y, 3, 0.1f);
}

// Fills random islands with blocks and compares the mesh with a second, much simpler answer: a
// flood over a grid of 200 by 200 cells. Half of the blocks are built into the mesh and half carve
// it, so both ways have to agree with the same geometry.
TEST(NavigationMesh, WhoCanReachWhomAgreesWithAFlood) {
    TestWorld world;
    constexpr int Side = 200;
    constexpr float Cell = 0.1f, Radius = 0.4f, Doubt = 0.15f;    // gaps that close may go either way
    int reached = 0, cutOff = 0;
    for (int round = 0; round < 12; ++round) {
        Sources sources{Floor(0, 0, Side * Cell, Side * Cell)};
        std::vector<std::pair<Vector2, Vector2>> blocks;    // middle, half size
        for (int i = 0; i < 45; ++i) {
            const Vector2 middle(Random::Range(-10.0f, 10.0f), Random::Range(-10.0f, 10.0f));
            const Vector2 size(Random::Range(0.2f, 4.0f), Random::Range(0.2f, 4.0f));
            blocks.emplace_back(middle, size / 2.0f);
            if (i % 2) {
                sources.push_back(Wall(middle.x, middle.y, size.x, size.y));
            } else {
                Barrier({middle.x, 1, middle.y}, {size.x, 2, size.y});
            }
        }
        Build(sources);

        // Labels the cells: -1 is blocked, 0 free but not reached yet, and from 1 on the number of
        // the connected region.
        const auto flood = [&](float radius) {
            std::vector<int> labels(Side * Side, 0);
            for (int i = 0; i < Side * Side; ++i) {
                const Vector2 point = (Vector2(i % Side, i / Side) + 0.5f) * Cell - Side * Cell / 2;
                bool isFree = std::max(std::abs(point.x), std::abs(point.y)) < Side * Cell / 2 - radius;
                for (const auto& [middle, half] : blocks) {
                    // The gap to a block, taken as zero on an axis where the point lies within it.
                    // A point 0.3 and 0.4 past a corner is 0.5 away, which is free for a radius of
                    // 0.25 and blocked for 0.55.
                    isFree &= glm::length(glm::max(glm::abs(point - middle) - half, Vector2(0))) >= radius;
                }
                labels[std::size_t(i)] = isFree ? 0 : -1;
            }
            int count = 0;
            for (int first = 0; first < Side * Side; ++first) {
                if (labels[std::size_t(first)] != 0) continue;
                std::vector<int> open{first};
                labels[std::size_t(first)] = ++count;
                while (!open.empty()) {
                    const int i = open.back();
                    open.pop_back();
                    // No bounds are checked here: the outermost cells have their middles at 9.95,
                    // beyond the limit of 10 - radius, so the flood stops before it could leave
                    // the grid.
                    for (const int next : {i - 1, i + 1, i - Side, i + Side}) {    // the rim is never free
                        if (labels[std::size_t(next)] != 0) continue;
                        labels[std::size_t(next)] = count;
                        open.push_back(next);
                    }
                }
            }
            return labels;
        };
        // The two floods use radii of 0.55 and 0.25. Joined in the first, two points must be
        // reachable; apart even in the second, they must not be. Pairs between the two are left
        // undecided.
        const std::vector<int> surely = flood(Radius + Doubt), perhaps = flood(Radius - Doubt);
        for (int i = 0; i < 1000; ++i) {
            const int a = Random::Range(0, Side * Side), b = Random::Range(0, Side * Side);
            // Points free at the larger radius are free at the smaller one too, so both labels
            // compared below are real regions.
            if (surely[std::size_t(a)] <= 0 || surely[std::size_t(b)] <= 0) continue;
            const auto point = [](int i) {
                return Vector3(float(i % Side) + 0.5f, 0, float(i / Side) + 0.5f) * Cell - Vector3(10, 0, 10);
            };
            const bool isComplete = PathFrom(point(a), point(b)).status == Complete;
            if (surely[std::size_t(a)] == surely[std::size_t(b)]) {
                EXPECT_TRUE(isComplete);
                ++reached;
            } else if (perhaps[std::size_t(a)] != perhaps[std::size_t(b)]) {
                EXPECT_FALSE(isComplete);
                ++cutOff;
            }
        }
        // Destroying objects changes the list of roots, so the loop goes over a copy. Barriers
        // left standing would carve the island of the next round.
        for (SceneObject* root : std::vector(SceneLife::Roots())) DestroyNow(*root);
    }
    // Makes sure that the random islands gave enough pairs of both kinds, as the checks above
    // prove nothing when they are skipped.
    EXPECT_GT(reached, 100);
    EXPECT_GT(cutOff, 100);
}

TEST(NavigationMesh, WhatMakesNoSenseIsRefusedAndTheOldMeshStays) {
    TestWorld world;
    Build({Floor(0, 0, 20, 20)});
    NavigationSource torn = Floor(0, 0, 5, 5), endless = torn, unknown = Floor(0, 0, 5, 5, 99);
    torn.geometry.indices[4] = 80;
    endless.geometry.vertices[2].x = Math::Infinity;
    const Bounds box{{-5, -1, -5}, {5, 15, 5}}, vast{Vector3(-1e5f), Vector3(1e5f)}, wrong{Vector3(-1), Vector3(NAN)};
    struct Case {
        NavigationAgent agent;
        NavigationSource source;
        Bounds box;
        const char* message;
    };
    const NavigationSource floor = Floor(0, 0, 5, 5);
    // In the list, "wrong" is still the box declared above; the loop variable hides it only in the
    // body.
    for (const Case& wrong :
         {Case{{}, torn, box, "a triangle without corners"}, Case{{}, endless, box, "corners at infinity"},
          Case{{}, unknown, box, "no area 99"}, Case{{}, floor, vast, "the box to build in"},
          Case{{}, floor, wrong, "the box to build in"}, Case{{.radius = 0}, floor, box, "the sizes of agent 0"}}) {
        try {
            NavigationMesh::Build(wrong.agent, {&wrong.source, 1}, wrong.box);
            ADD_FAILURE() << "accepted: " << wrong.message;
        } catch (const std::invalid_argument& error) {
            EXPECT_NE(std::string(error.what()).find(wrong.message), std::string::npos) << error.what();
        }
    }
    // The first mesh still answers, so a refused build has not touched it.
    EXPECT_EQ(PathFrom({-8, 0, 0}, {8, 0, 0}).status, Complete);

    const Vector3 nowhere(NAN, 0, 0), far(1e30f);
    NavigationHit hit;
    // Queries, unlike builds, don't throw on such places: they find nothing.
    for (const Vector3 strange : {nowhere, far, Vector3(Math::Infinity)}) {
        EXPECT_FALSE(NavigationMesh::Sample(strange, 20, Everywhere, hit));
        EXPECT_EQ(PathFrom(strange, {0, 0, 0}).status, Invalid);
        EXPECT_EQ(PathFrom({0, 0, 0}, strange).status, Invalid);
    }
    EXPECT_FALSE(NavigationMesh::Sample({0, 5, 0}, NAN, Everywhere, hit));
    // A body at no real place must not spoil the mesh for others.
    Stander(nowhere);
    EXPECT_EQ(PathFrom({-8, 0, 0}, {8, 0, 0}).status, Complete);

    // No sources and a box without extent are no error. Such a build is accepted and replaces the
    // old mesh with one that has no ground.
    for (const Bounds& empty : {Bounds(), Bounds{{0, 0, 0}, {0, 15, 0}}}) {
        NavigationMesh::Build({}, {}, empty);
        EXPECT_FALSE(NavigationMesh::Sample({0, 0, 0}, 20, Everywhere, hit));
        EXPECT_EQ(PathFrom({-8, 0, 0}, {8, 0, 0}).status, Invalid);
    }
}
