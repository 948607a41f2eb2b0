/*
 * Checks particles, trails, the camera and visibility callbacks by simulating frames and reading
 * state, with no picture to compare. Each test first creates a TestWorld, writes small JSON
 * content into it or builds objects by hand, then advances time with Run or Frame. Most
 * expectations depend on those frames, so the order of moving, advancing and checking matters.
 */
#include <gtest/gtest.h>

#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/Environment.h"
#include "Engine/Graphics/Lines.h"
#include "Engine/Graphics/MeshRenderer.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Tests/TestWorld.h"

TEST(Particles, TellWhenTheLastOneHasGone) {
    TestWorld world;
    world.Write("Chips", R"({ "ParticleSystem": { "burst": 5, "duration": 0.1, "life": [0.4, 0.5], "gravity": 9 } })");
    auto& chips = Instantiate(Content::Load<ParticleSystem>("Chips"));
    int stops = 0;
    chips.Stopped.Add(&chips, [&] { ++stops; });
    // 0.35 s falls short of the shortest life of 0.4, so all five must remain; the next 0.2 s
    // bring the total to 0.55, past the longest life of 0.5.
    world.Run(0.35);
    EXPECT_EQ(chips.Particles().size(), 5u);
    EXPECT_EQ(stops, 0);
    world.Run(0.2);
    EXPECT_EQ(stops, 1);

    chips.sceneObject().SetActive(false);
    chips.sceneObject().SetActive(true);
    EXPECT_EQ(chips.Particles().size(), 5u) << "an effect from the pool plays again";
    world.Run(1);
    EXPECT_EQ(stops, 2);
}

TEST(Particles, MarkTheWayOfWhatMoves) {
    TestWorld world;
    world.Write("Wake", R"({ "ParticleSystem": { "loops": true, "trail": 4, "life": [9, 9] } })");
    auto& wake = Instantiate(Content::Load<ParticleSystem>("Wake"));
    world.Run(1);
    EXPECT_EQ(wake.Particles().size(), 0u);
    // Thirty steps of 0.1 cover 3 units, and 4 particles per unit give 12. The life of 9 s keeps
    // the early ones from dying before the count.
    for (int i = 1; i <= 30; ++i) {
        wake.sceneObject().SetPosition({0, 0, float(i) / 10});
        world.Frame();
    }
    EXPECT_NEAR(double(wake.Particles().size()), 12, 1);
}

TEST(Trails, StayBehindForAWhile) {
    TestWorld world;
    SceneObject& object = SceneObject::Create("Arrow");
    auto& trail = object.Add<TrailRenderer>();
    for (int i = 0; i < 10; ++i) {
        object.SetPosition({float(i), 0, 0});
        world.Frame();
    }
    EXPECT_NEAR(trail.WorldBounds().Size().x, 9, 0.3);
    world.Run(1);
    EXPECT_TRUE(trail.WorldBounds().IsEmpty() || trail.WorldBounds().Size().x < 0.3f);
}

TEST(Cameras, FindTheGroundUnderAFinger) {
    TestWorld world;
    world.Write("Eye", R"({ "at": [0, 25, -22], "turn": [48, 0, 0], "Camera": { "isMain": true } })");
    EXPECT_FALSE(Camera::Main());
    const Camera& camera = Instantiate(Content::Load<Camera>("Eye"));
    EXPECT_EQ(Camera::Main().Get(), &camera);
    for (const Vector3 place : {Vector3(0), Vector3(3, 0, -4), Vector3(-2, 1, 5)}) {
        // The depth that ToScreen returns is dropped here, so only a direction can come back: the
        // ray must point from its origin towards the place.
        const Ray ray = camera.ScreenRay(Vector2(camera.ToScreen(place)));
        EXPECT_GT(glm::dot(glm::normalize(place - ray.origin), ray.direction), 0.99999f);
    }
    EXPECT_LT(camera.ToScreen({0, 60, -50}).z, 0) << "behind the camera";
}

namespace {
class Watcher : public Component {
public:
    // Goes up and down by one per callback, so it stays at 0 or 1 only while the two alternate.
    int seen = 0;

    FIELDS(Component)

protected:
    void OnVisible() override { ++seen; }
    void OnInvisible() override { --seen; }
};
COMPONENT(Watcher)
}    // namespace

TEST(Renderers, KnowWithoutAWindowWhetherTheyAreSeen) {
    TestWorld world;
    world.Write("Eye", R"({ "Camera": {} })");
    Instantiate(Content::Load<SceneObject>("Eye"));
    SceneObject& object = SceneObject::Create("Ball");
    auto& watcher = object.Add<Watcher>();
    auto mesh = std::make_shared<Mesh>();
    mesh->bounds = {Vector3(-0.5f), Vector3(0.5f)};
    object.Add<MeshRenderer>().SetMesh(mesh);

    // The last two rows differ only in bend, so the bend alone must hide the ball at 100.
    const struct {
        float distance, bend;
        int seen;
    } steps[] = {{10, 0, 1}, {-10, 0, 0}, {100, 0, 1}, {100, 0.01f, 0}};
    for (const auto& [distance, bend, seen] : steps) {
        object.SetPosition({0, 0, distance});
        Environment::Now().bend = bend;
        world.Frame();
        EXPECT_EQ(watcher.seen, seen) << distance << " ahead, world bent by " << bend;
    }
    // The last row left the ball unseen, so it is brought back into view first. SetActive must
    // then report the loss itself, as no frame follows it.
    object.SetPosition({0, 0, 10});
    Environment::Now().bend = 0;
    world.Frame();
    object.SetActive(false);
    EXPECT_EQ(watcher.seen, 0) << "nobody sees what is switched off";
}
