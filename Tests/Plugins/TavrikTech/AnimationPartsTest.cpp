#include "Engine/Animation/Animator.h"
#include "Plugins/TavrikTech/Animations/AnimationEventUtils.h"
#include "Plugins/TavrikTech/Animations/AutoRotate.h"
#include "Tests/TestWorld.h"

namespace {

class Scoreboard : public Component {
public:
    void Count(int points) { score = score * 10 + points; }
    int score = 0;

    FIELDS(Component)
    OPERATIONS(Count)
};
COMPONENT(Scoreboard)

}    // namespace

TEST(AnimationEventUtils, CallsWhatIsWiredWithTheSharedValueOrAnOwnOne) {
    TestWorld world;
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
    bell.InvokeIntEventAt(5);
    EXPECT_EQ(world.TakeTroubles().size(), 1u);
}

TEST(AutoRotate, TurnsAboutItsOwnAxes) {
    TestWorld world;
    auto& sign = SceneObject::Create("Sign");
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
    leaf.Play(NameId("Rest"));
    EXPECT_FALSE(leaf.IsEnabled());
    world.Run(0.6);
    EXPECT_TRUE(leaf.IsEnabled());
    leaf.Play(NameId("Gone"));
    EXPECT_FALSE(leaf.sceneObject().IsActive());
}
