/*
 * Checks which colliders of a scene become ground. An Island holds a flat piece of land with its
 * top at 0; a test hangs more boxes under its root, calls Build, and asks with Nearest where
 * somebody would stand. Sources are collected inside Build, so boxes have to be in place before
 * it.
 */
#include "Engine/Physics/Colliders.h"
#include "Engine/Scene/Layers.h"
#include "Tests/Engine/Navigation/Ground.h"
#include "Tests/TestWorld.h"

namespace {

SceneObject& Box(SceneObject& parent, const char* layer, Vector3 place, Vector3 size) {
    SceneObject& object = SceneObject::Create("Box", &parent);
    object.SetLayer(Layers::Find(layer));
    object.SetPosition(place);
    object.Add<BoxCollider>().SetSize(size);
    return object;
}

/// An island of land.
struct Island {
    SceneObject& root = SceneObject::Create("Island");

    Island() { Box(root, "Terrain.Ground", {0, -0.5f, 0}, {20, 1, 20}); }

    void Build(const std::vector<NavigationMarkup>& markups = {}) {
        // Two layers are collected, and what carries no markup becomes area 0.
        const auto sources =
            CollectNavigationSources(root, Layers::Mask({"Terrain.Ground", "ObstaclePhysic.Low"}), 0, markups);
        NavigationMesh::Build({}, sources, {{-10, -1, -10}, {10, 15, 10}});
    }
    // The result of the sample is not looked at: a miss leaves infinity in the hit, and the
    // comparisons fail on that.
    Vector3 Nearest(Vector3 position, unsigned areas = ~0u) {
        NavigationHit hit;
        NavigationMesh::Sample(position, 20, NavigationFilter(0, areas), hit);
        return hit.position;
    }
};

}    // namespace

TEST(NavigationSource, PeopleStandOnLandAndHillsButNotOnObstacles) {
    TestWorld world;
    Island island;
    Box(island.root, "Terrain.Ground", {-5, 1, 0}, {4, 2, 4});
    Box(island.root, "ObstaclePhysic.Low", {5, 0.5f, 0}, {4, 1, 4});
    Box(island.root, "Default", {0, 1, 5}, {4, 2, 4});    // somebody else's layer
    Box(island.root, "Terrain.Ground", {0, 1, -5}, {4, 2, 4}).Get<Collider>()->SetIsTrigger(true);
    island.Build();
    EXPECT_LT(glm::distance(island.Nearest({-5, 2, 0}), Vector3(-5, 2, 0)), 0.01f);
    EXPECT_NEAR(std::abs(island.Nearest({5, 1, 0.5f}).x - 5), 0, 2.6f);
    // The obstacle is 1 high, and its top must not count. The nearest ground lies beside it, at
    // most 2 + 0.4 from its middle, at height 0.
    EXPECT_NEAR(island.Nearest({5, 1, 0.5f}).y, 0, 0.01f);
    EXPECT_LT(glm::distance(island.Nearest({0, 0, 5}), Vector3(0, 0, 5)), 0.01f);
    EXPECT_LT(glm::distance(island.Nearest({0, 0, -5}), Vector3(0, 0, -5)), 0.01f);
}

TEST(NavigationSource, SamplesLieOnTheSlopeItself) {
    TestWorld world;
    Island island;
    SceneObject& ramp = Box(island.root, "Terrain.Ground", {0, 0, 0}, {6, 1, 12});
    ramp.SetLocalEuler({-25, 0, 0});
    island.Build();
    for (float z = -0.8f; z < 4; z += 0.37f) {
        // The slope rises by about 0.47 for each unit of z, so these places stay a little above
        // it.
        const Vector3 found = island.Nearest({0, 1.2f + z * 0.5f, z});
        // In the ramp's own space its top is flat at 0.5, half the thickness of the box, whatever
        // the tilt.
        const Vector3 onRamp = ramp.ToLocal(found);
        EXPECT_NEAR(onRamp.y, 0.5f, 0.01f) << z;
    }
}

TEST(NavigationSource, MarkedObjectsAreLeftOutOrAreGroundOfAnotherKind) {
    TestWorld world;
    Island island;
    SceneObject &ignored = SceneObject::Create("Ignored", &island.root),
                &swamp = SceneObject::Create("Swamp", &island.root);
    Box(ignored, "Terrain.Ground", {-5, 1, 0}, {4, 2, 4});
    Box(swamp, "Terrain.Ground", {5, 1, 0}, {4, 2, 4});
    island.Build({{ignored}, {swamp, 1}});
    // Had the ignored box been collected, the land beneath it would be covered.
    EXPECT_NEAR(island.Nearest({-5, 0, 0}).y, 0, 0.01f);
    EXPECT_NEAR(island.Nearest({5, 2, 0}, 1 << 1).y, 2, 0.01f);
    // With area 1 masked out, the top of the swamp is gone and the land beside it is nearest.
    EXPECT_NEAR(island.Nearest({5, 2, 0}, 1 << 0).y, 0, 0.01f);
}
