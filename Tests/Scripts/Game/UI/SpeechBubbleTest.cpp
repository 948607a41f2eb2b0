/*
 * Follows a speech bubble from its first letter until it vanishes, and checks where on the screen
 * it may be. ShowWorldspace starts a line and returns a handle that runs until the line is over.
 * With true as its second argument the line waits for touches; with false it goes by itself. The
 * fixture runs the game for a second before each test and offers a finger to press and lift, while
 * Spawn brings in other speakers.
 */
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Rect.h"
#include "Engine/Interface/TextPlayer.h"
#include "Engine/System/Screen.h"
#include "Engine/System/Touches.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Scripts/Game/UI/UICrewmateMessage.h"
#include "Tests/Scripts/Game/TestGame.h"

namespace {

constexpr const char* Words = "The quick red fox builds a <b>boat</b>!!";    // a second and a bit to reveal

class SpeechBubble : public testing::Test {
protected:
    SpeechBubble() { game.Run(1); }

    CrewmateCharacter& Spawn(const char* name, Vector3 place) {
        return *game.Data<CrewmateData>(std::string("CREW.") + name)
                    ->InstantSpawnCharacter(place, Math::Unturned, &game.Game().sceneObject());
    }
    void Press() {
        Touches::Press(0, {5, 5});
        game.Frame();
    }
    void Lift() {
        Touches::Release(0, {5, 5});
        game.Frame();
    }
    static bool IsWhole(const UICrewmateMessage& bubble) {
        return bubble.sceneObject().Find("Box/Message")->Get<TextPlayer>()->AreAllLettersShown();
    }
    static bool AsksForTouch(const UICrewmateMessage& bubble) {
        return bubble.sceneObject().Find("Box/Next/Arrow")->IsActive();
    }

    // Has to stay above bubble: members are built in order of declaration, and bubble takes the
    // player's character from this game.
    TestGame game;
    UICrewmateMessage& bubble = *game.Game().Player()->Character()->UIMessage();
};

}    // namespace

TEST_F(SpeechBubble, OneTouchRevealsALineAndTheNextEndsIt) {
    // The finger goes down before the line begins, so it must not count as a touch for it. Only a
    // fresh press reveals the rest.
    Press();
    const SequenceHandle line = bubble.ShowWorldspace(Words, true);
    game.Run(0.5);
    EXPECT_FALSE(IsWhole(bubble)) << "the finger was there before";
    Lift();
    Press();
    EXPECT_TRUE(IsWhole(bubble));
    EXPECT_EQ(bubble.CanvasGroup()->Alpha(), 1);
    EXPECT_TRUE(AsksForTouch(bubble));
    // Neither holding the finger for 3 seconds nor lifting it ends the line. That takes a second
    // press.
    game.Run(3);
    EXPECT_TRUE(line.IsRunning()) << "the same finger does not end it";
    Lift();
    game.Run(3);
    EXPECT_TRUE(line.IsRunning());
    Press();
    EXPECT_FALSE(line.IsRunning());

    // The next line begins while this one still vanishes.
    const SequenceHandle next = bubble.ShowWorldspace(Words, true);
    Lift();
    Press();
    // One press only completes the text, so the new line still runs. Full alpha shows that the
    // vanishing of the line before has not carried over to it.
    game.Run(1);
    EXPECT_TRUE(next.IsRunning());
    EXPECT_EQ(bubble.CanvasGroup()->Alpha(), 1);
}

TEST_F(SpeechBubble, GoesByItselfOnceItCouldBeRead) {
    SequenceHandle line = bubble.ShowWorldspace(Words, false);
    Press();
    Lift();
    EXPECT_FALSE(IsWhole(bubble)) << "touches don't hurry it";
    while (!IsWhole(bubble)) game.Frame();
    // Once the last letter is shown, the line stays for between 1.4 and 1.6 seconds, and 0.2
    // seconds later the bubble is gone.
    game.Run(1.4);
    EXPECT_TRUE(line.IsRunning());
    EXPECT_FALSE(AsksForTouch(bubble));
    game.Run(0.2);
    EXPECT_FALSE(line.IsRunning());
    game.Run(0.2);
    EXPECT_EQ(bubble.CanvasGroup()->Alpha(), 0);

    line = bubble.ShowWorldspace(Words, true);
    // The first line waits for a touch that never comes, so its handle has to end when another
    // line takes its place. Otherwise a sequence waiting for it would hang.
    bubble.ShowWorldspace("No!", false);
    EXPECT_FALSE(line.IsRunning()) << "whoever waits for an interrupted line goes on";
}

TEST_F(SpeechBubble, TellsWhoSpeaks) {
    const auto plate = [](CrewmateCharacter& speaker) { return speaker.UIMessage()->sceneObject().Find("Box/Plate"); };
    EXPECT_TRUE(plate(Spawn("Lily", Vector3(0)))->IsActive());
    EXPECT_FALSE(plate(*game.Game().Player()->Character())->IsActive());
}

TEST_F(SpeechBubble, NeverLeavesTheScreen) {
    const Vector2 screen = Screen::Size();
    for (int angle = 0; angle < 360; angle += 45) {
        // Eight places on a circle of 12 around the origin, for example (0, 0, 12) at 0 degrees
        // and (12, 0, 0) at 90.
        const Vector3 place = Math::FromEuler({0, float(angle), 0}) * Vector3(0, 0, 12);
        UICrewmateMessage& far = *Spawn("Lily", place).UIMessage();
        far.ShowWorldspace("And one of the crewmate will come\n to craft a hammer for you.", true);
        game.Run(0.5);
        for (const char* part : {"Box", "Tail"}) {
            for (const Vector3 corner : far.sceneObject().Find(part)->Get<Rect>()->WorldCorners()) {
                const Vector2 seen = TargetCamera::Instance().MainCamera().ToScreen(corner);
                EXPECT_TRUE(seen.x > 0 && seen.y > 0 && seen.x < screen.x && seen.y < screen.y)
                    << part << " at " << seen.x << ", " << seen.y << ", spoken at " << angle << " degrees";
            }
        }
        // The next round spawns the same crewmate from the same data, so this one has to go first.
        game.Data<CrewmateData>("CREW.Lily")->InstantUnspawnCharacter();
    }
}

TEST_F(SpeechBubble, ChatterStaysWithWhomeverItComesFrom) {
    for (const float east : {2, 9}) {
        UICrewmateMessage& chatter = *Spawn("Lily", Vector3(east, 0, 0)).UIMessage();
        chatter.ShowWorldspace("Going to collect", false);
        game.Run(0.5);
        // Chatter is not drawn in to the edge of the screen as a line that waits for a touch is:
        // at 2 to the east it is seen, at 9 its box is transparent.
        EXPECT_EQ(CanvasGroup::IsTransparent(*chatter.sceneObject().Find("Box")), east > 5) << east;
        game.Data<CrewmateData>("CREW.Lily")->InstantUnspawnCharacter();
    }
}
