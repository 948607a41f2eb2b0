/*
 * Checks the animator, the clip player and the errors of their content by playing tiny clips in a
 * test world. Each test writes its content as text, makes an object from it, lets time pass and
 * compares joints, states or events with numbers worked out from the keys. StateDiary records
 * changes of state and EventEar what clips call or fade. The diary is shared by all tests, so it
 * has to be emptied before it is compared.
 */
#include "Engine/Animation/Animator.h"

#include "Engine/Animation/AnimatorController.h"
#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Graphics/IFadable.h"
#include "Tests/TestWorld.h"

namespace {

/// Notes what its animator tells, and asks for actions of one second as game code does.
class StateDiary : public StateBehaviour {
public:
    // Static, because the controller makes the behaviour and the tests hold no instance of it.
    static inline std::vector<std::string> Lines;

    void StateEntered(Animator& animator, const AnimatorStateInfo& info, int layer) override {
        Lines.push_back("enter " + Name(info.id) + " on " + std::to_string(layer));
        // Speed is clip length over wanted length: a clip of 2 s gets speed 2 and lasts 1 s.
        if (info.tag == NameId("Action")) animator.SetFloat(NameId("ActionSpeed"), info.clipLength / 1);
    }
    void StateExited(Animator&, const AnimatorStateInfo& info, int) override {
        Lines.push_back("exit " + Name(info.id));
    }
    // Hands over the lines and leaves none, so the next call returns only what came later.
    static std::vector<std::string> Take() { return std::exchange(Lines, {}); }

    FIELDS(StateBehaviour)

private:
    // Ids are numbers, so the name is found by comparing with the known states of the layer;
    // another one reads "?".
    static std::string Name(std::int32_t id) {
        for (const char* name : {"Rest", "Swing", "Empty"}) {
            if (NameId(name) == id) return name;
        }
        return "?";
    }
};
STATE_BEHAVIOUR(StateDiary)

/// Hears animation events, and can be faded.
class EventEar : public Component, public IFadable {
public:
    // Called through its name by the events of the clips, with the number that stands there.
    void Step(int foot) { steps.push_back(foot); }
    void SetAlpha(float value) override { alpha = value; }

    std::vector<int> steps;
    float alpha = 1;

    FIELDS(Component)
    OPERATIONS(Step)
};
COMPONENT(EventEar)

using Diaries = std::vector<std::string>;

/// A lever that rests on one layer and swings on another, where it bends its tip.
class AnimatorTest : public testing::Test {
protected:
    // Drops lines of earlier tests. Tests that compare the diary take it once more, to be rid of
    // what making the lever wrote.
    AnimatorTest() {
        StateDiary::Take();
        // The arm is made with a yaw of 5, so resting shows 5 + 10 = 15.
        world.Write("Clips/Rest", R"({ "AnimationClip": { "length": 1, "joints": { "Arm": { "turn": [[0, 0, 10, 0]] } } } })");
        // The arm turns up to 90 at 1 s and back by 2 s, while the tip rises steadily by 4.
        world.Write("Clips/Swing", R"({ "AnimationClip": { "length": 2, "loop": false, "joints": {
            "Arm": { "turn": [[0, 0, 0, 0], [1, 0, 90, 0], [2, 0, 0, 0]] }, "Tip": { "move": [[0, 0, 0, 0], [2, 0, 4, 0]] } } } })");
        world.Write("Clips/Walk", R"({ "AnimationClip": { "length": 0.5, "joints": { "Arm": { "turn": [[0, 0, 0, 0]] } },
            "events": [[0.1, "Step", 1], [0.35, "Step", 2]] } })");
        // "Actions" is layer 1, and its own exit leads from any of its states to Empty on the
        // trigger. "Tips" is layer 2: it shows what layer 1 plays, but on the tip alone, and
        // starts without weight.
        world.Write("Controllers/Lever", R"({ "AnimatorController": {
            "parameters": { "IsWalking": false, "ActionSpeed": 1, "End": "trigger" },
            "layers": {
                "Base": { "states": {
                    "Rest": { "clip": "Clips/Rest", "exits": [{ "to": "Walk", "when": ["IsWalking"] }] },
                    "Walk": { "clip": "Clips/Walk", "exits": [{ "to": "Rest", "when": ["!IsWalking"] }] } } },
                "Actions": { "behaviours": { "StateDiary": {} }, "exits": [{ "to": "Empty", "when": ["End"], "fade": 0 }],
                    "states": {
                        "Empty": {},
                        "Swing": { "clip": "Clips/Swing", "tag": "Action", "speedBy": "ActionSpeed",
                                   "exits": [{ "to": "Empty", "after": 1, "fade": 0 }] } } },
                "Tips": { "shows": "Actions", "joints": ["Tip"], "weight": 0 } } } })");
        world.Write("Lever", R"({ "EventEar": {}, "Animator": { "controller": "Controllers/Lever" },
                                  "/Arm": { "turn": [0, 5, 0], "/Tip": { "at": [0, 1, 0] } } })");
        lever = Instantiate(Content::Load<Animator>("Lever"));
        arm = lever->sceneObject().Find("Arm");
        tip = arm->Find("Tip");
    }
    // Brings the angle into -180 to 180, so that 355 reads as -5 and can be compared.
    float Yaw() const { return std::remainder(arm->LocalEuler().y, 360.0f); }

    TestWorld world;
    Ref<Animator> lever;
    Ref<SceneObject> arm, tip;
    const std::int32_t Swing = NameId("Swing"), Empty = NameId("Empty");
};

