/*
 * Checks coroutines that run across frames. A Diary writes a text as its sequences advance, and
 * the tests compare that text after a given number of frames, which makes the order of steps
 * visible. ::Run takes the first step at once and binds the rest to an owner, or to none with
 * nullptr; SequenceHandle::Start does the same for a handle that holds one sequence at a time. The
 * tests cover waiting, nesting, replacing, failing and what happens when the owner goes away.
 */
#include "Engine/Time/Sequence.h"

#include "Engine/Time/Tween.h"
#include "Tests/TestWorld.h"

namespace {

/// Writes down what happens to it.
class Diary : public Component {
public:
    std::string text;
    SequenceHandle state;
    bool isOpen = false;
    Ref<Diary> other;

    // The "<" marks the first step, the word the end of the wait. The word is taken by value
    // because the coroutine outlives the call; a reference to a temporary would dangle.
    Sequence WaitSequence(double seconds, std::string word) {
        text += "<";
        co_await Seconds(seconds);
        text += word;
    }
    // Even a wait of 0 takes until the next frame, so "a" and "b" come in different frames, while
    // "c" follows "b" within the same step.
    Sequence TwoPartsSequence() {
        co_await WaitSequence(0, "a");
        co_await WaitSequence(0, "b");
        text += "c";
    }
    Sequence AfterSequence(SequenceHandle handle, std::string word) {
        co_await handle;
        text += word;
    }
    Sequence UntilOpenSequence() {
        co_await Until([this] { return isOpen; });
        text += "open";
    }
    // Starts another sequence in the very handle that holds this one. The running step is finished
    // first, giving "1<3"; the next frame adds "2", and this sequence is not resumed.
    Sequence SwitchSequence() {
        text += "1";
        state.Start(WaitSequence(0, "2"), this);
        text += "3";    // the step goes on to its next wait
        co_await NextFrame();
        text += "never";
    }
    Sequence FailSequence() {
        co_await NextFrame();
        // The reference was never set, so using it throws, here one frame after the start and
        // outside the caller's reach.
        other->text = "nobody is there";
    }
    Sequence LeaveSequence() {
        // Destroys the object whose method is running. Its memory must last beyond this call, as
        // the next line still writes to a member.
        DestroyNow(this);
        text += "still here";
        co_await NextFrame();
        text += "never";
    }
    Sequence AskSequence(Answer<int> answer) { text += std::to_string(co_await answer); }

