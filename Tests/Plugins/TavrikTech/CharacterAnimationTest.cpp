/*
 * Drives a character's animation in a small world built from a JSON prefab and checks which
 * states, layer weights and parameters its animator ends up with. Tests set the public fields of
 * Legs, and the animation reads them through ICharacterAnimationTarget as the world steps. Actions
 * go in through Play and Stop, and their outcome is read from the Animator by state name and
 * layer. Some results must be there as soon as a call returns, others after a frame or more, so
 * the steps between input and check are part of what is tested. The last test needs no body: it
 * asks CharacterAnimationInfo which state belongs to an action.
 */
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"

#include "Engine/Animation/AnimationClip.h"
#include "Engine/Animation/Animator.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimatorHash.h"
#include "Plugins/TavrikTech/Animations/CharacterHeadAnimation.h"
#include "Plugins/TavrikTech/Animations/ICharacterAnimationTarget.h"
#include "Tests/TestWorld.h"

namespace {

using Kind = CharacterActionAnimation;
using Layer = CharacterAnimation::ActionLayer;

/// Does with its legs what the test says.
class Legs : public Component, public ICharacterAnimationTarget {
public:
    float MoveSpeed() const override { return speed; }
    bool IsMoving() const override { return isMoving; }
    bool IsTurning() const override { return false; }
    bool IsFalling() const override { return isFalling; }
    bool UsesGroundSlope() const override { return true; }
    float GroundSlope() const override { return slope; }

    // Tests write these before they step the world. Nothing changes the slope, so the ground stays
    // level.
    float speed = 3, slope = 0;
    bool isMoving = false, isFalling = false;

    FIELDS(Component)
};
COMPONENT(Legs)

struct Crewmate : testing::Test {
    // Legs sits on the root and the animation on the child Model, hence the two ways to look them
    // up. One frame passes before a test begins.
    Crewmate() {
        world.Write("Crewmate", R"({
            "Legs": {},
            "/Model": {
                "joints": "Models/Kit", "CharacterHeadAnimation": { "_headTransform": "./hips/chest/head" },
                "CharacterAnimation": { "_characterAnimationInfo": "Characters/Animations" }
            }
        })");
        auto& body = Instantiate(Content::Load<SceneObject>("Crewmate"));
        legs = body.Get<Legs>();
        animation = body.GetInChildren<CharacterAnimation>();
        world.Frame();
    }
    Animator& Animated() { return *animation->Animator(); }
    // Layer 0 holds standing, moving, sitting and falling, layer 3 the full-body actions.
    bool Plays(std::string_view state, int layer = 0) { return Animated().CurrentState(layer) == NameId(state); }
    /// Seconds until the full-body action is over.
    float TimeToEnd() {
        float seconds = 0;
        // The limit of 30 seconds ends the loop if Empty never comes, so the test fails on the
        // time instead of hanging.
        while (!Plays("Empty", 3) && seconds < 30) {
            world.Frame();
            seconds += World::FrameTime;
        }
        return seconds;
    }

    TestWorld world;
    Ref<Legs> legs;
    Ref<CharacterAnimation> animation;
};

}    // namespace

TEST_F(Crewmate, StandsWalksAndRunsAsFastAsItGoes) {
    EXPECT_TRUE(Plays("Idle"));
    legs->isMoving = true;
    // MoveLerp is no straight line from 3 to 7: there 4.25 would give 0.3125, not 0.5.
    for (const auto& [speed, running] : {std::pair(3.0f, 0.0f), {7.0f, 1.0f}, {4.25f, 0.5f}}) {
        legs->speed = speed;
        world.Run(1);
        EXPECT_TRUE(Plays("Move"));
        EXPECT_NEAR(Animated().GetFloat(CharacterAnimatorHash::MoveLerp), running, 0.05f) << speed;
        EXPECT_EQ(Animated().GetFloat(CharacterAnimatorHash::MoveSpeed), speed);
    }
    legs->isMoving = false;
    world.Run(0.2);
    EXPECT_TRUE(Plays("Idle"));
    legs->isFalling = true;
    world.Run(0.2);
    EXPECT_TRUE(Plays("Fall"));
}

TEST_F(Crewmate, SitsDownAndStandsUp) {
    // Set on the animator itself, past CharacterAnimation, so this tries only the state machine.
    Animated().SetBool(CharacterAnimatorHash::IsSitting, true);
    world.Run(3);
    EXPECT_TRUE(Plays("Sit"));
    Animated().SetBool(CharacterAnimatorHash::IsSitting, false);
    // Two frames are enough to leave Sit, and few enough to catch StandUp before it passes into
    // Idle.
    world.Frames(2);
    EXPECT_TRUE(Plays("StandUp"));
    world.Run(3);
    EXPECT_TRUE(Plays("Idle"));
}