TEST_F(AnimatorTest, PoseComesFromTheClipAnewEveryFrame) {
    world.Run(0.5);
    EXPECT_NEAR(Yaw(), 15, 0.01f) << "the clip turns from where the joint was made";
    // If the clip were added to the current turn, the next frame would show 90 instead of 15.
    arm->SetLocalEuler({0, 80, 0});    // as a head that looks at something
    world.Frame();
    EXPECT_NEAR(Yaw(), 15, 0.01f);
}

// Each pass starts the swing again while the last one is still playing. Neither its speed nor its
// length may drift by that.
TEST_F(AnimatorTest, ActionLastsAsLongAsAskedHoweverOftenItIsRepeated) {
    for (int swing = 0; swing < 3; ++swing) {
        lever->CrossFade(Swing, 0.2f, 1);
        // Already set here, because StateEntered runs within CrossFade.
        EXPECT_FLOAT_EQ(lever->GetFloat(NameId("ActionSpeed")), 2) << "a clip of 2 s in 1 s";
        world.Run(0.5);
        // Half a second at speed 2 is 1 s of the clip, its peak: 5 + 90. The arm moves 180 degrees
        // a second there, so the tolerance covers about 0.02 s.
        EXPECT_NEAR(Yaw(), 95, 4);
    }
    // The last swing has run for 0.5 s. With 0.45 more it is at 0.95 and still plays; 0.1 later it
    // is past its one second.
    world.Run(0.45);
    EXPECT_EQ(lever->CurrentState(1), Swing);
    world.Run(0.1);
    EXPECT_EQ(lever->CurrentState(1), Empty);
}

// The diary must show an exit and a second entry, though the state is the same.
TEST_F(AnimatorTest, FadingToThePlayingStateRestartsIt) {
    StateDiary::Take();
    lever->CrossFade(Swing, 0.2f, 1);
    world.Run(0.4);
    lever->CrossFade(Swing, 0.2f, 1);
    EXPECT_EQ(StateDiary::Take(), (Diaries{"exit Empty", "enter Swing on 1", "exit Swing", "enter Swing on 1"}));
    const float before = Yaw();
    world.Frame();
    // After 0.4 s the arm stands near 5 + 72 = 77, and the restarted clip begins at 5. A jump
    // would be far more than 6 degrees.
    EXPECT_NEAR(Yaw(), before, 6) << "it fades, and does not jump";
}

// A weight of 0 hides what layer 1 does to the arm, but its time must go on, because layer 2
// borrows its pose and the exit to Empty depends on it.
TEST_F(AnimatorTest, LayerWithoutWeightStillLivesAndAnotherCanShowIt) {
    lever->SetLayerWeight(1, 0);
    lever->SetLayerWeight(2, 1);
    lever->CrossFade(Swing, 0, 1);
    world.Run(0.5);
    EXPECT_NEAR(Yaw(), 15, 0.01f) << "the arm belongs to the layer below";
    // Made at 1 and raised by half of 4.
    EXPECT_NEAR(tip->LocalPosition().y, 3, 0.2f) << "the tip swings";
    // Now 1.1 s in all, so the swing is over and the tip is back where it was made.
    world.Run(0.6);
    EXPECT_EQ(lever->CurrentState(1), Empty);
    EXPECT_NEAR(tip->LocalPosition().y, 1, 0.01f);
}

// A disabled animator changes state and parameters when told to, but neither moves joints nor lets
// time pass.
TEST_F(AnimatorTest, SleeperFreezesButTakesOrders) {
    world.Run(0.1);
    lever->SetEnabled(false);
    StateDiary::Take();
    lever->CrossFade(Swing, 0.2f, 1);
    EXPECT_EQ(StateDiary::Take(), (Diaries{"exit Empty", "enter Swing on 1"})) << "at once, not on waking";
    lever->SetBool(NameId("IsWalking"), true);
    EXPECT_TRUE(lever->GetBool(NameId("IsWalking")));
    // Three times as long as the swing would last awake.
    world.Run(3);
    EXPECT_NEAR(Yaw(), 15, 0.01f);
    EXPECT_EQ(lever->CurrentState(1), Swing) << "its time stands still";

    // The trigger is set asleep and must wait until waking. One frame then has to settle both
    // layers: End empties the upper one and IsWalking starts the walk below.
    lever->SetTrigger(NameId("End"));
    lever->SetEnabled(true);
    world.Frame();
    EXPECT_EQ(lever->CurrentState(1), Empty);
    EXPECT_EQ(lever->CurrentState(0), NameId("Walk"));
}

