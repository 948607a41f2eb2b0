/*
 * Moves character controllers through scenery made of boxes and compares where they end up with
 * numbers worked out from the sizes. Walk takes a character some way over many frames, Move is a
 * single step, and ExpectStill checks that pressing down on the spot changes nothing. A test makes
 * its world first, and later steps start from where the earlier ones ended. The characters have a
 * radius of 0.35, which explains most of the distances to walls.
 */
#include "Tests/Engine/Physics/Scenery.h"
#include "Tests/TestWorld.h"

namespace {

/// Presses a standing character down, as the game does in every frame, and expects it not to move at all.
void ExpectStill(CharacterController& character, float press = 5.0f / 60) {
    // The comparison is exact, so even a tiny creep in one frame fails. The assertions leave this
    // function, but not the test that called it.
    const Vector3 place = character.sceneObject().Position();
    for (int i = 0; i < 120; ++i) {
        character.Move({0, -press, 0});
        ASSERT_EQ(character.sceneObject().Position(), place) << "in frame " << i;
        ASSERT_TRUE(character.IsGrounded());
    }
}

}    // namespace

TEST(Characters, WalkACourse) {
    TestWorld world;
    // East: up a ramp to 1, over stairs to 2, across a small gap, onto a platform that goes north, to a gate.
    PutBox({-5, -0.5f, 0}, {20, 1, 4});
    // Moves the box half its thickness against its normal, by 0.5 sin = 0.2236 and 0.5 cos =
    // 0.4472, so that the middle of its upper face lies at (7, 0.5).
    PutBox({7, 0, 0}, {4.4721f, 1, 4}, {0, 0, 26.565f}).sceneObject().SetPosition({7 + 0.2236f, 0.5f - 0.4472f, 0});
    PutBox({11, 0.5f, 0}, {4, 1, 4});
    // The tops are at 1.25, 1.5, 1.75 and 2, and each block reaches down to 0.
    for (int i = 0; i < 4; ++i) {
        const float height = 1.25f + 0.25f * float(i);
        PutBox({13.2f + 0.4f * float(i), height / 2, 0}, {0.4f, height, 4});
    }
    PutBox({16.6f, 1, 0}, {4, 2, 4});
    // Starts at x = 18.7, while the ground before it ends at 18.6: this is the small gap.
    SceneObject& platform = PutBox({20.2f, 1.5f, 0}, {3, 1, 3}).sceneObject();
    PutBox({20.2f, 1, 16}, {3, 2, 10});
    BoxCollider& gate = PutBox({20.2f, 3, 16}, {3, 2, 0.2f});

    auto& character = PutCharacter({0, 0.5f, 0});
    SceneObject& body = character.sceneObject();
    // Thirty presses go down 2.5 units, enough to land from 0.5.
    for (int i = 0; i < 30; ++i) character.Move({0, -5.0f / 60, 0});
    EXPECT_NEAR(body.Position().y, 0, 1e-3);
    Walk(character, {10.5f, 0, 0});
    EXPECT_NEAR(body.Position().y, 1, 0.02f);
    EXPECT_NEAR(body.Position().x, 10.5f, 0.1f);    // slopes and steps don't slow it down
    ExpectStill(character);
    Walk(character, {6, 0, 0});
    EXPECT_NEAR(body.Position().y, 2, 0.02f);
    // Leads from 16.5 to 20.2, the middle of the platform.
    Walk(character, {3.7f, 0, 0});
    EXPECT_NEAR(body.Position().y, 2, 0.02f);    // the gap is narrower than its feet

    // The platform carries it by code, however long the way.
    const Vector3 stand = body.Position() - platform.Position();
    for (int i = 0; i < 300; ++i) {
        // After 300 steps the platform is at z = 9.5, and its edge at 11 meets the ground that
        // carries the gate.
        const Vector3 step(0, 0, 9.5f / 300);
        platform.SetPosition(platform.Position() + step);
        body.SetPosition(body.Position() + step);
        const Vector3 carried = body.Position();
        character.Move({0, -5.0f / 60, 0});
        // The code has moved the body already, so the controller must not add anything of its own,
        // neither a slide nor a second ride.
        ASSERT_EQ(body.Position(), carried);
    }
    EXPECT_LT(glm::distance(body.Position() - platform.Position(), stand), 1e-4f);

    Walk(character, {0, 0, 10});
    // The front of the gate is at 16 - 0.1, and the character's middle stays a radius before it.
    EXPECT_NEAR(body.Position().z, 15.9f - 0.35f, 0.02f);    // the gate is closed
    ExpectStill(character);
    gate.SetEnabled(false);
    Walk(character, {0, 0, 3});
    // The 3 units start from where the gate stopped it, at 15.55.
    EXPECT_NEAR(body.Position().z, 18.55f, 0.1f);
    ExpectStill(character);
    // Pressed down more than three times as hard, it must not sink in or shake either.
    ExpectStill(character, 0.3f);
}

