/*
 * Checks tweens, which move a value of an object over time, and the groups that line them up. Most
 * tests move the x of one thing in a straight line, let the world run for a known time and compare
 * x with the value worked out by hand; callbacks add words to a text that shows their order.
 * Values on the way are compared with a tolerance, goals exactly. A tween writes during the
 * world's frames, except where From or Complete sets the value at once.
 */
#include "Engine/Time/Tween.h"

#include "Engine/Scene/SceneTweens.h"
#include "Tests/TestWorld.h"

namespace {

class Tweens_ : public testing::Test {
protected:
    TestWorld world;
    SceneObject& thing = SceneObject::Create("Thing");
    std::string told;

    float X() const { return thing.LocalPosition().x; }
    Tween MoveX(float to, float duration) { return MoveLocalAxisTo(&thing, 0, to, duration).SetEase(Ease::Linear); }
    std::function<void()> Tell(std::string word) {
        // Writes into the fixture through this, so the callback must not be called after the test
        // has ended.
        return [this, word] { told += word; };
    }
};

TEST_F(Tweens_, ArriveOnTimeAndExactly) {
    MoveX(10, 0.5f).OnComplete(Tell("done ")).OnKill(Tell("ended"));
    world.Run(0.25);
    EXPECT_NEAR(X(), 5, 0.01f);
    world.Run(0.25);
    EXPECT_EQ(X(), 10);
    EXPECT_EQ(told, "done ended");
}

TEST_F(Tweens_, WithoutLengthEndInTheSameFrame) {
    MoveX(3, 0);
    EXPECT_EQ(X(), 0);
    world.Frame();
    EXPECT_EQ(X(), 3);
}

TEST_F(Tweens_, ReadTheirStartWhenTheyBeginAndTheLastWriterWins) {
    MoveX(10, 1);
    // Begins at 0.5 s, when x is 5, and so moves from 5 to 5. At 0.75 s the first tween would
    // write 7.5, but the later one writes after it and x stays 5.
    MoveX(5, 1).SetDelay(0.5f);
    world.Run(0.5);
    EXPECT_NEAR(X(), 5, 0.01f);
    world.Run(0.25);
    EXPECT_NEAR(X(), 5, 0.01f);
}

TEST_F(Tweens_, LoopThereAndBack) {
    // Four rounds of 0.5 s. After 0.75 s the second round is halfway back, at 5; an even number of
    // rounds ends at the start, 0.
    MoveX(10, 0.5f).SetLoops(4, LoopType::Yoyo).OnComplete(Tell("done"));
    world.Run(0.75);
    EXPECT_NEAR(X(), 5, 0.01f);
    world.Run(1.25);
    EXPECT_EQ(X(), 0);
    EXPECT_EQ(told, "done");
}

TEST_F(Tweens_, MayStartFromAnywhereAndChangeTheirGoal) {
    Tween tween = MoveX(10, 1).From(8.0f);
    EXPECT_EQ(X(), 8) << "set at once";
    world.Run(0.5);
    // Starts anew from 0 with its own length: 50 after 0.25 s, and 100 after 0.5 s.
    tween.ChangeValues(0.0f, 100.0f, 0.5f);
    world.Run(0.25);
    EXPECT_NEAR(X(), 50, 0.1f);
    world.Run(0.3);
    EXPECT_EQ(X(), 100);
}

TEST_F(Tweens_, EndSilentlyWithTheirTarget) {
    MoveX(10, 1).OnComplete(Tell("completed")).OnKill(Tell("killed"));
    world.Frame();
    DestroyNow(&thing);
    world.Run(2);
    // A destroyed target calls neither callback, not even OnKill.
    EXPECT_EQ(told, "");
}

TEST_F(Tweens_, AreCompletedAndKilledByTheirTag) {
    MoveX(10, 1).SetTag(&thing).OnComplete(Tell("done"));
    CompleteTagged(&thing);
    EXPECT_EQ(X(), 10);
    EXPECT_EQ(told, "done");
    MoveX(0, 1).SetTag(&thing);
    // Unlike completing, killing leaves the value where it is, and no frame has passed since the
    // tween was made.
    KillTagged(&thing);
    world.Run(2);
    EXPECT_EQ(X(), 10);
}

TEST_F(Tweens_, CompleteOnceWhateverTheirCallbacksDo) {
    Tween tween = MoveX(10, 1);
    // Complete is called again from within the tween's own callbacks; neither call may lead to a
    // second "done " or to endless recursion.
    tween.OnUpdate([&] { tween.Complete(); }).OnComplete([&] {
        told += "done ";
        tween.Complete();
    });
    tween.OnKill(Tell("ended"));
    world.Frame();
    EXPECT_EQ(X(), 10);
    EXPECT_EQ(told, "done ended");
}

TEST_F(Tweens_, JoinIntoGroups) {
    TweenGroup group;
    // The move and the scaling start together, and the move ends at 0.5 s. The pause lasts until
    // 0.75 s, then comes the call, and the second move runs until 1.25 s. At 1 s it is halfway
    // from 10 to 0.
    group.Append(MoveX(10, 0.5f)).Join(ScaleTo(&thing, 2, 0.25f)).AppendPause(0.25f).AppendCall(Tell("call "));
    group.Append(MoveX(0, 0.5f));
    group.OnComplete(Tell("done"));
    world.Run(0.5);
    EXPECT_EQ(X(), 10);
    EXPECT_EQ(thing.LocalScale().x, 2);
    EXPECT_EQ(told, "");
    world.Run(0.5);
    EXPECT_NEAR(X(), 5, 0.01f) << "the second move started where the first had ended";
    EXPECT_EQ(told, "call ");
    world.Run(0.25);
    EXPECT_EQ(X(), 0);
    EXPECT_EQ(told, "call done");
}

TEST_F(Tweens_, GroupsLoopAndComplete) {
    TweenGroup group;
    group.Append(MoveX(10, 0.25f)).Append(MoveX(20, 0.25f));
    group.SetLoops(-1);
    world.Run(0.6);
    // One round lasts 0.5 s, so 0.6 s is 0.1 s into the second: 10 * 0.1 / 0.25 = 4. Completing an
    // endless group goes to the end of a round, 20.
    EXPECT_NEAR(X(), 4, 0.01f);
    group.Complete();
    EXPECT_EQ(X(), 20);
}

// The text is held by reference while the sequence waits, so it must outlive the sequence.
Sequence Await(Tween tween, std::string& told) {
    co_await tween;
    told += "went on";
}

TEST_F(Tweens_, KilledGroupsHoldNobodyBack) {
    const Tween part = MoveX(10, 1);
    TweenGroup group;
    group.Append(part);
    ::Run(Await(part, told), nullptr);
    world.Run(0.5);
    // Killing the group ends its parts too, and whoever waits for a part goes on.
    group.Kill();
    world.Frame();
    EXPECT_EQ(told, "went on");
    EXPECT_FALSE(part.IsRunning());
}

TEST_F(Tweens_, ShakesAndPunchesLeaveNoTrace) {
    // Each effect lasts 0.5 s but a new one starts every 0.12 s, so several overlap. If each took
    // the shaken position for its rest position, the thing would drift away.
    for (int i = 0; i < 10; ++i) {    // as fast as one chops
        Shake(&thing, 0.5f, Vector3(1));
        PunchScale(&thing, Vector3(0.3f), 0.5f);
        world.Run(0.12);
        EXPECT_NE(thing.LocalPosition(), Vector3(0));
        EXPECT_NE(thing.LocalScale(), Vector3(1));
    }
    world.Run(0.5);
    EXPECT_EQ(thing.LocalPosition(), Vector3(0));
    EXPECT_EQ(thing.LocalScale(), Vector3(1));
}

}    // namespace