// Switching the object off resets the states but keeps parameters and weights, whether or not the
// animator was enabled at that moment.
TEST_F(AnimatorTest, ObjectSwitchedOffAndOnBeginsAnewAndRemembersItsParameters) {
    for (const bool isAsleep : {false, true}) {
        SCOPED_TRACE(isAsleep ? "asleep" : "awake");
        lever->SetFloat(NameId("ActionSpeed"), 3);
        lever->SetLayerWeight(2, 0.5f);
        lever->CrossFade(Swing, 0, 1);
        lever->SetEnabled(!isAsleep);
        lever->sceneObject().SetActive(false);
        lever->sceneObject().SetActive(true);
        lever->SetEnabled(true);
        EXPECT_EQ(lever->CurrentState(1), Empty);
        // The controller's own weight for this layer is 0, so 0.5 can only be the one set above.
        EXPECT_FLOAT_EQ(lever->GetLayerWeight(2), 0.5f);
    }
    // Entering Swing replaced the 3 by 2, so the test asks only that the controller's default of 1
    // did not return.
    EXPECT_NE(lever->GetFloat(NameId("ActionSpeed")), 1);
}

TEST_F(AnimatorTest, FastForwardDoesNotStampThroughEverySkippedStep) {
    EventEar& ear = *lever->Get<EventEar>();
    lever->SetBool(NameId("IsWalking"), true);
    // Two rounds of 0.5 s, with steps at 0.1, 0.35, 0.6 and 0.85.
    world.Run(1);
    EXPECT_EQ(ear.steps, (std::vector{1, 2, 1, 2}));
    lever->SetSpeed(100);
    // A quarter of a second at speed 100 is 25 s, or 50 rounds with 100 steps, and none of them
    // may be called.
    world.Run(0.25);
    EXPECT_EQ(ear.steps.size(), 4u);
}

// The second controller builds on the first and changes one clip. Setting it takes effect in the
// next frame without a fade: 5 + 60 = 65, and 15 again after the way back.
TEST_F(AnimatorTest, AnotherControllerReplacesClipsByName) {
    world.Write("Clips/Nap", R"({ "AnimationClip": { "joints": { "Arm": { "turn": [[0, 0, 60, 0]] } } } })");
    world.Write("Controllers/Sleepy", R"({ "is": "Controllers/Lever", "AnimatorController": { "replace": { "Rest": "Clips/Nap" } } })");
    world.Run(0.1);
    lever->SetController(Content::Load<AnimatorController>("Controllers/Sleepy"));
    world.Frame();
    EXPECT_NEAR(Yaw(), 65, 0.01f);
    lever->SetController(Content::Load<AnimatorController>("Controllers/Lever"));
    world.Frame();
    EXPECT_NEAR(Yaw(), 15, 0.01f);
}

// Speed 0.5 stretches the clip of 0.5 s to 1 s. The second round proves that Play starts over
// after the animator was disabled, with the event called once for each showing.
TEST(PopupAnimation, PlaysFromTheStartEachTimeAndSaysWhenItIsOver) {
    TestWorld world;
    world.Write("Clips/Rise", R"({ "AnimationClip": { "length": 0.5, "loop": false,
        "joints": { ".": { "size": [[0, 0], [0.2, 1]], "alpha": [[0, 0], [0.1, 1], [0.5, 0]] } }, "events": [[0.5, "Step", 7]] } })");
    world.Write("Controllers/Popup", R"({ "AnimatorController": { "parameters": { "Speed": 1 },
        "layers": { "Base": { "states": { "Soft": { "clip": "Clips/Rise", "speedBy": "Speed" } } } } } })");
    world.Write("Popup", R"({ "scale": [2, 2, 2], "EventEar": {}, "Animator": { "controller": "Controllers/Popup", "enabled": false } })");
    Animator& popup = Instantiate(Content::Load<Animator>("Popup"));
    EventEar& ear = *popup.Get<EventEar>();
    popup.sceneObject().SetLocalScale(0);    // hidden by game code until the clip shows it
    for (std::size_t showing = 1; showing <= 2; ++showing) {
        popup.SetFloat(NameId("Speed"), 0.5f);
        popup.SetEnabled(true);
        popup.Play(NameId("Soft"));
        // 0.1 s of the clip, where alpha reaches 1.
        world.Run(0.2);
        EXPECT_NEAR(ear.alpha, 1, 0.1f);
        world.Run(0.4);
        // At 0.3 s of the clip the size is 1. It multiplies the scale the object was made with, 2,
        // and not the 0 that was set later.
        EXPECT_FLOAT_EQ(popup.sceneObject().LocalScale().x, 2);
        // 1.1 s in all, past the end: the event at the very end was called, and alpha stays at its
        // last key.
        world.Run(0.5);
        EXPECT_EQ(ear.steps.size(), showing);
        EXPECT_FLOAT_EQ(ear.alpha, 0);
        popup.SetEnabled(false);
    }
}

