/*
 * Tests the game's own character controller and clips, not made-up ones, so a change to that
 * content can fail here. A bare skeleton is enough for most tests: they set parameters as the game
 * does, let time pass and measure where head and feet are. The others try the controller on each
 * crew model and scan the clips' turns key by frame, without playing them.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Animation/AnimatorController.h"
#include "Tests/TestWorld.h"

namespace {

// Positions of the layers in the controller; they must follow its order.
constexpr std::int32_t Locomotion = 0, Swimming = 2, Actions = 3;

/// The joints that all crewmates have, without a look.
class CharacterClips : public testing::Test {
protected:
    // The joint names and their nesting must match the clips. Unposed, the head is 0.5 + 0.08 +
    // 0.43 = 1.01 above the body's origin, which the height limits below build on.
    CharacterClips() {
        world.Write("Body", R"({ "Animator": { "controller": "Characters/Controller" },
            "/hips": { "at": [0, 0.5, 0],
                "/chest": { "at": [0, 0.08, 0], "/head": { "at": [0, 0.43, 0], "/eyes": {} },
                    "/arm.R": { "/hand.R": { "at": [0, -0.19, 0] } }, "/arm.L": { "/hand.L": { "at": [0, -0.19, 0] } } },
                "/leg.R": { "at": [0.125, -0.05, 0], "/foot.R": { "at": [0, -0.2, 0] } },
                "/leg.L": { "at": [-0.125, -0.05, 0], "/foot.L": { "at": [0, -0.2, 0] } } } })");
        body = Instantiate(Content::Load<Animator>("Body"));
    }
    Vector3 Place(const char* joint) const { return body->sceneObject().Find(joint)->Position(); }
    float HeadHeight() const { return Place("hips/chest/head").y; }

    TestWorld world;
    Ref<Animator> body;
};

// The second round shows that sitting down works again after getting up, and that the body does
// not sink a little each time.
TEST_F(CharacterClips, BodySitsDownAndIsUpAgainWithinTwoAndAHalfSeconds) {
    world.Run(0.5);
    const float standing = HeadHeight();
    for (int times = 0; times < 2; ++times) {
        body->SetBool(NameId("IsSitting"), true);
        world.Run(2.5);
        EXPECT_LT(HeadHeight(), standing - 0.25f);
        body->SetBool(NameId("IsSitting"), false);
        world.Run(2.5);
        EXPECT_NEAR(HeadHeight(), standing, 0.05f);
    }
}

// Counts how often the right foot passes the left one, ahead or behind. Each change is a step, and
// 600 frames stand for 10 s, so 25 changes give 2.5 steps a second.
TEST_F(CharacterClips, FeetStepFasterTheFasterItGoes) {
    const auto steps = [&](float speed, float lerp) {
        body->SetBool(NameId("IsMoving"), true);
        body->SetFloat(NameId("MoveSpeed"), speed);
        body->SetFloat(NameId("MoveLerp"), lerp);
        // Lets the change of pace settle before counting.
        world.Run(1);
        int count = 0;
        bool wasAhead = false;
        for (int frame = 0; frame < 600; ++frame) {
            world.Frame();
            const bool isAhead = Place("hips/leg.R/foot.R").z > Place("hips/leg.L/foot.L").z;
            // The exchange stores the new side and returns the old one. As the count begins with
            // "not ahead", the first frame can add one change.
            count += isAhead != std::exchange(wasAhead, isAhead);
        }
        return float(count) / 10;
    };
    EXPECT_NEAR(steps(3, 0), 2.5f, 0.2f);
    EXPECT_NEAR(steps(6, 1), 3.6f, 0.2f);
    // The tolerance leaves room for that one change, 1 / 10 = 0.1, even if the feet stand still.
    EXPECT_NEAR(steps(0, 0), 0, 0.11f) << "MoveSpeed is the pace of the feet";
}

// The channelled action has to go on without an end of its own; the trigger must end it within a
// single frame.
TEST_F(CharacterClips, BuilderHammersUntilToldToStop) {
    body->SetLayerWeight(Actions, 1);
    body->CrossFade(NameId("UseItemChannel"), 0.2f, Actions);
    world.Run(30);
    EXPECT_EQ(body->CurrentState(Actions), NameId("UseItemChannel"));
    body->SetTrigger(NameId("ActionEnd"));
    world.Frame();
    EXPECT_EQ(body->CurrentState(Actions), NameId("Empty"));
}

// Runs with the swimming layer at no weight and at full weight, because the body must sink below
// its origin in both cases.
TEST_F(CharacterClips, DrownedBodyStaysUnderUntilItIsSwitchedOffAndOn) {
    for (const float swimming : {0.0f, 1.0f}) {
        body->SetLayerWeight(Swimming, swimming);
        body->SetTrigger(NameId("Die"));
        body->SetBool(NameId("IsFalling"), true);
        world.Run(3);
        EXPECT_LT(HeadHeight(), 0) << "swimming weight " << swimming;
        // Cleared before the object comes back, or the body would begin its new life with the
        // falling flag set.
        body->SetBool(NameId("IsFalling"), false);
        body->sceneObject().SetActive(false);
        body->sceneObject().SetActive(true);
        world.Frame();
        EXPECT_GT(HeadHeight(), 0.8f);
    }
}

// Goes through the real joint lists of the models. A right arm that still has exactly the identity
// turn was not moved by any clip.
TEST_F(CharacterClips, WholeCrewCanMove) {
    for (const char* name : {"Andy", "Bo", "Hazel", "John", "Kit", "Lily", "Marvin", "Nate", "Troy"}) {
        const std::string path = std::string("Crew/") + name;
        world.Write(path, "{ \"joints\": \"Models/" + std::string(name) + R"(", "Animator": { "controller": "Characters/Controller" } })");
        const Animator& crewmate = Instantiate(Content::Load<Animator>(path));
        world.Run(0.2);
        EXPECT_NE(crewmate.sceneObject().Find("hips/chest/arm.R")->LocalRotation(), Quaternion(1, 0, 0, 0)) << name;
    }
}

TEST_F(CharacterClips, NoJointEverJumps) {
    // What an eye would catch: between two frames of a clip, a joint turns less than a quarter.
    for (const std::string& path : Content::FilesIn("Characters/Clips")) {
        const AnimationClip& clip = Content::Load<AnimationClip>(path);
        for (const AnimationTrack& track : clip.Joints()) {
            // Moves and other channels are not angles, so the limit does not apply to them.
            if (track.channel != Channel::Turn) continue;
            for (float time = 0; time < clip.Length(); time += World::FrameTime) {
                const Vector3 from = track.At(time, clip.Length(), clip.Loops());
                // The last step reaches past the clip's end. For a looping clip that compares the
                // end with the start, so a jump at the seam is found too.
                const Vector3 to = track.At(time + World::FrameTime, clip.Length(), clip.Loops());
                // The three angles are measured together: 30 and 30 degrees make 42.4 and pass, 35
                // and 35 make 49.5 and fail.
                EXPECT_LT(glm::length(to - from), 45) << path << " " << track.joint << " at " << time;
            }
        }
    }
}

}    // namespace
