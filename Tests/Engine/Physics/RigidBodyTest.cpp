/*
 * Lets bodies fall, rest and be pushed out of the ground, then compares their heights with what
 * gravity and the box sizes predict. PutItem gives the usual body, a cube of 0.4, whose centre
 * rests 0.2 above whatever holds it. Several tests let the item settle before they change
 * something, so the change must reach a body already at rest.
 */
#include "Tests/Engine/Physics/Scenery.h"
#include "Tests/TestWorld.h"

namespace {

RigidBody& PutItem(Vector3 position) {
    SceneObject& item = PutObject("Item", position);
    item.Add<BoxCollider>().SetSize(Vector3(0.4f));
    return item.Add<RigidBody>();
}

}    // namespace

TEST(RigidBodies, AreThrownAndComeToRest) {
    TestWorld world;
    PutGround();
    RigidBody& item = PutItem({0, 0.5f, 0});
    item.AddVelocity({2, 8, 0});
    EXPECT_EQ(item.Velocity(), Vector3(2, 8, 0));    // before any step
    world.Run(0.8);
    EXPECT_NEAR(item.sceneObject().Position().x, 1.6f, 0.05f);
    // The height of a throw after 0.8 seconds: 0.5 + 6.4 - 3.14, about 3.76. The tolerance leaves
    // room for the error of stepping.
    EXPECT_NEAR(item.sceneObject().Position().y, 0.5f + 8 * 0.8f - 0.5f * 9.81f * 0.64f, 0.1f);
    world.Run(4);
    EXPECT_NEAR(item.sceneObject().Position().y, 0.2f, 0.05f);
    EXPECT_LT(glm::dot(item.Velocity(), item.Velocity()), 0.1f);
    EXPECT_LT(glm::dot(item.AngularVelocity(), item.AngularVelocity()), 0.1f);
}

TEST(RigidBodies, StayWhereCodePutsThemWhileKinematic) {
    TestWorld world;
    PutGround();
    RigidBody& item = PutItem({0, 3, 0});
    item.SetIsKinematic(true);
    // This velocity must neither move the kinematic item nor be saved up for the moment it turns
    // dynamic.
    item.AddVelocity({0, 5, 0});
    world.Run(0.5);
    EXPECT_EQ(item.sceneObject().Position(), Vector3(0, 3, 0));

    item.SetIsKinematic(false);    // from rest, and from where it is now
    item.sceneObject().SetPosition({4, 3, 0});
    EXPECT_EQ(item.Velocity(), Vector3(0));
    world.Run(0.2);
    EXPECT_EQ(item.sceneObject().Position().x, 4);
    EXPECT_LT(item.sceneObject().Position().y, 2.9f);

    Physics::SetGravity({0, 9.81f, 0});
    world.Run(1);
    EXPECT_GT(item.sceneObject().Position().y, 3);
}

TEST(RigidBodies, AreHeldByWhatIsSolidForThem) {
    struct Case {
        const char* what;
        std::function<void(RigidBody& item, BoxCollider& shelf)> prepare;
        bool isHeld;
    };
    const Case cases[] = {
        {"a solid shelf", [](auto&, auto&) {}, true},
        {"a trigger", [](auto&, auto& shelf) { shelf.SetIsTrigger(true); }, false},
        {"a shelf taken away", [](auto&, auto& shelf) { shelf.SetEnabled(false); }, false},
        {"an item that detects nothing", [](auto& item, auto&) { item.SetDetectCollisions(false); }, false},
        {"an item without a solid collider",
         [](auto& item, auto&) { item.template Get<Collider>()->SetIsTrigger(true); }, false},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        TestWorld world;
        auto& shelf = PutBox({0, 1, 0}, {4, 0.5f, 4});
        RigidBody& item = PutItem({0, 1.5f, 0});
        world.Run(0.5);
        // The shelf's top is at 1.25, so the item rests at 1.45. No ground lies below: once let
        // go, it falls about 1.2 in half a second, far past 1.4.
        ASSERT_GT(item.sceneObject().Position().y, 1.4f);
        each.prepare(item, shelf);
        world.Run(0.5);
        EXPECT_EQ(item.sceneObject().Position().y > 1.4f, each.isHeld);
    }
}

TEST(RigidBodies, LieOnTheGroundAtAnySize) {
    TestWorld world;
    PutGround();
    RigidBody& item = PutItem({0, 0.2f, 0});
    world.Run(0.5);
    ASSERT_NEAR(item.sceneObject().Position().y, 0.2f, 0.05f);
    for (const float size : {3.0f, 0.5f}) {    // it grows or shrinks where it lies
        // The scale is absolute, not a factor on the last one. At 3 the item is suddenly 0.4 deep
        // in the ground and must rise to 0.6; at 0.5 it hangs in the air and must fall to 0.1.
        item.sceneObject().SetLocalScale(size);
        world.Run(3);
        EXPECT_NEAR(item.sceneObject().Position().y, 0.2f * size, 0.05f);
    }
}

TEST(RigidBodies, RestOnWhatIsFixedToThem) {
    TestWorld world;
    PutGround();
    RigidBody& item = PutItem({0, 1.2f, 0});
    SceneObject& stand = PutBox({0, 0.5f, 0}, {1, 1, 1}).sceneObject();
    world.Run(0.5);
    ASSERT_NEAR(item.sceneObject().Position().y, 1.2f, 0.05f);
    // The stand now moves with the item, so the two rest on the ground together and the height
    // stays 1 + 0.2. Without the stand's collider the item would sink to 0.2.
    stand.SetParent(&item.sceneObject());
    world.Run(1);
    EXPECT_NEAR(item.sceneObject().Position().y, 1.2f, 0.05f);
    stand.SetParent(nullptr);
    stand.SetPosition({5, 0.5f, 0});
    world.Run(1);
    EXPECT_NEAR(item.sceneObject().Position().y, 0.2f, 0.05f);
}

TEST(RigidBodies, LeaveOverlapsNoFasterThanAllowed) {
    for (const float speed : {0.5f, 2.0f}) {
        TestWorld world;
        PutGround();
        RigidBody& item = PutItem({0, -0.2f, 0});    // its half is deeper than it is high
        item.SetUseGravity(false);
        item.SetMaxDepenetrationSpeed(speed);
        // Getting free takes a rise of 0.4, from -0.2 to 0.2. A tenth of a second covers 0.05 or
        // 0.2, so the item is still on its way and the limit is what gets measured.
        world.Run(0.1);
        EXPECT_NEAR(item.sceneObject().Position().y, -0.2f + speed * 0.1f, 0.02f);
    }
}
