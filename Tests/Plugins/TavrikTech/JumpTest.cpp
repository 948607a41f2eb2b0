/*
 * Checks the flights in AnimationUtils that carry one object to a place on another, which may
 * turn, move or vanish meanwhile. The fixture supplies a fish that flies and a boat it flies to,
 * both starting at the origin. Tests start a flight, let the world run for part of its time and
 * compare the fish with a place worked out by hand.
 */
#include "Engine/Scene/SceneTweens.h"
#include "Plugins/TavrikTech/Utils/AnimationUtils.h"
#include "Tests/TestWorld.h"

namespace {

class JumpTest : public testing::Test {
protected:
    void ExpectAt(Vector3 place) {
        EXPECT_LT(glm::distance(fish.Position(), place), 1e-4f)
            << fish.Position().x << " " << fish.Position().y << " " << fish.Position().z;
    }

    TestWorld world;
    SceneObject& fish = SceneObject::Create("Fish");
    SceneObject& boat = SceneObject::Create("Boat");
};

}    // namespace

TEST_F(JumpTest, RisesToItsHeightHalfwayAndLandsExactly) {
    boat.SetPosition({10, 1, 0});
    boat.SetRotation(Math::FromEuler({0, 90, 0}));
    // The boat is turned by 90 degrees, so the offset's 2 forward points along world x and the
    // landing place is (12, 2, 0). Halfway, the straight line is at (6, 1, 0), the jump adds its
    // height of 3, and the scale is midway between 1 and 0.5.
    const SequenceHandle jump = AnimationUtils::JumpTo(fish, boat, {0, 1, 2}, {}, Vector3(0.5f), 3, 1);
    ExpectAt({0, 0, 0});
    world.Run(0.5);
    ExpectAt({6, 1 + 3, 0});
    EXPECT_FLOAT_EQ(fish.LocalScale().x, 0.75f);
    // Slightly more than the remaining half second, so that the last step is surely included.
    world.Run(0.52);
    ExpectAt({12, 2, 0});
    EXPECT_LT(Math::Angle(fish.Rotation(), boat.Rotation()), 0.1f);
    EXPECT_EQ(fish.LocalScale(), Vector3(0.5f));
    EXPECT_FALSE(jump.IsRunning());
}

TEST_F(JumpTest, LandsOnABoatThatSailsAway) {
    AnimationUtils::JumpTo(fish, boat, {0, 1, 0});
    MoveTo(boat, {5, 0, 20}, 1).SetEase(Ease::Linear);
    Vector3 landed{0};
    for (int frame = 0; frame < 60 && landed == Vector3(0); ++frame) {
        // Taken before the frame: the landing is compared with where the boat was when the frame
        // began, not with where its own tween puts it during that frame.
        const Vector3 slot = boat.ToWorld({0, 1, 0});
        world.Frame();
        if (fish.Position() == slot) landed = slot;
    }
    // The boat covers 20 along z in one second, so 10 means a landing after about half a second,
    // the duration used when none is given.
    EXPECT_NEAR(landed.z, 10, 0.5f);
}

TEST_F(JumpTest, BendsFromItsPushTowardsTheEnd) {
    boat.SetPosition({8, 0, 0});
    AnimationUtils::MoveToWithImpulse(fish, {0, 4, 0}, boat, Vector3(0), {}, {}, 1);
    world.Run(0.5);
    // This is the midpoint of a quadratic curve with the push as its middle point: half of (0, 4,
    // 0) plus a quarter of (8, 0, 0) gives (2, 2, 0).
    ExpectAt({2, 2, 0});
    world.Run(0.52);
    ExpectAt({8, 0, 0});
}

TEST_F(JumpTest, StopsWithTheGameAndWithTheFish) {
    boat.SetPosition({10, 0, 0});
    AnimationUtils::MoveTo(fish, boat, Vector3(0), {}, {}, 1);
    world.Run(0.2);
    Time::SetScale(0);
    world.Run(1);
    ExpectAt({2, 0, 0});
    Time::SetScale(1);
    fish.SetActive(false);
    world.Run(1);
    ExpectAt({2, 0, 0});
    // A flight asked of an inactive object must not start at all.
    EXPECT_FALSE(AnimationUtils::MoveTo(fish, boat).IsRunning());
}

TEST_F(JumpTest, EndsWhereItIsWhenTheBoatSinks) {
    boat.SetPosition({10, 0, 0});
    AnimationUtils::MoveTo(fish, boat, Vector3(0), {}, {}, 1);
    world.Run(0.5);
    // The fish has covered 5 of 10 when its target goes; it must stay there and not jump to the
    // end.
    DestroyNow(boat);
    world.Run(1);
    ExpectAt({5, 0, 0});
}