TEST(Characters, ClimbWhatTheirLimitsAllow) {
    struct Case {
        const char* what;
        float step, slope;    // the height of a step, or the steepness of a ramp
        bool isClimbed;
    };
    const Case cases[] = {
        {"a low step", 0.1f, 0, true},   {"the highest step", 0.3f, 0, true}, {"too high a step", 0.33f, 0, false},
        {"a gentle slope", 0, 20, true}, {"the steepest slope", 0, 44, true}, {"too steep a slope", 0, 47, false},
    };
    for (const Case& each : cases) {
        for (const float speed : {1.0f, 5.0f, 8.0f}) {
            for (const float scale : {1.0f, 2.0f}) {    // a scaled block is as solid as one made so
                SCOPED_TRACE(std::string(each.what) + " at " + std::to_string(speed));
                TestWorld world;
                PutGround();
                const float slope = glm::radians(each.slope);
                // The lower front edge of the block's top, which the character meets first at x =
                // 2.
                const Vector3 corner{2, each.step, 0};
                const Vector3 size{10, 4, 10};
                // From that edge 5 along the slope and 2 down into the block, half its length and
                // half its height. Without a slope this is (5, -2).
                const Vector3 middle{std::cos(slope) * 5 + std::sin(slope) * 2,
                                     std::sin(slope) * 5 - std::cos(slope) * 2, 0};
                // At scale 2 the collider is made 5 by 2 by 5, so that the block has the same size
                // in the world either way.
                auto& block = PutBox(corner + middle, size / scale, {0, 0, each.slope});
                block.sceneObject().SetLocalScale(scale);
                auto& character = PutCharacter({0, 0, 0});
                Walk(character, {3, 0, 0.5f}, speed);
                // The limit lies below the lowest step of 0.1, so whoever got up is above it and
                // whoever was held back is under it.
                EXPECT_EQ(character.sceneObject().Position().y > 0.05f, each.isClimbed)
                    << character.sceneObject().Position().y;
                // Before a step that is too high the character stands on flat ground and must be
                // still. Before the slope that is too steep this is not asked.
                if (each.isClimbed || each.step > 0) ExpectStill(character, speed / 60);
            }
        }
    }
}

TEST(Characters, GrowWithTheirObject) {
    TestWorld world;
    PutGround();
    PutBox({5, 2, 0}, {1, 4, 10});
    auto& character = PutCharacter({0, 1, 0});
    character.sceneObject().SetLocalScale(2);
    Walk(character, {6, 0, 0});
    // The near face is at 4.5, and the radius has doubled to 0.7.
    EXPECT_NEAR(character.sceneObject().Position().x, 4.5f - 0.7f, 0.02f);
    EXPECT_NEAR(character.sceneObject().Position().y, 0, 1e-3f);
    // Twice the normal height of 2, measured from feet at 0.
    EXPECT_NEAR(character.WorldBounds().max.y, 4, 1e-3f);
    ExpectStill(character);
}

TEST(Characters, FollowALiftThatDoesNotCarryThem) {
    TestWorld world;
    SceneObject& lift = PutBox({0, -0.5f, 0}, {4, 1, 4}).sceneObject();
    auto& character = PutCharacter({0, 0, 0});
    for (const float speed : {1.0f, -1.0f, 3.0f, -3.0f}) {
        for (int i = 0; i < 60; ++i) {
            // At most 0.05 in a frame, less than the press of 0.083, so the character can keep up
            // with a sinking lift. A rising one gets into it from below, and it has to be lifted
            // out.
            lift.SetPosition(lift.Position() + Math::Up * (speed / 60));
            character.Move({0, -5.0f / 60, 0});
            ASSERT_NEAR(character.sceneObject().Position().y, lift.Position().y + 0.5f, 0.03f) << "at speed " << speed;
        }
        ExpectStill(character);
    }
}

TEST(Characters, LeaveWhatWasPutOverThem) {
    TestWorld world;
    PutGround();
    auto& character = PutCharacter({0, 0, 0});
    PutBox({0.5f, 1, 0}, {1, 2, 3});
    for (int i = 0; i < 5; ++i) character.Move({0, -0.1f, 0});
    // The block covers x from 0 to 1 and so half of the character. The short way out is to the
    // left, until its side touches the face at 0.
    EXPECT_NEAR(character.sceneObject().Position().x, -0.35f, 0.03f);
    EXPECT_NEAR(character.sceneObject().Position().y, 0, 0.01f);
    ExpectStill(character);

    character.SetRecoversOverlaps(false);
    // This block covers -1 to 0, where the character stands now. With the recovery off it must
    // stay inside and not be pushed anywhere.
    PutBox({-0.5f, 1, 0}, {1, 2, 3});
    ExpectStill(character);
}

