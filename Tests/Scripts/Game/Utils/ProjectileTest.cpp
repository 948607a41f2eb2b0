/*
 * Shoots pooled arrows along a row of three targets and checks which of them loses health. The
 * arrow, the target and the grass are content files written by the test; the arrows come from the
 * Pool and have to return to it after their flight.
 */
#include "Plugins/TavrikTech/Pooling/Pool.h"
#include "Scripts/Game/Utils/Damageable.h"
#include "Scripts/Game/Utils/Projectile.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

TEST(Projectile, HitsTheFirstThatStandsInItsWay) {
    TestGame game;
    game.Run(0.5);
    game.Write("Arrow", R"({
        "Projectile": { "_bulletTrailRenderer": "/Trail", "_hitFX": "/Hit" },
        "SphereCollider": { "radius": 0.2, "isTrigger": true },
        "/Trail": { "TrailRenderer": {} },
        "/Hit": { "active": false, "ParticleSystem": { "duration": 0.1, "burst": 3, "life": [0.2, 0.3] } }
    })");
    game.Write("Target", R"({
        "layer": "ObstaclePhysic.High", "RigidBody": { "isKinematic": true }, "BoxCollider": {}, "Damageable": { "_maxHP": 15 }
    })");
    // A target in all but its layer, which lets arrows pass over it.
    game.Write("Grass", R"({ "is": "Target", "layer": "ObstaclePhysic.Low" })");
    const auto place = [](const char* file, float z) {
        return Instantiate(Content::Load<SceneObject>(file), {10, 1, z}, Math::Unturned).Get<Damageable>();
    };
    const Ref<Damageable> grass = place("Grass", 2), target = place("Target", 4), behind = place("Target", 6);
    Projectile& original = Content::Load<Projectile>("Arrow");
    // The first arrow takes 10 of 15 and leaves 5; the second finds only 5 and leaves 0, not less.
    for (const int left : {5, 0}) {
        Projectile& arrow = Pool::Instance().Spawn(original, {10, 1, 0}, Math::Unturned);
        arrow.Source = game.Game().Player()->Character();
        game.Run(1.5);
        EXPECT_EQ(target->HP, left);
        EXPECT_TRUE(arrow.IsUnspawned());
    }
    EXPECT_EQ(grass->HP, 15);
    EXPECT_EQ(behind->HP, 15);
    // Switching the object off and on again restores its full health.
    target->sceneObject().SetActive(false);
    target->sceneObject().SetActive(true);
    EXPECT_EQ(target->HP, 15);
}

}    // namespace
