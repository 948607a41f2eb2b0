/*
 * Checks when a zone that the player uses by standing still begins and ends its work. Open puts a
 * stall on the island whose callbacks write \"+\" for a beginning and \"-\" for an end, and the
 * tests walk, lift and push the thumb and read that record. A beginning needs a body inside and no
 * thumb on the joystick, for a while if ConfirmDuration asks for it; taking the joystick, leaving,
 * closing the stall or changing the body ends it.
 */
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/DelegatePlayerHoldInteractable.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/TargetArrow.h"
#include "Scripts/Game/UI/Modal.h"
#include "Tests/Scripts/Game/Thumb.h"

namespace {

/// A stall beside the arriving player.
class Stalls : public testing::Test {
protected:
    static constexpr Vector2 Inside{-5, 1.5f}, Outside{0, 0};

    Stalls() {
        player.Write("Stall", R"({
            "DelegatePlayerHoldInteractable": { "_arrowTarget": "./Sign" },
            "SphereCollider": { "radius": 1.5, "isTrigger": true },
            "/Sign": { "at": [0, 3, 0] }
        })");
    }

    // The default of -1 means no wait, so the stall begins within a frame of the thumb's lifting.
    DelegatePlayerHoldInteractable& Open(float confirmDuration = -1) {
        auto& stall = Instantiate(Content::Load<DelegatePlayerHoldInteractable>("Stall"),
                                  Vector3(Inside.x, 0, Inside.y), Quaternion(1, 0, 0, 0));
        stall.ConfirmDuration = confirmDuration;
        stall.Set(nullptr, [this](auto&, auto&) { log += "+"; }, [this](auto&, auto&) { log += "-"; });
        return stall;
    }
    static const TargetArrow& Arrow() { return *Game::Instance().Player()->TargetArrow(); }
    // Reading empties the record, so each check sees only what has happened since the one before.
    std::string Log() { return std::exchange(log, ""); }

    Thumb player;
    std::string log;
};

}    // namespace

TEST_F(Stalls, AreUsedByLettingGoOfTheJoystickAndLeftByTakingIt) {
    const DelegatePlayerHoldInteractable& stall = Open();
    ASSERT_TRUE(player.WalkTo(Inside));
    EXPECT_EQ(Arrow().Target(), stall.sceneObject().Find("Sign"));
    EXPECT_FALSE(Arrow().IsHighlighted());
    EXPECT_EQ(Log(), "") << "walking by";
    player.Lift();
    player.Frame();
    EXPECT_EQ(Log(), "+");
    EXPECT_TRUE(Arrow().IsHighlighted());
    player.Run(1);
    EXPECT_EQ(Log(), "") << "once is enough";

    player.Push({0.05f, 0});
    player.Frame();
    EXPECT_EQ(Log(), "-") << "a thumb that only rests on the joystick counts, too";
    EXPECT_FALSE(Arrow().IsHighlighted());
    player.Lift();
    player.Frame();
    EXPECT_EQ(Log(), "+");

    ASSERT_TRUE(player.WalkTo(Outside));
    EXPECT_EQ(Log(), "-");
    EXPECT_FALSE(Arrow().Target());
}

TEST_F(Stalls, MayWantAMomentWithoutATouch) {
    Open(0.5f);
    ASSERT_TRUE(player.WalkTo(Inside));
    // The three tries add up to 1.2 s, more than the 0.5 s needed, but each touch starts the wait
    // again from zero.
    for (int tries = 0; tries < 3; ++tries) {
        player.Lift();
        player.Run(0.4);
        player.Push({0.05f, 0});
    }
    EXPECT_EQ(Log(), "");
    player.Lift();
    player.Run(0.6);
    EXPECT_EQ(Log(), "+");
}

TEST_F(Stalls, DoNotOpenBehindAScreen) {
    Open(0.5f);
    ASSERT_TRUE(player.WalkTo(Inside));
    player.Lift();
    player.Run(0.2);
    std::optional<Modal> deck(std::in_place);    // the thumb went for a button of the HUD
    // Neither the time behind the screen nor the second after it counts. The stall wants a new
    // touch first, even one that is lifted in the same frame.
    player.Run(1);
    deck.reset();
    player.Run(1);
    EXPECT_EQ(Log(), "");
    player.Push({0.05f, 0});
    player.Lift();
    player.Run(0.6);
    EXPECT_EQ(Log(), "+");
}

TEST_F(Stalls, EndOnceWhenTheyCloseAndNeverWhenNothingBegan) {
    for (const bool hasBegun : {true, false}) {
        // With a wait of 5 s the stall has not begun after 0.2 s, so closing it must not report an
        // end without a beginning.
        DelegatePlayerHoldInteractable& stall = Open(hasBegun ? -1 : 5);
        ASSERT_TRUE(player.WalkTo(Inside));
        player.Lift();
        player.Run(0.2);
        Log();
        stall.SetEnabled(false);
        EXPECT_EQ(Log(), hasBegun ? "-" : "");
        EXPECT_FALSE(Arrow().Target());
        ASSERT_TRUE(player.WalkTo(Outside));
        player.Lift();
        EXPECT_EQ(Log(), "") << "closed";
    }
}

TEST_F(Stalls, LetGoOfABodyThatThePlayerLeaves) {
    Open();
    const Ref<CrewmateCharacter> kit = Game::Instance().Player()->Character();
    CrewmateData& lily = *GameResources::Instance().GetData<CrewmateData>("CREW.Lily");
    const Ref<CrewmateCharacter> other = lily.InstantSpawnCharacter({3, 0, -3}, Math::Unturned, nullptr);
    ASSERT_TRUE(player.WalkTo(Inside));
    player.Lift();
    player.Frame();
    EXPECT_EQ(Log(), "+");
    Game::Instance().Player()->SetCharacter(other);
    // Kit still stands in the stall, so the player's use ends and his own begins at once. The
    // second \"-\" comes when he walks away.
    EXPECT_EQ(Log(), "-+") << "now it is one of the crew, which needs no joystick";
    player.Run(2);
    EXPECT_EQ(Log(), "-") << "both have changed places";
    ASSERT_TRUE(player.WalkTo(Outside));
    player.Lift();
    player.Run(1);
    EXPECT_EQ(Log(), "") << "far from any stall";
}