TEST_F(Crewmate, HitsWhenItIsToldTo) {
    // The blow falls in the middle of the clip, whatever the action before took.
    for (const float duration : {0.5f, 1.0f, 0.25f}) {
        animation->Play(Kind::Light, duration, 0, Layer::Default);
        // No frame has passed since Play, so the state and the flag must be set within the call.
        EXPECT_TRUE(Plays("Light1", 3));
        EXPECT_TRUE(Animated().GetBool(CharacterAnimatorHash::IsActing));
        // The duration runs up to the blow at the middle, so the whole action takes twice as long:
        // 0.5 gives 1 second, 0.25 gives half a second.
        EXPECT_NEAR(TimeToEnd(), 2 * duration, 0.05f);
        EXPECT_FALSE(Animated().GetBool(CharacterAnimatorHash::IsActing));
    }
}

TEST_F(Crewmate, WorksWithItsWholeBodyOnlyWhileItStands) {
    // Compared exactly, so a layer still on its way between 0 and 1 fails.
    const auto weights = [&] { return std::pair(Animated().GetLayerWeight(3), Animated().GetLayerWeight(4)); };
    const std::pair whole(1.0f, 0.0f), half(0.0f, 1.0f);
    animation->Play(Kind::Light, 0.5f, 0, Layer::Default);
    EXPECT_EQ(weights(), whole);
    legs->isMoving = true;
    world.Frame();
    EXPECT_EQ(weights(), half);
    // The legs still move here, yet an action on the Base layer takes the whole body back, and
    // without waiting for a frame.
    animation->Play(Kind::Aerial, 6, 0, Layer::Base);
    EXPECT_EQ(weights(), whole);
}

TEST_F(Crewmate, StopsWhatItDoesAndStartsAnew) {
    // With 1 as its third argument UseItem plays its channel state, which goes on after five
    // seconds although the duration is 1.
    animation->Play(Kind::UseItem, 1, 1, Layer::Base);
    world.Run(5);
    EXPECT_TRUE(Plays("UseItemChannel", 3)) << "builds until it is stopped";
    EXPECT_TRUE(animation->IsProceduralAnimationsPaused());
    animation->Stop(false);
    world.Frames(2);
    EXPECT_TRUE(Plays("Empty", 3));
    EXPECT_FALSE(animation->IsProceduralAnimationsPaused());

    for (const bool isInterruption : {true, false}) {
        animation->Play(Kind::Light, 0.5f, 0, Layer::Default);
        // Play, Stop and Play follow each other within one frame. An end still pending from Light
        // must not fall on Accurate, which has to be playing half a second later.
        animation->Stop(isInterruption);
        animation->Play(Kind::Accurate, 0.5f, 0, Layer::Default);
        world.Run(0.5);
        EXPECT_TRUE(Plays("Accurate1", 3)) << "it was the action before that had to end";
    }
}

TEST_F(Crewmate, RestsWhileNobodyLooks) {
    // Builds unseen, and is stopped unseen: it must not wake up hammering.
    animation->OnVisibilityChanged(false);
    animation->Play(Kind::UseItem, 1, 1, Layer::Base);
    world.Run(1);
    animation->Stop(false);
    legs->isMoving = true;
    world.Run(1);
    // The legs have moved for a second, but nothing reaches the animator's parameters while it is
    // hidden.
    EXPECT_FALSE(Animated().GetBool(CharacterAnimatorHash::IsMoving));
    animation->OnVisibilityChanged(true);
    // Two frames after it is seen again both layers must have caught up: the stopped action is
    // gone and the legs' movement shows.
    world.Frames(2);
    EXPECT_TRUE(Plays("Empty", 3));
    EXPECT_TRUE(Plays("Move"));
}

TEST_F(Crewmate, TakesASwimAndLeavesIt) {
    animation->SetIsSwimming(true);
    world.Run(0.6);
    // An exact 1, and later an exact 0: the fade must arrive at its end and not just come close.
    // It has 0.6 seconds to come in and 0.15 to go.
    EXPECT_EQ(Animated().GetLayerWeight(2), 1);
    animation->SetIsSwimming(false);
    world.Run(0.15);
    EXPECT_EQ(Animated().GetLayerWeight(2), 0);
}

