/*
 * Tests small animation helpers, each on an object built from a JSON asset or in code: events that
 * carry a value, a material value that fades, a curve that may be a plain number, a steady
 * rotation, and states that switch off their animator or object. The assets are written into the
 * test world first, then loaded and instantiated. After that the world runs for a set time and the
 * outcome is compared.
 */
#include "Engine/Animation/AnimationClip.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Graphics/Material.h"
#include "Engine/Interface/Image.h"
#include "Plugins/TavrikTech/Animations/AnimationCurvePlus.h"
#include "Plugins/TavrikTech/Animations/AnimationEventUtils.h"
#include "Plugins/TavrikTech/Animations/AutoRotate.h"
#include "Plugins/TavrikTech/Animations/MaterialPropertyAnimator.h"
#include "Tests/TestWorld.h"

namespace {

class Scoreboard : public Component {
public:
    // Appends each value as a digit, so the score shows both the values and their order.
    void Count(int points) { score = score * 10 + points; }
    void Praise(const Ref<AnimationClip>& clip) { praised = clip; }
    int score = 0;
    Ref<AnimationClip> praised;

    FIELDS(Component)
    OPERATIONS(Count, Praise)
};
COMPONENT(Scoreboard)

}    // namespace

TEST(AnimationEventUtils, CallsWhatIsWiredWithTheSharedValueOrAnOwnOne) {
    TestWorld world;
    // The first event has a 7 of its own but does not ask for it, so the shared 3 is used; the
    // second one asks for its 8. Together they score 38.
    world.Write("Bell", R"({
        "Scoreboard": {},
        "AnimationEventUtils": { "_globalIntData": 3, "_intEvents": [
            { "Event": [["/", "Scoreboard.Count"]], "Data": 7 },
            { "Event": [["/", "Scoreboard.Count"]], "Data": 8, "UseDifferentData": true }
        ] }
    })");
    auto& bell = Instantiate(Content::Load<AnimationEventUtils>("Bell"));
    bell.InvokeAllIntEvents();
    EXPECT_EQ(bell.Get<Scoreboard>()->score, 38);
    // There are two events, so index 5 calls nothing and logs one trouble instead of throwing.
    bell.InvokeIntEventAt(5);
    EXPECT_EQ(world.TakeTroubles().size(), 1u);
}

TEST(AnimationEventUtils, HandsOverAssetsToo) {
    TestWorld world;
    world.Write("Wave", R"({ "AnimationClip": { "length": 1 } })");
    world.Write("Bell", R"({
        "Scoreboard": {},
        "AnimationEventUtils": { "_globalObjectData": "Wave",
                                 "_objectEvents": [{ "Event": [["/", "Scoreboard.Praise"]] }] }
    })");
    auto& bell = Instantiate(Content::Load<AnimationEventUtils>("Bell"));
    bell.InvokeObjectEventAt(0);
    // Compares addresses: the wired method gets the loaded asset itself and not a copy.
    EXPECT_EQ(bell.Get<Scoreboard>()->praised.Get(), &Content::Load<AnimationClip>("Wave"));
}

TEST(MaterialPropertyAnimator, FillsOneBottleEvenlyAndTurnsBackOnTheWay) {
    TestWorld world;
    world.Write("Juice", R"({ "Material": { "values": { "_Level": 0.5 } } })");
    world.Write("Bottle", R"({ "Canvas": {}, "/Glass": { "rect": ["fill", 0, 0, 0, 0], "Image": { "material": "Juice" },
        "MaterialPropertyAnimator": { "_propertyName": "_Level", "_fadeSpeed": 0.25 } } })");
    auto& bottle = *Instantiate(Content::Load<SceneObject>("Bottle")).GetInChildren<MaterialPropertyAnimator>();
    // Asks the image for its material each time, as the animator may give it one of its own.
    const auto level = [&] { return bottle.Get<Image>()->Material()->GetFloat(ShaderProperty::Id("_Level")); };
    bottle.FadeFloat(1);
    world.Run(1);
    EXPECT_NEAR(level(), 0.75f, 0.02f);
    // The new goal takes over from the present level: at 0.25 per second it rises from 0.5 to 0.75
    // in one second and is back at 0.5 after the next. From there 0 takes two seconds more, and
    // the component then disables itself.
    bottle.FadeFloat(0);
    world.Run(1);
    EXPECT_NEAR(level(), 0.5f, 0.02f);
    world.Run(3);
    EXPECT_EQ(level(), 0);
    EXPECT_FALSE(bottle.IsEnabled());
    // The asset keeps its 0.5, so the fade has worked on a material belonging to this bottle
    // alone.
    EXPECT_EQ(Content::Load<Material>("Juice").GetFloat(ShaderProperty::Id("_Level")), 0.5f)
        << "others stay as they are";
}

TEST(AnimationCurvePlus, IsACurveOrJustANumber) {
    AnimationCurvePlus height = Curve({{0, 1}, {2, 5}});
    // Halfway between the keys 1 and 5. Value() gives the 1 of the first key.
    EXPECT_EQ(height.Evaluate(1), 3);
    EXPECT_EQ(height.Value(), 1);
    height.SetValue(3);
    // Two of these times lie outside the old keys; once a number is set, time no longer matters.
    for (const float time : {-1.0f, 0.5f, 9.0f}) EXPECT_EQ(height.Evaluate(time), 3) << time;
}

TEST(AutoRotate, TurnsAboutItsOwnAxes) {
    TestWorld world;
    auto& sign = SceneObject::Create("Sign");
    // Tilted first, so that the two readings differ: a quarter turn about its own y axis points
    // forward to (0, 1, 0), about the world's y axis to (1, 0, 0). One frame turns it by 1.5
    // degrees, about 0.026, which the tolerance allows.
    sign.SetLocalEuler({0, 0, 90});
    sign.Add<AutoRotate>().RotationSpeed = {0, 90, 0};
    world.Run(1);
    EXPECT_LT(glm::distance(sign.Forward(), Vector3(0, 1, 0)), 0.05f);
}

TEST(AnimatorSwitches, FreezeAnAnimatorForAWhileOrHideItsObject) {
    TestWorld world;
    world.Write("Leaf", R"({ "AnimatorController": { "layers": { "All": { "states": {
        "Fall": {},
        "Rest": { "behaviours": { "SetDisableStateMachine": { "_durationMinMax": { "Min": 0.5 } } } },
        "Gone": { "behaviours": { "SetInactiveStateMachine": {} } }
    } } } } })");
    world.Write("Tree", R"({ "Animator": { "controller": "Leaf" } })");
    auto& leaf = Instantiate(Content::Load<Animator>("Tree"));
    // Play enters the state at once, so its behaviour has acted before any frame runs.
    leaf.Play(NameId("Rest"));
    EXPECT_FALSE(leaf.IsEnabled());
    world.Run(0.6);
    // The wait of 0.5 s has to go on without the animator, which is disabled meanwhile.
    EXPECT_TRUE(leaf.IsEnabled());
    leaf.Play(NameId("Gone"));
    EXPECT_FALSE(leaf.sceneObject().IsActive());
}
