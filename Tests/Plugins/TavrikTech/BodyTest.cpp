/*
 * Walks a whole character over a small course and checks that its parts agree: the navigator moves
 * the body, the animation shows the walk and the slope, and the feet sound like the ground beneath
 * them. The fixture builds the grounds and the body, points the camera at it and lets a few frames
 * pass. The tests then set a goal and watch the voices or the animator while the world runs.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Audio/AudioClip.h"
#include "Engine/Audio/Voices.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimation.h"
#include "Plugins/TavrikTech/Animations/ICharacterAnimationTarget.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Plugins/TavrikTech/Navigation/Navigator.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Tests/TestWorld.h"

namespace {

/// A body on three grounds: planks until x = 10, sand until 20, then a silent one that rises by 30 degrees.
struct Promenade : testing::Test {
    Promenade() {
        // Both boxes are 1 high with their centre at -0.5, so their tops lie at 0. The ramp starts
        // lower and comes out of the sand at about x = 19.7, so the body meets no edge. It has no
        // "is", and for that reason no sound.
        world.Write("Promenade", R"({
            "/Planks": { "layer": "Terrain.Ground", "is": "Grounds/Wood", "at": [5, -0.5, 0], "BoxCollider": { "size": [10, 1, 10] } },
            "/Sand": { "layer": "Terrain.Ground", "is": "Grounds/Sand", "at": [15, -0.5, 0], "BoxCollider": { "size": [10, 1, 10] } },
            "/Ramp": { "layer": "Terrain.Ground", "at": [20, -1, 0], "turn": [0, 0, 30], "BoxCollider": { "center": [10, 0.5, 0], "size": [20, 1, 10] } }
        })");
        Instantiate(Content::Load<SceneObject>("Promenade"));
        auto& body =
            Instantiate(Content::Load<SceneObject>("Characters/Body"), Vector3(2, 0, 0), Quaternion(1, 0, 0, 0));
        navigator = body.Get<Navigator>();
        animation = body.GetInChildren<CharacterAnimation>();
        // The animator is expected to be enabled later because the camera follows the body.
        TargetCamera::Instance().SetTrackedTargetTransform(body);
        world.Frames(5);
    }
    /// The kinds of steps heard on the way: "StepWood".
    std::set<std::string> WalkTo(float x, float speed) {
        std::set<std::string> steps;
        navigator->SetMoveSpeed(speed);
        navigator->MoveTo({x, 0, 0}, false);
        // Gives up after 600 frames, which are 10 s, so a body that gets stuck cannot hang the
        // test.
        for (int i = 0; i < 600 && navigator->IsMoving(); ++i) {
            world.Frame();
            for (const Voice& voice : Voices::Playing())
                steps.insert(voice.clip->Name().substr(0, voice.clip->Name().size() - 1));
        }
        // Lets the last steps fade without noting them; otherwise they would be counted on the
        // next walk, perhaps on another ground.
        world.Run(0.5);
        return steps;
    }

    TestWorld world;
    Ref<Navigator> navigator;
    Ref<CharacterAnimation> animation;
};

using Steps = std::set<std::string>;

}    // namespace

TEST_F(Promenade, StepsSoundByTheGround) {
    EXPECT_EQ(WalkTo(8, 3), Steps{"StepWood"});
    // From 8 to 13 the way crosses the border at x = 10, so both grounds are heard.
    EXPECT_EQ(WalkTo(13, 6), (Steps{"StepWood", "StepSand"}));
    EXPECT_EQ(WalkTo(18, 3), Steps{"StepSand"});
    // Still crosses some sand, so what is heard here is not compared. The next walk lies wholly on
    // the ramp.
    WalkTo(23, 6);
    EXPECT_EQ(WalkTo(26, 6), Steps{});
}

TEST_F(Promenade, EachFootIsHeardOnce) {
    navigator->SetMoveSpeed(4);
    SceneObject& work = SceneObject::Create("Work");
    // Far off to the side, so that a body turned towards it moves sideways along x.
    work.SetPosition({10, 0, 50});
    for (const bool strafes : {false, true}) {
        if (strafes) navigator->Get<CrewmateCharacter>()->StrafingTarget = work;
        navigator->MoveTo({strafes ? 2 : 18, 0, 0}, false);
        // Leaves out the start. With the 3 s measured below, 3.5 s at speed 4 are at most 14 of
        // the 16 units to x = 18, so the first walk does not end too early.
        world.Run(0.5);
        std::set<std::int32_t> steps;
        for (int i = 0; i < 180; ++i) {
            world.Frame();
            // A step sounds for several frames but keeps its id, so the set counts it once. A foot
            // heard twice would double the count of about 9 in 3 s.
            for (const Voice& voice : Voices::Playing()) steps.insert(voice.id);
        }
        EXPECT_NEAR(double(steps.size()), 9, 1.5)
            << "as often as the feet touch the ground" << (strafes ? ", sideways" : "");
    }
}

TEST_F(Promenade, AWalkerIsSeenWalkingAndLeansIntoTheHill) {
    const Animator& animator = *animation->Animator();
    EXPECT_TRUE(animator.IsEnabled()) << "somebody looks";
    EXPECT_EQ(animator.CurrentState(), NameId("Idle"));
    navigator->MoveTo({30, 0, 0}, false);
    world.Run(1);
    EXPECT_EQ(animator.CurrentState(), NameId("Move"));
    // After one second the body is still on level ground; four seconds later it is climbing the
    // ramp.
    EXPECT_EQ(animator.GetFloat(NameId("GroundSlope")), 0);
    world.Run(4);
    EXPECT_NEAR(animator.GetFloat(NameId("GroundSlope")), 0.707f, 0.06f);
}