    FIELDS(Component)
};
COMPONENT(Diary)

class Sequences_ : public testing::Test {
protected:
    TestWorld world;
    Diary& diary = SceneObject::Create("Diary").Add<Diary>();
    std::string& text = diary.text;
};

TEST_F(Sequences_, TakeTheirFirstStepAtOnceAndTheirTimeAfterwards) {
    ::Run(diary.WaitSequence(0.5, "!"), &diary);
    EXPECT_EQ(text, "<");
    // A frame lasts 1/60 s, so 0.5 s are over with the 30th frame and not with the 29th.
    world.Frames(29);
    EXPECT_EQ(text, "<");
    world.Frame();
    EXPECT_EQ(text, "<!");
}

TEST_F(Sequences_, AreMadeOfSequences) {
    ::Run(diary.TwoPartsSequence(), &diary);
    world.Frame();
    EXPECT_EQ(text, "<a<");
    world.Frame();
    EXPECT_EQ(text, "<a<bc");
}

TEST_F(Sequences_, MayReplaceThemselves) {
    diary.state.Start(diary.SwitchSequence(), &diary);
    EXPECT_TRUE(diary.state.IsRunning()) << "the handle holds the inner one";
    world.Frames(3);
    EXPECT_EQ(text, "1<32");
}

TEST_F(Sequences_, EndWithTheirOwnerButNotWithItsComponent) {
    // A disabled component does not hold back its sequences; an inactive object, further down,
    // ends them.
    diary.SetEnabled(false);
    ::Run(diary.WaitSequence(0, "a"), &diary);
    world.Frame();
    EXPECT_EQ(text, "<a");

    // Off and on again within one wait: nobody noticed.
    ::Run(diary.WaitSequence(0.1, "b"), &diary);
    diary.sceneObject().SetActive(false);
    world.Frame();
    diary.sceneObject().SetActive(true);
    world.Run(0.2);
    EXPECT_EQ(text, "<a<b");

    const SequenceHandle ended = ::Run(diary.WaitSequence(0.1, "never"), &diary);
    ::Run(diary.AfterSequence(ended, "released"), nullptr);
    diary.sceneObject().SetActive(false);
    world.Run(0.2);
    EXPECT_EQ(text, "<a<b<released") << "who waits for it goes on, however it ended";
    // With an inactive owner a sequence is over before Run returns.
    EXPECT_FALSE(::Run(diary.WaitSequence(1, "never"), &diary).IsRunning());
}

TEST_F(Sequences_, OutliveTheObjectTheyRunIn) {
    ::Run(diary.LeaveSequence(), &diary);
    EXPECT_EQ(text, "still here");
    const Ref<Diary> gone = &diary;
    // A reference to a destroyed object tests false but still knows that it was set.
    EXPECT_FALSE(gone);
    EXPECT_TRUE(gone.IsSet());
    world.Frames(3);
}

TEST_F(Sequences_, KeepTheMemoryOfTheObjectTheyRunIn) {
    ::Run(diary.WaitSequence(0.2, "late"), nullptr);
    const Ref<Diary> gone = &diary;
    DestroyNow(gone);
    world.Run(0.1);
    // With no owner the sequence goes on after the object is destroyed, and the memory stays for
    // it. It ends after 0.2 s, so 0.3 s in nothing remains.
    ASSERT_TRUE(gone.Remains());
    world.Run(0.2);
    EXPECT_FALSE(gone.Remains());
}

TEST_F(Sequences_, ThatFailAreLoggedAndReleaseWhoWaits) {
    ::Run(diary.AfterSequence(::Run(diary.FailSequence(), &diary), "on"), &diary);
    world.Frame();
    // The waiting sequence goes on in the same frame in which the other fails.
    EXPECT_EQ(text, "on");
    const auto troubles = world.TakeTroubles();
    ASSERT_EQ(troubles.size(), 1u);
    EXPECT_NE(troubles[0].find("Diary"), std::string::npos) << troubles[0];
}

TEST_F(Sequences_, WaitForWhateverTheyLike) {
    ::Run(diary.UntilOpenSequence(), &diary);
    world.Frames(3);
    EXPECT_EQ(text, "");
    diary.isOpen = true;
    world.Frame();
    ::Run(diary.UntilOpenSequence(), &diary);
    EXPECT_EQ(text, "openopen") << "no frame is lost on what is true already";

    Answer<int> answer;
    ::Run(diary.AskSequence(answer), &diary);
    // The sequence holds its own Answer object, yet hears of what is given to this one. The first
    // value counts; the 8 is dropped.
    answer.Give(7);
    answer.Give(8);
    world.Frame();
    EXPECT_EQ(text, "openopen7");
}

TEST_F(Sequences_, StandStillWithTheGameUnlessTheyRunInRealTime) {
    Time::SetScale(0);
    ::Run(diary.WaitSequence(0.1, "game"), &diary);
    ::Run(diary.WaitSequence(0.1, "real"), &diary, Segment::RealTime);
    world.Run(1);
    EXPECT_EQ(text, "<<real");
}

TEST_F(Sequences_, GoOnInTheirOwnPartOfTheFrame) {
    ::Run(diary.WaitSequence(0, "late "), &diary, Segment::Late);
    ::Run(diary.WaitSequence(0, "frame "), &diary);
    ::Run(diary.WaitSequence(0, "physics "), &diary, Segment::Physics);
    // Removes the three "<" of the first steps. What follows shows the order of the segments,
    // which is the reverse of the order of the starts.
    text.clear();
    world.Frame();
    EXPECT_EQ(text, "physics frame late ");
}

}    // namespace
