/*
 * Lets a small physics world run and measures what became of its objects: trigger events, extra
 * gravity and a slice-shaped collider. Those tests write JSON prefabs into a TestWorld of their
 * own, instantiate them and move time on with world.Run() where something has to fall. The throws
 * need no objects, as their flight is added up step by step in the test itself.
 */
#include "Engine/Physics/Physics.h"
#include "Plugins/TavrikTech/Extenders/ColliderExtender.h"
#include "Plugins/TavrikTech/Physics/ConeCollider.h"
#include "Plugins/TavrikTech/Physics/RigidbodyPlus.h"
#include "Plugins/TavrikTech/Utils/RigidbodyUtils.h"
#include "Plugins/TavrikTech/Utils/TriggerListeners.h"
#include "Tests/TestWorld.h"

TEST(TriggerListener, HearsAPebbleFallThroughTheHoop) {
    TestWorld world;
    world.Write("Hoop", R"({ "BoxCollider": { "size": [2, 0.5, 2] }, "EventTriggerListener": {},
                             "WiredEventTriggerListener": { "OnExitEvent": [["/Bell", "SetActive", true]] },
                             "/Bell": { "active": false } })");
    world.Write("Pebble", R"({ "at": [0, 2, 0], "RigidBody": {}, "SphereCollider": { "radius": 0.1 } })");
    SceneObject& hoop = Instantiate(Content::Load<SceneObject>("Hoop"));
    const SceneObject& pebble = Content::Load<SceneObject>("Pebble");
    const Ref<EventTriggerListener> listener = hoop.Get<EventTriggerListener>();
    int heard = 0;
    listener->Enter.Add(&hoop, [&](Collider&) { ++heard; });

    Instantiate(pebble);
    world.Run(1.5);
    EXPECT_EQ(heard, 1);
    // OnExitEvent switches the bell on, so this shows that the pebble also left the hoop and did
    // not come to rest on it.
    EXPECT_TRUE(hoop.Find("Bell")->IsActive());

    listener->SetEnabled(false);
    Instantiate(pebble);
    world.Run(1.5);
    EXPECT_EQ(heard, 1);
}

TEST(RigidbodyUtils, ThrowsHitTheirTarget) {
    TestWorld world;
    const Vector3 from{1, 2, 3}, to{6, 0, -4};
    constexpr int Steps = 20'000;
    constexpr float Time = 1.5f, Step = Time / Steps;
    for (const float drag : {0.0f, 0.5f}) {
        Vector3 place = from, velocity = RigidbodyUtils::GetVelocityToHitTargetAtTime(from, to, Time, drag);
        for (int i = 0; i < Steps; ++i) {
            // Drag grows linearly with velocity. A step lasts 1.5 / 20,000 = 0.000075 s, small
            // enough to keep the summed error well under the 0.01 allowed at the target.
            velocity += (Physics::Gravity() - velocity * drag) * Step;
            place += velocity * Step;
        }
        EXPECT_LT(glm::distance(place, to), 0.01f) << drag;
    }
}

TEST(RigidbodyPlus, AHeavyStoneFallsFaster) {
    TestWorld world;
    world.Write("Stone", R"({ "RigidBody": {}, "SphereCollider": {} })");
    world.Write("HeavyStone", R"({ "is": "Stone", "at": [5, 0, 0], "RigidbodyPlus": { "_gravityMultiplier": 3 } })");
    const SceneObject& stone = Instantiate(Content::Load<SceneObject>("Stone"));
    const SceneObject& heavy = Instantiate(Content::Load<SceneObject>("HeavyStone"));
    world.Run(1);
    // Both start at rest at height 0, so after equal times their heights stand in the ratio of
    // their accelerations, 3 to 1. The 5 units between them keep the spheres from touching.
    EXPECT_NEAR(heavy.Position().y / stone.Position().y, 3, 0.3f);
}

TEST(ConeCollider, IsASliceInFrontOfItsObject) {
    TestWorld world;
    world.Write("Slice", R"({ "ConeCollider": { "_angle": 90, "_radius": 2, "_height": 1 } })");
    const Ref<ConeCollider> cone = Instantiate(Content::Load<ConeCollider>("Slice"));
    const Ref<MeshCollider> mesh = cone->Get<MeshCollider>();
    const auto reaches = [&](Vector3 point) {
        std::array<Ref<Collider>, 1> found;
        return Physics::OverlapSphere(found, point, 0.01f, {.triggers = true}) == 1;
    };
    EXPECT_TRUE(mesh->IsTrigger());
    // The slice opens 45 degrees to either side of +z and reaches 0.5 up and down. {1, 0, 1.3}
    // lies at about 38 degrees and 1.64 away, so inside; {1.3, 0, 1} lies at about 52 degrees, so
    // outside.
    struct {
        Vector3 point;
        bool isInside;
    } rows[] = {{{0, 0, 1.9f}, true},
                {{1, 0, 1.3f}, true},
                {{1.3f, 0, 1}, false},
                {{0, 0, -0.3f}, false},
                {{0, 0.6f, 1}, false}};
    for (const auto& row : rows) EXPECT_EQ(reaches(row.point), row.isInside) << row.point.x << " " << row.point.z;
    cone->SetRadius(1);
    EXPECT_FALSE(reaches({0, 0, 1.9f}));

    // The radius is 1 by now, so points taken from a mesh that still had radius 2 would often
    // miss.
    for (int i = 0; i < 50; ++i) EXPECT_TRUE(reaches(ColliderExtender::RandomPoint(*mesh)));
}