namespace {

// Writes down the hits a controller reports to its object, so that a test can read them once Move
// has returned.
class Bumper : public Component {
public:
    std::vector<std::pair<Ref<Collider>, Vector3>> bumps;    // with the normals
    float longest = 0;

    FIELDS(Component)

protected:
    void OnControllerHit(const ControllerHit& hit) override {
        bumps.emplace_back(hit.collider, hit.normal);
        // Keeps the greatest length over all hits since the component was added.
        longest = std::max(longest, hit.moveLength);
    }
};
COMPONENT(Bumper)

}    // namespace

TEST(Characters, FeelWhatTheyBumpInto) {
    TestWorld world;
    auto& ground = PutGround();
    auto& character = PutCharacter({0, 0, 0});
    auto& other = PutCharacter({2, 0, 0});
    auto& bumper = character.sceneObject().Add<Bumper>();
    Walk(character, {3, 0, 0});
    // Both have a radius of 0.35, so their middles stay 0.7 apart.
    EXPECT_NEAR(character.sceneObject().Position().x, 1.3f, 0.02f);    // nobody is walked through, or stood upon
    // Forgets the hits of the walk, but not the longest length, which goes on counting from there.
    bumper.bumps.clear();
    character.Move({0.1f, -0.1f, 0});    // told before the call returns, also when there is no way to go
    // The one in the way is reported first and the ground after it, each once.
    ASSERT_EQ(bumper.bumps.size(), 2u);
    EXPECT_EQ(bumper.bumps[0].first, Ref<Collider>(other));
    EXPECT_LT(glm::distance(bumper.bumps[0].second, -Math::Right), 1e-3f);
    EXPECT_EQ(bumper.bumps[1].first, Ref<Collider>(ground));
    EXPECT_LT(glm::distance(bumper.bumps[1].second, Math::Up), 1e-3f);
    // A single part of the move, 0.1, and not the 0.141 of the slanted whole. It holds for the
    // walk before as well.
    EXPECT_NEAR(bumper.longest, 0.1f, 1e-4f);

    character.Move(Vector3(0));    // no move: it still stands
    EXPECT_TRUE(character.IsGrounded());
    character.Move({0, 0.5f, 0});
    EXPECT_FALSE(character.IsGrounded());
}

TEST(Characters, WalkThroughBodiesThatDetectNothing) {
    TestWorld world;
    PutGround();
    auto& body = PutBox({2, 1, 0}, {0.5f, 2, 4}).sceneObject().Add<RigidBody>();
    // Nothing but the character moves here, so its position tells whether the body was in the way.
    body.SetIsKinematic(true);
    auto& character = PutCharacter({0, 0, 0});
    Walk(character, {4, 0, 0});
    // The near face is at 1.75, which stops the character at about 1.4.
    EXPECT_LT(character.sceneObject().Position().x, 1.5f);
    body.SetDetectCollisions(false);
    Walk(character, {3, 0, 0});
    // From 1.4 the 3 units lead to about 4.4, right through the body.
    EXPECT_GT(character.sceneObject().Position().x, 4);
}

TEST(Characters, FallByThemselvesWhenMovedSimply) {
    TestWorld world;
    PutGround();
    auto& character = PutCharacter({0, 3, 0});
    const auto simply = [&](double seconds) {
        for (int left = int(seconds * 60); left > 0; --left) {
            // The frame comes first, so that each move follows a step of the world's time.
            world.Frame();
            // Takes a speed per second, unlike Move, and brings the fall with it; the test gives
            // no downward part.
            character.SimpleMove({3, 0, 0});
        }
    };
    simply(0.5);
    // Half a second of free fall is 0.5 * 9.81 * 0.25 = 1.23, which leaves it at about 1.77.
    EXPECT_NEAR(character.sceneObject().Position().y, 3 - 0.5f * 9.81f * 0.25f, 0.1f);
    simply(1);
    EXPECT_TRUE(character.IsGrounded());
    // Three units a second for 1.5 seconds; neither the fall nor the landing costs any of the way.
    EXPECT_NEAR(character.sceneObject().Position().x, 4.5f, 0.01f);
    EXPECT_NEAR(character.sceneObject().Position().y, 0, 1e-3f);
}
