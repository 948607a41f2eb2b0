/*
 * Checks the effect components one by one: resting out of sight, facing the camera, returning to a
 * pool, clearing trails, blending flashes, changing over time and grading the picture. Objects
 * come from small JSON prefabs, the world is stepped by frames or seconds, and the outcome is read
 * from transforms, renderers or the material. Two tests set the time scale to 0 halfway, which
 * tells effects that follow game time from those that run on regardless.
 */
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/Interface/Text.h"
#include "Plugins/TavrikTech/FX/AutoClearTrail.h"
#include "Plugins/TavrikTech/FX/Billboard.h"
#include "Plugins/TavrikTech/FX/ColorBlender.h"
#include "Plugins/TavrikTech/FX/ColorGrading.h"
#include "Plugins/TavrikTech/FX/OverTime.h"
#include "Plugins/TavrikTech/FX/PoolableParticleFX.h"
#include "Plugins/TavrikTech/FX/VisibilityTrigger.h"
#include "Plugins/TavrikTech/Pooling/Pool.h"
#include "Tests/TestWorld.h"

namespace {

/// A crewmate's limbs, who rest while nobody sees them.
class Limbs : public Component, public IVisibilityTriggerHandler {
public:
    // Keeps each call in order, repeats included. Tests empty it with std::exchange to see only
    // what comes next.
    std::vector<bool> Told;
    void OnVisibilityChanged(bool visible) override { Told.push_back(visible); }
    FIELDS(Component)
};
COMPONENT(Limbs)

SceneObject& AddCamera(TestWorld& world, const std::string& turn = "0") {
    // The turn is pasted in as JSON text, so it may be a number or a list such as [40, 90, 0].
    world.Write("Camera", R"({ "at": [0, 0, -20], "turn": )" + turn + R"(, "Camera": { "isMain": true } })");
    return Instantiate(Content::Load<SceneObject>("Camera"));
}

void ExpectForward(const SceneObject& object, Vector3 forward, const char* what) {
    // Between unit vectors a distance of 0.001 is about 0.06 degrees. The wanted direction may
    // have any length but zero.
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
    // Body is reached twice, below the root and through the list, so each change of visibility is
    // told to it twice. The first two calls come at the start and say false, as there is no camera
    // yet.
    auto& told = sailor.Find("Body")->Get<Limbs>()->Told;
    EXPECT_EQ(std::exchange(told, {}), (std::vector{false, false})) << "found below the root and listed as well";
    // Without a change nobody is told again.
    world.Frames(3);
    EXPECT_TRUE(told.empty());

    // The camera stands at z -20 and looks along +z, straight at the sailor.
    SceneObject& camera = AddCamera(world);
    world.Frames(3);
    EXPECT_EQ(std::exchange(told, {}), (std::vector{true, true}));
    camera.SetLocalEuler({0, 180, 0});
    world.Frames(3);
    EXPECT_EQ(std::exchange(told, {}), (std::vector{false, false}));
    // Asleep lies below the root too, but inactive objects are passed over when handlers are
    // gathered from it.
    EXPECT_TRUE(sailor.Find("Asleep")->Get<Limbs>()->Told.empty());

    auto& trigger = *sailor.Get<VisibilityTrigger>();
    // Leaves Body as the only handler and tells it once. The next call adds Asleep and tells both,
    // which makes two for Body and one for Asleep, who is reached although inactive because it is
    // named directly.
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
    // The parent turns after the boards have found their direction, so one that merely kept its
    // local rotation would now point elsewhere.
    boards.SetLocalEuler({0, 70, 0});
    world.Frame();
    ExpectForward(sign, camera.Forward(), "sign");
    // Vertical takes only the camera's turn of 90 degrees and leaves out the 40 it looks down.
    ExpectForward(tree, {1, 0, 0}, "tree");
    ExpectForward(fixed, first, "fixed");

    // Looking straight down, the camera has no direction along the ground to follow, so only the
    // tree's uprightness is checked.
    camera.SetLocalEuler({90, 0, 0});
    world.Frame();
    EXPECT_NEAR(tree.Forward().y, 0, 0.001f) << "seen from straight above it stays upright";
    // The sign faced straight down in the last frame and must stay so while the camera turns away.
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
        PoolableParticleFX& effect = Pool::Instance().Spawn(chips, Vector3(float(hit), 0, 0), Math::Unturned);
        // Emission ends after 0.2 seconds but the chips live for 0.5. At 0.4 all five are still
        // there, so the effect must not go back yet; at 0.7 the last is gone.
        world.Run(0.4);
        EXPECT_EQ(effect.ParticleSystem()->Particles().size(), 5u);
        EXPECT_FALSE(effect.IsUnspawned());
        world.Run(0.3);
        EXPECT_TRUE(effect.IsUnspawned());
        EXPECT_FALSE(effect.sceneObject().IsActive());
    }
    // Starting at -1 allows for one visit besides the copies, so two visits count as one copy.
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
    // Moved while inactive. A point kept from x 0 would draw a streak across to 50 once the spark
    // is active again.
    spark.SetPosition({50, 0, 0});
    spark.SetActive(true);
    world.Frames(3);
    for (const auto& point : spark.Get<TrailRenderer>()->Points()) EXPECT_EQ(point.position.x, 50);
}

