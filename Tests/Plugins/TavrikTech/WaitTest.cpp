#include "Plugins/TavrikTech/Extenders/BehaviourExtender.h"

#include "Tests/TestWorld.h"

namespace {

struct Visitor {
    bool isDoorOpen = false;
    std::string said;
};

Sequence Visit(Visitor& visitor, float patience) {
    const bool gaveUp = co_await BehaviourExtender::WaitUntil([&visitor] { return visitor.isDoorOpen; }, patience);
    visitor.said = gaveUp ? "I'll come back" : "Hello";
}

}    // namespace

TEST(Wait, AVisitorEntersOrGivesUp) {
    TestWorld world;
    Visitor early, late, impatient{true};
    ::Run(Visit(early, 1), nullptr);
    ::Run(Visit(late, Math::Infinity), nullptr);
    ::Run(Visit(impatient, 0), nullptr);
    EXPECT_EQ(impatient.said, "I'll come back");

    Time::SetScale(0);
    world.Run(2);
    EXPECT_EQ(early.said, "") << "patience counts game time";
    Time::SetScale(1);
    world.Run(1.1);
    EXPECT_EQ(early.said, "I'll come back");
    EXPECT_EQ(late.said, "");

    late.isDoorOpen = true;
    world.Frame();
    EXPECT_EQ(late.said, "Hello");
}
