/*
 * Checks collider shapes and the queries of Physics against values worked out by hand. Each test
 * builds its own TestWorld and fills it, mostly with the helpers of Scenery.h. Bounds, surfaces
 * and casts are asked for right after a change, without a frame in between, so changes that took
 * effect at the next step would make these tests fail.
 */
#include "Engine/Graphics/Mesh.h"
#include "Engine/Scene/Layers.h"
#include "Tests/Engine/Physics/Scenery.h"
#include "Tests/TestWorld.h"

namespace {

void ExpectNear(Vector3 value, Vector3 wanted, float tolerance = 1e-4f) {
    EXPECT_LT(glm::distance(value, wanted), tolerance) << value.x << " " << value.y << " " << value.z;
}

constexpr Vector3 Down{0, -1, 0};

}    // namespace

TEST(Colliders, HaveTheirBoundsAtOnceWhereverTheyStand) {
    TestWorld world;
    SceneObject& parent = PutObject("Parent", {10, 0, 0}, {0, 90, 0});
    parent.SetLocalScale({1, 2, 3});
    SceneObject& child = SceneObject::Create("Child", &parent);
    // The parent's scale stretches this offset to 3 along z, and its turn of 90 degrees lays it
    // along x: 10 + 3 = 13. The unit box grows to 1 x 2 x 3 and, once turned, measures 3 x 2 x 1
    // in the world.
    child.SetLocalPosition({0, 0, 1});
    auto& box = child.Add<BoxCollider>();
    box.SetSize({1, 1, 1});
    ExpectNear(box.WorldBounds().Center(), {13, 0, 0});
    ExpectNear(box.WorldBounds().Size(), {3, 2, 1});

    parent.SetLocalScale(1);
    ExpectNear(box.WorldBounds().Size(), {1, 1, 1});
    ExpectNear(box.ClosestPoint({20, 0, 0}), {11.5f, 0, 0});
    ExpectNear(box.ClosestPoint({11.2f, 0.1f, 0}), {11.2f, 0.1f, 0});

    world.Write("Rock", R"({ "SphereCollider": { "radius": 2, "center": [0, 1, 0] } })");
    const auto& rock = Content::Load<SphereCollider>("Rock");
    ExpectNear(rock.WorldBounds().min, {-2, -1, -2});
}

