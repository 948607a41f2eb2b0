#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Plugins/TavrikTech/FX/AutoClearTrail.h"
#include "Plugins/TavrikTech/FX/Billboard.h"
#include "Plugins/TavrikTech/FX/PoolableParticleFX.h"
#include "Plugins/TavrikTech/FX/VisibilityTrigger.h"
#include "Plugins/TavrikTech/Pooling/Pool.h"
#include "Tests/TestWorld.h"

namespace {

/// A crewmate's limbs, who rest while nobody sees them.
class Limbs : public Component, public IVisibilityTriggerHandler {
public:
    std::vector<bool> Told;
    void OnVisibilityChanged(bool visible) override { Told.push_back(visible); }
    FIELDS(Component)
};
COMPONENT(Limbs)

SceneObject& AddCamera(TestWorld& world, const std::string& turn = "0") {
    world.Write("Camera", R"({ "at": [0, 0, -20], "turn": )" + turn + R"(, "Camera": { "isMain": true } })");
    return Instantiate(Content::Load<SceneObject>("Camera"));
}

void ExpectForward(const SceneObject& object, Vector3 forward, const char* what) {
    EXPECT_NEAR(glm::distance(object.Forward(), glm::normalize(forward)), 0, 0.001f) << what;
}

}    // namespace

TEST(VisibilityTrigger, LetsABodyRestWhileNobodySeesIt) {
    TestWorld world;
    world.Write("Sailor", R"({
        "LineRenderer": { "points": [[0, 0, 0], [0, 1, 0]] },
        "AutoInitializeVisibilityTrigger": { "_root": "/", "_targets": ["/Hat", "/Body"] },
        "/Body": { "Limbs": {} }, "/Asleep": { "active": false, "Limbs": {} }, "/Hat": { "BoxCollider": {} } })");
    SceneObject& sailor = Instantiate(Content::Load<SceneObject>("Sailor"));
    auto& told = sailor.Find("Body")->Get<Limbs>()->Told;
    EXPECT_EQ(std::exchange(told, {}), (std::vector{false, false})) << "found below the root and listed as well";
    world.Frames(3);
    EXPECT_TRUE(told.empty());

    SceneObject& camera = AddCamera(world);
    world.Frames(3);
    EXPECT_EQ(std::exchange(told, {}), (std::vector{true, true}));
    camera.SetLocalEuler({0, 180, 0});
    world.Frames(3);
    EXPECT_EQ(std::exchange(told, {}), (std::vector{false, false}));
    EXPECT_TRUE(sailor.Find("Asleep")->Get<Limbs>()->Told.empty());

    auto& trigger = *sailor.Get<VisibilityTrigger>();
    trigger.Initialize(*sailor.Find("Body"));
    trigger.Initialize({*sailor.Find("Asleep")->Get<Limbs>()});
    EXPECT_EQ(told.size(), 2u) << "a root replaces those before, targets join them";
    EXPECT_EQ(sailor.Find("Asleep")->Get<Limbs>()->Told.size(), 1u);
}

TEST(Billboard, FacesTheCameraInItsOwnWay) {
    TestWorld world;
    world.Write("Boards",
                R"({ "turn": 10, "/Sign": { "Billboard": {} }, "/Tree": { "Billboard": { "_mode": "Vertical" } },
                               "/Fixed": { "Billboard": { "_mode": "Static" } } })");
    SceneObject& boards = Instantiate(Content::Load<SceneObject>("Boards"));
    SceneObject &sign = *boards.Find("Sign"), &tree = *boards.Find("Tree"), &fixed = *boards.Find("Fixed");
    const Vector3 first = sign.Forward();
    world.Frames(2);
    ExpectForward(sign, first, "without a camera it waits");

    SceneObject& camera = AddCamera(world, "[40, 90, 0]");
    world.Frames(2);
    boards.SetLocalEuler({0, 70, 0});
    world.Frame();
    ExpectForward(sign, camera.Forward(), "sign");
    ExpectForward(tree, {1, 0, 0}, "tree");
    ExpectForward(fixed, first, "fixed");

    camera.SetLocalEuler({90, 0, 0});
    world.Frame();
    EXPECT_NEAR(tree.Forward().y, 0, 0.001f) << "seen from straight above it stays upright";
    sign.Get<Billboard>()->SetEnabled(false);
    camera.SetLocalEuler({0, 0, 0});
    world.Frame();
    ExpectForward(sign, {0, -1, 0}, "switched off");
}

TEST(PoolableParticleFX, GoesBackToThePoolWhenItsLastChipHasFallen) {
    TestWorld world;
    world.Write(
        "Chips",
        R"({ "ParticleSystem": { "burst": 5, "duration": 0.2, "life": [0.5, 0.5] }, "PoolableParticleFX": {} })");
    auto& chips = Content::Load<PoolableParticleFX>("Chips");
    for (int hit = 0; hit < 3; ++hit) {
        PoolableParticleFX& effect = Pool::Instance().Spawn(chips, Vector3(float(hit), 0, 0), {1, 0, 0, 0});
        world.Run(0.4);
        EXPECT_EQ(effect.ParticleSystem()->Particles().size(), 5u);
        EXPECT_FALSE(effect.IsUnspawned());
        world.Run(0.3);
        EXPECT_TRUE(effect.IsUnspawned());
        EXPECT_FALSE(effect.sceneObject().IsActive());
    }
    int copies = -1;
    Pool::Instance().ApplyUpdate(chips, [&](PoolableParticleFX&) { ++copies; });
    EXPECT_EQ(copies, 1) << "every hit used the same one";
}

TEST(AutoClearTrail, LeavesNoTrailFromTheOldPlace) {
    TestWorld world;
    world.Write("Spark", R"({ "TrailRenderer": {}, "AutoClearTrail": {} })");
    SceneObject& spark = Instantiate(Content::Load<SceneObject>("Spark"));
    world.Frames(3);
    spark.SetActive(false);
    spark.SetPosition({50, 0, 0});
    spark.SetActive(true);
    world.Frames(3);
    for (const auto& point : spark.Get<TrailRenderer>()->Points()) EXPECT_EQ(point.position.x, 50);
}