// Events on the first and the last moment are easily lost, so one stands on each. The clip does
// not loop, and running on past its end must not call them again.
TEST(ClipPlayer, CallsEventsFromTheVeryStartAndPutsItsJointsBack) {
    TestWorld world;
    world.Write("Clips/Nod", R"({ "AnimationClip": { "length": 1, "loop": false,
        "joints": { "Head": { "move": [[0, 0, 0, 0], [1, 0, 2, 0]] } }, "events": [[0, "Step", 1], [1, "Step", 2]] } })");
    world.Write("Doll", R"({ "EventEar": {}, "ClipPlayer": {}, "/Head": { "at": [0, 1, 0] } })");
    ClipPlayer& player = Instantiate(Content::Load<ClipPlayer>("Doll"));
    const Ref<SceneObject> head = player.sceneObject().Find("Head");
    player.CrossFade(Content::Load<AnimationClip>("Clips/Nod"), 0);
    world.Run(0.5);
    EXPECT_EQ(player.Get<EventEar>()->steps, std::vector{1});
    // Made at 1 and raised by half of 2.
    EXPECT_NEAR(head->LocalPosition().y, 2, 0.1f);
    world.Run(1);
    EXPECT_EQ(player.Get<EventEar>()->steps, (std::vector{1, 2}));
    // Stopping undoes the pose: the head returns to 1 and not to the clip's last key, which is 3.
    player.Stop();
    EXPECT_FLOAT_EQ(head->LocalPosition().y, 1);
}

TEST(AnimationContent, MistakesAreToldWithFileAndName) {
    TestWorld world;
    // The question mark makes a joint optional: both are missing from the object, but only "arm.X"
    // is complained about.
    world.Write("Clips/Wave", R"({ "AnimationClip": { "joints": { "arm.X": { "turn": [[0, 1, 2, 3]] }, "tail?": { "turn": [[0, 1, 2, 3]] } } } })");
    world.Write("Controllers/Wave", R"({ "AnimatorController": { "layers": { "Base": { "states": { "Wave": { "clip": "Clips/Wave" } } } } } })");
    world.Write("Waver", R"({ "Animator": { "controller": "Controllers/Wave" } })");
    Instantiate(Content::Load<Animator>("Waver"));
    EXPECT_EQ(world.TakeTroubles(), (Diaries{"Clips/Wave: /Waver(Clone) has no joint \"arm.X\""}));

    // Each pair holds a piece of a state's text with one mistake, and words that the error must
    // contain. Where names are looked up, the message also lists those that exist.
    const std::pair<const char*, const char*> mistakes[] = {
        {R"("exits": [{ "to": "Jog", "after": 1 }])", "Base.Idle: there is no state \"Jog\"; there are: Idle"},
        {R"("exits": [{ "to": "Idle", "when": ["IsBusy"] }])", "Base.Idle: there is no parameter \"IsBusy\"; there are: Speed"},
        {R"("exits": [{ "to": "Idle", "when": ["Speed > fast"] }])", "Base.Idle: expected a number after the sign"},
        {R"("behaviours": { "Dance": {} })", "there is no state behaviour \"Dance\""},
    };
    int number = 0;
    for (const auto& [text, complaint] : mistakes) {
        // A path of its own for each mistake, from Wrong1 to Wrong4, so that the error can be
        // checked for naming the right file.
        const std::string path = "Controllers/Wrong" + std::to_string(++number);
        world.Write(path, R"({ "AnimatorController": { "parameters": { "Speed": 1 }, "layers": { "Base": { "states": { "Idle": { )" +
                              std::string(text) + " } } } } } }");
        try {
            Content::Load<AnimatorController>(path);
            // Reached only if the wrong content loads without an error.
            ADD_FAILURE() << complaint;
        } catch (const ContentError& error) {
            EXPECT_TRUE(std::string(error.what()).starts_with(path + ": ")) << error.what();
            EXPECT_NE(std::string(error.what()).find(complaint), std::string::npos) << error.what();
        }
    }
}

}    // namespace