TEST(Colliders, GiveTheirSurfaceToThoseWhoBuildOnIt) {
    TestWorld world;
    // Sums the signed volumes of the tetrahedra between each triangle and (5, 5, 5). For a closed
    // surface that point may lie anywhere; triangles that face inwards make the sum negative.
    const auto volume = [](const Collider& collider) {    // also tells whether the triangles face outwards
        const ColliderGeometry geometry = collider.WorldGeometry();
        float sum = 0;
        for (std::size_t i = 0; i < geometry.indices.size(); i += 3) {
            const auto corner = [&](std::size_t j) {
                return geometry.vertices[geometry.indices[i + j]] - Vector3(5, 5, 5);
            };
            sum += glm::dot(corner(0), glm::cross(corner(1), corner(2))) / 6;
        }
        return sum;
    };
    auto& box = PutBox({1, 2, 3}, {1, 2, 4}, {10, 20, 30});
    EXPECT_NEAR(volume(box), 8, 1e-3);
    auto& ball = PutObject("Ball", {0, 0, 0}).Add<SphereCollider>();
    EXPECT_NEAR(volume(ball), 4 * Math::Pi / 3 / 8, 0.1);

    auto& wedge = PutObject("Wedge", {0, 0, 0}).Add<MeshCollider>();
    wedge.SetConvex(true);
    // Without indices the hull must come from the points alone. The last one lies inside, as 0.1 +
    // 0.1 + 0.1 < 1, and adds nothing to the volume of 1/6.
    wedge.SetMesh({{0, 0, 0}, {1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {0.1f, 0.1f, 0.1f}}, {});
    EXPECT_NEAR(volume(wedge), 1.0f / 6, 1e-4);
    // Mirroring reverses the winding of the triangles, so the geometry has to turn them back for
    // the sum to stay positive.
    wedge.sceneObject().SetLocalScale({-2, 1, 1});
    EXPECT_NEAR(volume(wedge), 2.0f / 6, 1e-4);
}

TEST(Colliders, SayWhichObjectHasAMeshWithoutTriangles) {
    TestWorld world;
    auto& collider = PutObject("Broken rock", {0, 0, 0}).Add<MeshCollider>();
    try {
        collider.SetMesh(Mesh{.vertices = {{.position = {0, 0, 0}}}});
        ADD_FAILURE() << "nobody complained";
    } catch (const std::exception& error) {
        EXPECT_STREQ(error.what(), "/Broken rock: the mesh of its collider has no triangles");
    }
    world.Frame();
    ASSERT_EQ(world.TakeTroubles().size(), 1u);    // it still has no mesh

    Mesh mesh;
    for (const Vector3 corner : {Vector3(-1, 0, -1), Vector3(-1, 0, 1), Vector3(1, 0, 0)}) {
        mesh.vertices.push_back({.position = corner});
    }
    // This order makes the triangle face up, towards the start of the ray: (0, 0, 2) x (2, 0, 1) =
    // (0, 4, 0).
    mesh.indices = {0, 1, 2};
    collider.SetMesh(mesh);
    EXPECT_TRUE(Physics::Ray({0, 1, 0}, Down, 2));
}

TEST(Casts, SeeWhatMovedOrAppearedInTheSameFrame) {
    TestWorld world;
    SceneObject& cart = PutObject("Cart", {0, 0, 0});
    SceneObject& load = SceneObject::Create("Load", &cart);
    auto& box = load.Add<BoxCollider>();
    CastHit hit = Physics::Ray({0, 5, 0}, Down, 10);
    ASSERT_EQ(hit.collider, Ref<Collider>(box));
    ExpectNear(hit.point, {0, 0.5f, 0});
    ExpectNear(hit.normal, Math::Up);
    EXPECT_NEAR(hit.distance, 4.5f, 1e-4);

    cart.SetPosition({3, 0, 0});
    EXPECT_FALSE(Physics::Ray({0, 5, 0}, Down, 10));
    EXPECT_TRUE(Physics::Ray({3, 5, 0}, Down, 10));
    cart.SetLocalScale(4);
    EXPECT_NEAR(Physics::Ray({3, 5, 0}, Down, 10).distance, 3, 1e-4);
    box.SetEnabled(false);
    EXPECT_FALSE(Physics::Ray({3, 5, 0}, Down, 10));
    cart.SetActive(false);
    box.SetEnabled(true);
    EXPECT_FALSE(Physics::Ray({3, 5, 0}, Down, 10));
    cart.SetActive(true);
    EXPECT_TRUE(Physics::Ray({3, 5, 0}, Down, 10));
    DestroyNow(load);
    EXPECT_FALSE(Physics::Ray({3, 5, 0}, Down, 10));
}

TEST(Casts, LookAtTheLayersAndKindsAskedFor) {
    TestWorld world;
    Layers::Define({"Default", "Ground"});
    // The slabs span y from -0.5 to 0.5, 1.5 to 2.5 and 3.5 to 4.5, so a ray from 3 starts below
    // the roof and one from 9 above it.
    auto& ground = PutBox({0, 0, 0}, {4, 1, 4});
    ground.sceneObject().SetLayer(1);
    auto& zone = PutBox({0, 2, 0}, {4, 1, 4});
    zone.SetIsTrigger(true);
    auto& roof = PutBox({0, 4, 0}, {4, 1, 4});

    const auto first = [](CastFilter filter, float from = 3) {
        return Physics::Ray({0, from, 0}, Down, 10, filter).collider;
    };
    EXPECT_EQ(first({}), Ref<Collider>(ground));
    EXPECT_EQ(first({.triggers = true}), Ref<Collider>(zone));
    EXPECT_EQ(first({}, 9), Ref<Collider>(roof));
    EXPECT_EQ(first({.layers = Layers::Mask({"Ground"})}, 9), Ref<Collider>(ground));

    std::array<CastHit, 2> hits;
    ASSERT_EQ(Physics::RayAll(hits, {0, 9, 0}, Down, 20, {.triggers = true}), 2);    // no room for the third
    EXPECT_EQ(hits[0].collider, Ref<Collider>(roof));
    EXPECT_EQ(hits[1].collider, Ref<Collider>(zone));

    std::array<Ref<Collider>, 16> found;
    EXPECT_EQ(Physics::OverlapSphere(found, {0, 2, 0}, 1.4f), 0);
    // Ground and roof are both 1.5 away from the centre, which itself lies inside the zone.
    EXPECT_EQ(Physics::OverlapSphere(found, {0, 2, 0}, 1.6f), 2);
    EXPECT_EQ(Physics::OverlapSphere(found, {0, 2, 0}, 1.6f, {.triggers = true}), 3);
    EXPECT_EQ(Physics::OverlapBox(found, {3, 0, 0}, {0.9f, 1, 1}, Math::FromEuler({0, 0, 0})), 0);
    // The ground ends at x = 2. Unturned, a box with these half sizes reaches 3 - 0.9 = 2.1;
    // turned by 45 degrees it reaches 3 - (0.9 + 1) * 0.707, about 1.66.
    EXPECT_EQ(Physics::OverlapBox(found, {3, 0, 0}, {0.9f, 1, 1}, Math::FromEuler({0, 45, 0})), 1);
}

TEST(Casts, MoveThickThingsToo) {
    TestWorld world;
    auto& step = PutBox({2, 0, 0}, {2, 1, 2});
    const CastHit ball = Physics::Sphere({0.5f, 5, 0}, 1, Down, 10);
    ASSERT_EQ(ball.collider, Ref<Collider>(step));
    // The ball meets the edge at x = 1, half a unit beside its centre, so the centre stops sqrt(1
    // - 0.25) above the edge and not a full radius above it.
    EXPECT_NEAR(ball.distance, 4.5f - std::sqrt(0.75f), 1e-3);
    ExpectNear(ball.point, {1, 0.5f, 0}, 1e-3f);
    EXPECT_FALSE(Physics::Sphere({-0.5f, 5, 0}, 1, Down, 10));

    std::array<CastHit, 4> hits;
    // The box starts with its centre 0.1 below the top of the step, so it touches before it moves
    // and the distance is 0.
    ASSERT_EQ(Physics::BoxAll(hits, {2, 0.4f, 0}, Vector3(0.3f), Math::Unturned, Down, 3),
              1);    // sunken props find their tile
    EXPECT_EQ(hits[0].distance, 0);
}