TEST_F(Crewmate, PlaysSingleClipsUntilTheyEndOrItIsStopped) {
    world.Write("Nod", R"({ "AnimationClip": { "length": 1, "joints": { "head": { "turn": [[0, 40, 0, 0]] } } } })");
    const Ref<AnimationClip> nod = Content::Load<AnimationClip>("Nod");
    // How far the head looks down, as a sine. The clip's 40 degrees give about 0.64 from a level
    // head; 0.5 is 30 degrees.
    const auto bow = [&] { return -animation->Get<CharacterHeadAnimation>()->HeadTransform()->Forward().y; };
    const SequenceHandle nodding = animation->Play({{nod, 0.2f, 2}, {nod, 0, 1}});
    world.Run(1.3);
    EXPECT_GT(bow(), 0.5f);
    EXPECT_TRUE(nodding.IsRunning());
    world.Run(0.3);
    EXPECT_FALSE(nodding.IsRunning());
    EXPECT_LT(bow(), 0.4f);

    animation->Play({{nod, 0, 1}});
    world.Run(0.2);
    EXPECT_GT(bow(), 0.5f);
    // The clip lasts a second and only 0.2 of it has run, so it is the stop that raises the head,
    // within one frame.
    animation->Stop(true);
    world.Frame();
    EXPECT_LT(bow(), 0.4f);
}

TEST_F(Crewmate, LooksAtThingsWithinReasonAndForgetsThem) {
    const auto head = animation->Get<CharacterHeadAnimation>();
    const auto lookedAside = [&] {
        const Vector3 facing = head->HeadTransform()->Forward();
        // Degrees from straight ahead, positive towards +x. The gull 3 aside and 3 ahead stands at
        // 45.
        return glm::degrees(std::atan2(facing.x, facing.z));
    };
    auto& gull = SceneObject::Create("Gull");
    gull.SetPosition(head->HeadTransform()->Position() + Vector3(3, 0, 3));
    head->SetHeadTrackingTarget(gull);
    world.Run(2);
    EXPECT_NEAR(lookedAside(), 45, 3);

    // Now the gull is behind, so following it fully would need about half a turn.
    gull.SetPosition({0, 1, -5});
    world.Run(2);
    EXPECT_LT(std::abs(lookedAside()), 25) << "nobody turns his head round";

    // The head is not told; it has to find out by itself that its target is gone.
    Destroy(gull);
    world.Run(3);
    EXPECT_FALSE(head->HeadTrackingTarget());
}

TEST(CharacterAnimationInfo, LeadsFromActionsToTheirStates) {
    TestWorld world;
    world.Write("Fighter", R"({ "CharacterAnimationInfo": {
        "_baseAttackLightCount": 5, "_baseAttackHeavyCount": 2, "_baseCharacterActions": { "Spin": { "Ratio": 0.3 } } } })");
    const auto& info = Content::Load<CharacterAnimationInfo>("Fighter");
    struct Case {
        Kind action;
        int step;
        std::string_view state;
    };
    // Light has 5 steps, so step 5 is the first again, and a negative step counts as the first
    // too. Step 4 leads to Light3, so the number in the name is not simply the step plus one.
    // Heavy has 2, and 3 wraps to the second. Spin changes to its channel state at step 7, while
    // Roll keeps one state.
    for (const auto& [action, step, state] : std::initializer_list<Case>{
             {Kind::Light, -3, "Light1"}, {Kind::Light, 4, "Light3"}, {Kind::Light, 5, "Light1"},
             {Kind::Heavy, 3, "Heavy2"}, {Kind::Accurate, 7, "Accurate1"}, {Kind::Spin, 0, "Spin"},
             {Kind::Spin, 7, "SpinChannel"}, {Kind::Roll, 4, "Roll"}}) {
        EXPECT_EQ(info.GetIDAttack(action, step), NameId(state)) << state << " " << step;
    }
    // A kind that leads to no state gives id 0.
    EXPECT_EQ(info.GetIDAttack(Kind(16), 0), 0);
    EXPECT_EQ(info.GetIDHold(Kind::Aerial), NameId("AerialHold"));
    EXPECT_EQ(info.GetIDHold(Kind::Charge), NameId("CastHold"));
    // The Ratio set for Spin holds for its channel state too; a state without an entry gets 1.
    EXPECT_EQ(info.GetActionInfo(NameId("SpinChannel")).Ratio, 0.3f);
    EXPECT_EQ(info.GetActionInfo(NameId("CastHold")).Ratio, 1);
}
