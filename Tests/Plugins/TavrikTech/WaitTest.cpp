/*
 * Runs sequences that wait for a condition or for the end of an animation, and looks at what they
 * have written after a given stretch of time. Each sequence writes its text only after its wait,
 * so an empty string means that it is still waiting.
 */
#include "Plugins/TavrikTech/Extenders/BehaviourExtender.h"

#include "Engine/Animation/NameId.h"
#include "Plugins/TavrikTech/Extenders/AnimatorExtender.h"
#include "Tests/TestWorld.h"

namespace {

struct Visitor {
    bool isDoorOpen = false;
    std::string said;
};

// The visitor is held by reference across the wait and must outlive the sequence.
Sequence Visit(Visitor& visitor, float patience) {
    // The wait yields true when patience ran out, and false when the condition came true.
    const bool gaveUp = co_await BehaviourExtender::WaitUntil([&visitor] { return visitor.isDoorOpen; }, patience);
    visitor.said = gaveUp ? "I'll come back" : "Hello";
}

Sequence Applaud(Ref<Animator> kit, std::string& said) {
    co_await AnimatorExtender::WaitForStateEndAsync(kit);
    said = "Bravo";
}

}    // namespace

TEST(Wait, AVisitorEntersOrGivesUp) {
    TestWorld world;
    // The impatient one finds the door open, but with a patience of 0 gives up all the same,
    // before any frame has run.
    Visitor early, late, impatient{true};
    ::Run(Visit(early, 1), nullptr);
    ::Run(Visit(late, Math::Infinity), nullptr);
    ::Run(Visit(impatient, 0), nullptr);
    EXPECT_EQ(impatient.said, "I'll come back");

    Time::SetScale(0);
    world.Run(2);
    EXPECT_EQ(early.said, "") << "patience counts game time";
    Time::SetScale(1);
    // Time stood still during the two seconds before, so the one second of patience starts to run
    // only here.
    world.Run(1.1);
    EXPECT_EQ(early.said, "I'll come back");
    EXPECT_EQ(late.said, "");

    late.isDoorOpen = true;
    world.Frame();
    EXPECT_EQ(late.said, "Hello");
}

TEST(Wait, TheCrowdApplaudsAfterTheTrick) {
    TestWorld world;
    // Two seconds played at speed 4 last 0.5 s: the wait is still on after 0.45 s and over after
    // 0.6 s.
    world.Write("Clips/Trick", R"({ "AnimationClip": { "length": 2 } })");
    world.Write("Controllers/Kit", R"({ "AnimatorController": { "parameters": { "Jump": "trigger" }, "layers": {
        "Base": { "states": { "Rest": { "exits": [{ "to": "Trick", "when": ["Jump"] }] },
                              "Trick": { "clip": "Clips/Trick", "speed": 4 } } } } } })");
    world.Write("Kit", R"({ "Animator": { "controller": "Controllers/Kit" } })");
    const Ref<Animator> kit = Instantiate(Content::Load<Animator>("Kit"));
    EXPECT_TRUE(AnimatorExtender::HasParameter(*kit, NameId("Jump")));
    EXPECT_FALSE(AnimatorExtender::HasParameter(*kit, NameId("jump")));

    kit->SetTrigger(NameId("Jump"));
    std::string said, saidLate;
    ::Run(Applaud(kit, said), nullptr);
    world.Run(0.45);
    EXPECT_EQ(AnimatorExtender::GetNextStateLength(*kit), 0.5f);
    EXPECT_EQ(said, "");
    world.Run(0.15);
    EXPECT_EQ(said, "Bravo");

    struct {
        float timeScale;
        const char* trouble;
    } rows[] = {{1.005f, ""}, {1.02f, "time will be wrong"}, {0, "infinite until timescale is more than 0"}};
    for (const auto& row : rows) {
        Time::SetScale(row.timeScale);
        ::Run(Applaud(kit, saidLate), nullptr);
        std::string troubles;
        for (const std::string& trouble : world.TakeTroubles()) troubles += trouble;
        EXPECT_TRUE(troubles.ends_with(row.trouble)) << troubles;
        // Any text ends with "", so the row without trouble needs this check for emptiness.
        EXPECT_EQ(troubles.empty(), row.timeScale == 1.005f);
    }
    // The time scale is still 0 from the last row, so no game time passes in these two frames; it
    // is the animator's end that releases the waiting.
    DestroyNow(kit->sceneObject());
    world.Frames(2);
    EXPECT_EQ(saidLate, "Bravo") << "nobody waits for one who has gone";
}