TEST(ColorBlender, LaysFlashesOverAColorUntilTheyHavePassed) {
    TestWorld world;
    ColorBlender blender;
    const Color base{0.1f, 0.1f, 0.1f, 0.2f};
    EXPECT_EQ(blender.GetColor(base), base);

    // A level curve of strength 0.5, one second long. With 0 as the last argument the flash lasts
    // as long as its curve, with 2 it lasts two seconds.
    blender.Add(Curve({{0, 0.5f}, {1, 0.5f}}), {0.8f, 0, 0, 1}, 0);
    const Color one = blender.GetColor(base);
    // The strength goes into the alpha, not the colour: 0.1 + 0.8 is 0.9.
    EXPECT_FLOAT_EQ(one.r, 0.9f) << "alone it counts in full";
    EXPECT_FLOAT_EQ(one.a, 0.5f);
    blender.Add(Curve({{0, 0.5f}, {1, 0.5f}}), {0, 0.8f, 0, 1}, 2);
    const Color both = blender.GetColor(base);
    // Two flashes of equal strength count half each: 0.1 + 0.8 * 0.5 is 0.5.
    EXPECT_FLOAT_EQ(both.r, 0.5f);
    EXPECT_FLOAT_EQ(both.g, 0.5f);

    world.Run(1.1);
    EXPECT_FLOAT_EQ(blender.GetColor(base).r, 0.1f) << "the first lasted as long as its curve";
    EXPECT_FLOAT_EQ(blender.GetColor(base).g, 0.9f);
    // Flashes run on game time, so with the clock stopped the second one outlives five more
    // seconds.
    Time::SetScale(0);
    world.Run(5);
    EXPECT_FLOAT_EQ(blender.GetColor(base).g, 0.9f);
    blender.Reset();
    EXPECT_EQ(blender.GetColor(base), base);
    blender.Add(Curve(1), {0, 0, 0.8f, 1}, 0);
    EXPECT_FLOAT_EQ(blender.GetColor(base).b, 0.9f) << "a flash of no length shows in its frame";
}

