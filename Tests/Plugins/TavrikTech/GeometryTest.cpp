/*
 * Checks distances, angles, rounding and random points with numbers that can be worked out by
 * hand. Everything but the last test is plain calculation. The last one draws 3000 times and tests
 * both that no value leaves its range and that the values spread evenly over it.
 */
#include "Plugins/TavrikTech/Extenders/Vector2Extender.h"
#include "Plugins/TavrikTech/Extenders/Vector3Extender.h"
#include "Plugins/TavrikTech/Extenders/VectorIntExtender.h"
#include "Plugins/TavrikTech/Utils/MinMax.h"
#include "Plugins/TavrikTech/Utils/RandomUtils.h"
#include "Plugins/TavrikTech/Utils/Vector3Utils.h"
#include "Tests/TestWorld.h"

TEST(Geometry, MeasuresOnTheGroundAndInSpace) {
    // They differ by 3, -12 and 4: along the ground 9 + 16 is 25, in space 144 more makes 169.
    const Vector3 a{1, 5, 2}, b{4, -7, 6};
    EXPECT_EQ(Vector3Utils::SqrDistanceXZ(a, b), 25);
    EXPECT_EQ(Vector3Utils::DistanceXZ(a, b), 5);
    EXPECT_EQ(Vector3Utils::SqrDistance(a, b), 169);
    EXPECT_EQ(Vector3Utils::CrossY(Math::Forward, Math::Right), 1);

    const std::vector<Vector3> path{{0, 0, 0}, {1, 0, 0}, {3, 0, 0}};
    EXPECT_EQ(Vector3Utils::Distance(path), 3);
    // The second argument counts points, not stretches: two points span 1, and asking for four of
    // three throws.
    EXPECT_EQ(Vector3Utils::Distance(path, 2), 1);
    // Adds the squares of the stretches, 1 + 4, and does not square the whole length.
    EXPECT_EQ(Vector3Utils::SqrDistance(path), 5);
    EXPECT_EQ(Vector3Utils::Distance(std::vector<Vector2>{{0, 0}, {3, 4}, {3, 10}}), 11);
    EXPECT_THROW(Vector3Utils::Distance(path, 4), std::out_of_range);
}

TEST(Geometry, TellsAnglesAllTheWayRound) {
    // Angles grow clockwise seen from above, so right to forward is 270. Length does not matter,
    // and a zero vector gives 0.
    struct {
        Vector3 from, to;
        float angle;
    } rows[] = {
        {Math::Forward, Math::Right, 90}, {Math::Right, Math::Forward, 270}, {Math::Right, Math::Right, 0},
        {Math::Right, -Math::Right, 180}, {Vector3(0), Math::Right, 0},      {Math::Forward * 3.0f, -Math::Right, 270},
    };
    for (const auto& row : rows) EXPECT_NEAR(Vector3Utils::Angle360(row.from, row.to, Math::Up), row.angle, 1e-3f);
}

TEST(Geometry, ReplacesPartsOfVectors) {
    EXPECT_EQ(Vector3Extender::Y(Vector3(1, 2, 3), 0), Vector3(1, 0, 3));
    EXPECT_EQ(Vector2Extender::ToVector3XZ(Vector2(4, 7), 2), Vector3(4, 2, 7));
    EXPECT_EQ(Vector3Extender::ToVector2XZ(Vector3(4, 2, 7)), Vector2(4, 7));
    EXPECT_EQ(Vector2IntExtender::ToVector3XZ(glm::ivec2(4, 7)), glm::ivec3(4, 0, 7));
    // Halves go to the even neighbour, so 2.5 becomes 2 and 3.5 becomes 4.
    EXPECT_EQ(Vector2Extender::Round({2.5f, 3.5f}), Vector2(2, 4));
    EXPECT_EQ(Vector3Extender::Round({0.26f, 1.74f, -0.26f}, 0.5f), Vector3(0.5f, 1.5f, -0.5f));
}

TEST(Geometry, ChanceStaysInItsRange) {
    TestWorld world;
    EXPECT_EQ(MinMaxFloat(-1).GetRandom(), -1);
    // With the ends the wrong way round, the first one is returned.
    EXPECT_EQ(MinMaxFloat(5, 1).GetRandom(), 5);
    EXPECT_EQ(RandomUtils::InsideRingXZ({0, 0}), Vector3(0));

    std::array<int, 4> counts{};
    int inner = 0;
    // The box is flat along z, so points must be found in it even without depth.
    const Bounds box{{-1, 2, 3}, {1, 4, 3}};
    for (int i = 0; i < 3000; ++i) {
        // Both ends can be drawn. A value outside 0 to 3 makes at() throw, and slot 0 must stay
        // empty.
        ++counts.at(std::size_t(MinMaxInt(1, 3).GetRandom()));
        const Vector3 point = RandomUtils::InsideRingXZ({1, 3});
        const float distance = glm::length(point);
        EXPECT_TRUE(point.y == 0 && distance > 0.999f && distance < 3.001f);
        // From radius 1 to 3 the area is 9 - 1 = 8 times pi, and up to the root of 5 it is 4.
        // Drawing the radius evenly would crowd the inner half.
        inner += distance < std::sqrt(5.0f);    // half of the area
        EXPECT_TRUE(box.Contains(RandomUtils::InsideBounds(box)));
        // The height is the middle of the box, between 2 and 4.
        EXPECT_EQ(RandomUtils::InsideBoundsXZ(box).y, 3);
    }
    EXPECT_EQ(counts[0], 0);
    // A margin of 120 is more than four standard deviations, so an even spread hardly ever fails.
    for (const int count : {counts[1], counts[2], counts[3]}) EXPECT_NEAR(count, 1000, 120);
    EXPECT_NEAR(inner, 1500, 120);
}