TEST(OverTime, ColorsSizesAndOpacitiesChangeByTheirClocks) {
    TestWorld world;
    world.Write("Sign", R"({
        "/Word": { "Text": { "color": "#FF0000" }, "ColorOverTime": { "Duration": 1, "Gradient": ["#000000", "#0000FF"] } },
        "/Once": { "SpriteRenderer": { "color": "#00FF00" },
                   "ColorOverTime": { "Duration": 1, "Loop": false, "Gradient": ["#000000", "#0000FF"] } },
        "/Heart": { "scale": 2, "SizeOverTime": { "Duration": 1, "Size": [[0, 1], [1, 2]] } },
        "/Lamp": { "SpriteRenderer": {}, "SpriteOpacityOverTime": { "_opacityOverTime": [[0, 0], [2, 1]], "_startOffsetRatio": 0.25 } },
        "/Nothing": { "ColorOverTime": {} } })");
    SceneObject& sign = Instantiate(Content::Load<SceneObject>("Sign"));
    const auto part = [&](const char* name) -> SceneObject& { return *sign.Find(name); };
    // With nothing on the object to colour, the component does not stay.
    EXPECT_FALSE(part("Nothing").Get<ColorOverTime>());

    world.Run(0.5);
    EXPECT_NEAR(part("Word").Get<Text>()->Tint().b, 0.5f, 0.03f);
    EXPECT_NEAR(part("Once").Get<SpriteRenderer>()->Color().b, 0.5f, 0.03f);
    // The curve multiplies the object's own scale: 2 * 1.5 is 3.
    EXPECT_NEAR(part("Heart").LocalScale().x, 3, 0.05f);
    // The offset is a share of the curve's length: 0.25 of 2 seconds puts the lamp half a second
    // ahead, so it is at 1 of 2 by now.
    EXPECT_NEAR(part("Lamp").Get<SpriteRenderer>()->Color().a, 0.5f, 0.06f);

    // Colours ignore the time scale and reach 1.25 seconds: the loop is back at 0.25, and the one
    // without a loop is over. Sizes follow game time and stay where they were.
    Time::SetScale(0);
    world.Run(0.75);
    EXPECT_NEAR(part("Word").Get<Text>()->Tint().b, 0.25f, 0.03f) << "colours go on, round and round";
    EXPECT_EQ(part("Once").Get<SpriteRenderer>()->Color(), (Color{0, 1, 0, 1})) << "over, it has its own colour back";
    EXPECT_NEAR(part("Heart").LocalScale().x, 3, 0.05f);
    // Switching it off gives the text its own red back.
    part("Word").Get<ColorOverTime>()->SetEnabled(false);
    EXPECT_EQ(part("Word").Get<Text>()->Tint(), (Color{1, 0, 0, 1}));
}

TEST(ColorGrading, SetsWhatItsShaderReads) {
    TestWorld world;
    ColorGrading& grading = SceneObject::Create("Camera").Add<ColorGrading>();
    EXPECT_FALSE(grading.Prepare()) << "without a material the picture stays as it is";
    grading.Material = Content::Load<Material>("Materials/Grading");
    world.Frames(2);
    // Prepares the material for each value, so a changed field counts without a frame in between.
    const auto value = [&](const char* name) { return grading.Prepare()->GetFloat(ShaderProperty::Id(name), -1); };
    struct Value {
        const char* name;
        float wanted;
    };
    const auto expect = [&](std::initializer_list<Value> values) {
        for (const Value& each : values) EXPECT_NEAR(value(each.name), each.wanted, 0.0001f) << each.name;
    };
    expect({{"_HueCos", 1},
            {"_HueSin", 0},
            {"_HueVector", 0},
            {"_Contrast", 1},
            {"_Brightness", 0.5f},
            {"_Saturation", 1},
            {"_VignetteAmount", 1},
            {"_VignetteSoftness", 0.999f}});
    EXPECT_TRUE(grading.Prepare()->Keywords().empty());

    // Half a turn of hue has cosine -1, and (1 + 1) / sqrt(3) is 1.1547. Sharpening takes 0.8 from
    // each of four neighbours and gives the centre 4.2, so the weights still add up to 1. The
    // vignette's softness arrives as the amount less the softness, 0.5 - 0.2.
    grading.Main.Hue = 180;
    grading.Main.Brightness = -1;
    grading.Sharpness = 1;
    grading.VignetteAmount = 0.5f;
    grading.VignetteSoftness = 0.2f;
    expect({{"_HueCos", -1},
            {"_HueVector", 1.1547f},
            {"_Brightness", 0},
            {"_CentralFactor", 4.2f},
            {"_SideFactor", 0.8f},
            {"_VignetteAmount", 0.5f},
            {"_VignetteSoftness", 0.3f}});
    // Both are left out at the default settings. The list is compared in order, SHARPEN first.
    EXPECT_EQ(grading.Prepare()->Keywords(), (std::vector<std::string>{"SHARPEN", "VIGNETTE"}));
}
