/*
 * Walks visitors in and out of stalls and checks who is served, in what order, by comparing short
 * texts. A stall appends "+" and its name when an interaction begins and "-" and its name when it
 * ends, to one string that the fixture shares among its stalls. Log() runs two frames, then hands
 * that string over and empties it, so an expectation covers just what happened since the previous
 * call. The tests move, close, switch off or destroy the participants between those calls.
 */
#include "Engine/Physics/CharacterController.h"
#include "Engine/Physics/Colliders.h"
#include "Plugins/TavrikTech/Interaction/DelegateInteractable.h"
#include "Plugins/TavrikTech/Interaction/SimpleInteractor.h"
#include "Tests/TestWorld.h"

namespace {

/// Tells what happens to it.
class Stall : public DelegateInteractable {
public:
    int Priority() const override { return priority; }
    // Changing isOpen by itself tells nobody. A test has to call this afterwards to have
    // CanInteract asked again for visitors who already stand there.
    void Refresh() { NotifyCanInteractChanged(); }

    // The higher number wins, even over a stall that is already serving the visitor.
    int priority = 0;
    bool isOpen = true;
    // Switched off inside OnEndInteract, that is, while the visitor is still changing over. It may
    // point to the stall itself.
    Ref<Stall> closesWithIt;
    // Both callbacks write through this pointer without a check, so it has to be set before the
    // first frame runs. AddStall does that.
    std::string* log = nullptr;

    FIELDS(DelegateInteractable)

protected:
    bool CanInteract(IInteractor&) override { return isOpen; }
    void OnBeginInteract(IInteractor&) override { *log += "+" + sceneObject().Name(); }
    void OnEndInteract(IInteractor&) override {
        *log += "-" + sceneObject().Name();
        if (closesWithIt) closesWithIt->SetEnabled(false);
    }
};
COMPONENT(Stall)

struct Market : testing::Test {
    Stall& AddStall(const std::string& name, Vector3 position, float reach = 2) {
        auto& object = SceneObject::Create(name);
        object.SetPosition(position);
        auto& trigger = object.Add<SphereCollider>();
        // A trigger reports who enters without blocking the way, so a visitor can stand in the
        // middle of it.
        trigger.SetIsTrigger(true);
        trigger.SetRadius(reach);
        auto& stall = object.Add<Stall>();
        stall.log = &log;
        return stall;
    }
    SimpleInteractor& AddVisitor(Vector3 position) {
        auto& object = SceneObject::Create("Visitor");
        object.SetPosition(position);
        object.Add<CharacterController>();
        return object.Add<SimpleInteractor>();
    }
    std::string Log() {
        // Moves and switches made by the test need frames to take effect, so these run before the
        // text is read.
        world.Frames(2);
        return std::exchange(log, "");
    }

    TestWorld world;
    std::string log;
};

}    // namespace

TEST_F(Market, AVisitorKeepsToTheFirstStallUntilItLeavesThenTurnsToTheNearestOne) {
    AddStall("A", {0, 0, 0}, 3);
    AddStall("Far", {3, 0, 0}, 9);
    AddStall("Near", {0, 5, 1}, 9);
    SimpleInteractor& visitor = AddVisitor({-20, 0, 0});
    int changes = 0;
    visitor.InteractionChanged.Add(&visitor, [&changes](SimpleInteractor&) { ++changes; });

    visitor.sceneObject().SetPosition({0, 0, 0});
    EXPECT_EQ(Log(), "+A");
    // A reaches 3 and is left behind at 4.5. From this new place Far would be closer (1.5 against
    // about 4.6), yet Near is expected: seen from the origin, where A stands and the visitor
    // stood, Near is 1 away on the flat and Far is 3. With height counted, Near would be about 5.1
    // away and lose.
    visitor.sceneObject().SetPosition({4.5f, 0, 0});
    EXPECT_EQ(Log(), "-A+Near") << "heights don't count";
    // Both triggers are left by the same jump, but Far still gets a short turn between the end of
    // Near and its own end.
    visitor.sceneObject().SetPosition({-20, 0, 0});
    EXPECT_EQ(Log(), "-Near+Far-Far");
    EXPECT_FALSE(visitor.CurrentInteractable());
    // The four are: to A, from A to Near, from Near to Far, and from Far to nothing. A direct
    // handover counts once.
    EXPECT_EQ(changes, 4);
}

TEST_F(Market, AMoreImportantStallComesFirstAndGivesBack) {
    AddStall("A", {0, 0, 0}, 5);
    AddStall("Queen", {4, 0, 0}, 2).priority = 1;
    SimpleInteractor& visitor = AddVisitor({0, 0, 0});
    EXPECT_EQ(Log(), "+A");
    // At 3 the visitor is inside both triggers, 3 from A (reach 5) and 1 from Queen (reach 2).
    // Going back leaves only Queen's, so A must resume without being entered again.
    visitor.sceneObject().SetPosition({3, 0, 0});
    EXPECT_EQ(Log(), "-A+Queen");
    visitor.sceneObject().SetPosition({0, 0, 0});
    EXPECT_EQ(Log(), "-Queen+A");
}

TEST_F(Market, AStallThatOpensAdmitsWhoStandsThereAlready) {
    Stall& stall = AddStall("A", {0, 0, 0});
    stall.isOpen = false;
    AddVisitor({0, 0, 0});
    EXPECT_EQ(Log(), "");
    stall.isOpen = true;
    // The visitor does not move in this test, so no trigger is entered or left; the notification
    // alone has to start and end the service.
    stall.Refresh();
    EXPECT_EQ(Log(), "+A");
    stall.isOpen = false;
    stall.Refresh();
    EXPECT_EQ(Log(), "-A");
}

TEST_F(Market, ASceneKeepsAVisitorFromUsingAnything) {
    AddStall("A", {0, 0, 0});
    AddStall("B", {10, 0, 0});
    SimpleInteractor& visitor = AddVisitor({0, 0, 0});
    EXPECT_EQ(Log(), "+A");
    visitor.SetDisableInteractions(true);
    EXPECT_EQ(Log(), "-A");
    // The change of triggers happens while interactions are disabled. It must still be tracked,
    // because the visitor does not move again before B is expected.
    visitor.sceneObject().SetPosition({10, 0, 0});
    EXPECT_EQ(Log(), "");
    visitor.SetDisableInteractions(false);
    EXPECT_EQ(Log(), "+B");
}

TEST_F(Market, AStallThatIsSwitchedOffLetsGoAndLaterServesAnew) {
    Stall& stall = AddStall("A", {0, 0, 0});
    AddStall("B", {1, 0, 0});
    SimpleInteractor& visitor = AddVisitor({0, 0, 0});
    EXPECT_EQ(Log(), "+A");
    stall.SetEnabled(false);
    EXPECT_EQ(Log(), "-A+B");
    stall.SetEnabled(true);
    // This puts B 2.5 away, beyond its reach of 2, and A 1.5 away, within it.
    visitor.sceneObject().SetPosition({-1.5f, 0, 0});
    EXPECT_EQ(Log(), "-B+A");
}

TEST_F(Market, StallsMayCloseThemselvesAndOthersWhenTheirVisitorTurnsAway) {
    Stall &a = AddStall("A", {0, 0, 0}), &near = AddStall("Near", {0, 0, 1});
    AddStall("C", {0, 0, -1.5f});
    AddVisitor({0, 0, 0});
    EXPECT_EQ(Log(), "+A");
    // Near is closer than C (1 against 1.5) but is switched off during A's farewell. The next
    // stall must therefore be chosen with that change taken into account.
    a.closesWithIt = near;
    a.SetEnabled(false);
    EXPECT_EQ(Log(), "-A+C");

    Stall& queen = AddStall("Queen", {0, 0, 0});
    queen.priority = 1;
    EXPECT_EQ(Log(), "-C+Queen");
    // The stall now switches itself off from its own end callback. Its end must still be logged
    // once, not twice.
    queen.closesWithIt = queen;
    AddStall("Empress", {0, 0, 0}).priority = 2;
    EXPECT_EQ(Log(), "-Queen+Empress");
}

TEST_F(Market, AVisitorWhoBlinksIsServedAnew) {
    AddStall("A", {0, 0, 0});
    AddStall("B", {0, 0, 1});
    SimpleInteractor& visitor = AddVisitor({0, 0, 0});
    EXPECT_EQ(Log(), "+A");
    // Both switches happen before a frame runs. The interaction must nevertheless end and begin
    // again, rather than go on as if nothing had happened.
    visitor.sceneObject().SetActive(false);
    visitor.sceneObject().SetActive(true);
    EXPECT_EQ(Log(), "-A+A");
}

TEST_F(Market, VisitorsWhoVanishInFrontOfAStallLeaveNothingBehind) {
    Stall& stall = AddStall("A", {0, 0, 0});
    SimpleInteractor& visitor = AddVisitor({0, 0, 0});
    SimpleInteractor& other = AddVisitor({0.5f, 0, 0});
    // One stall serves both visitors at the same time, hence two entries.
    EXPECT_EQ(Log(), "+A+A");

    // One is gone for good, the other is carried off asleep and wakes elsewhere.
    Destroy(visitor.sceneObject());
    other.sceneObject().SetActive(false);
    EXPECT_EQ(Log(), "-A-A");
    // Nobody is left to serve here. A leftover visitor would show up as an extra "+A" or "-A" in
    // the next Log().
    stall.Refresh();
    other.sceneObject().SetPosition({10, 0, 0});
    other.sceneObject().SetActive(true);
    AddStall("B", {10, 0, 0});
    EXPECT_EQ(Log(), "+B");
}

TEST_F(Market, AnOwnerDecidesForItsTriggerWhichMayStandElsewhere) {
    world.Write("Storage", R"({
        "at": [0, 0.5, 0],
        "DelegateInteractable": { "_trigger": "/Gate" },
        "/Gate": { "at": [4, 1.5, 6], "SphereCollider": { "isTrigger": true, "radius": 1 } }
    })");
    auto& storage = Instantiate(Content::Load<DelegateInteractable>("Storage"));
    // The place takes x and z from the gate but its height, 0.5, from the owner. The interface
    // target ignores the gate and lies one unit above the owner.
    EXPECT_EQ(storage.TriggerPosition(), Vector3(4, 0.5f, 6));
    EXPECT_EQ(storage.UITargetPosition(), Vector3(0, 1.5f, 0));

    int served = 0;
    // Only the middle callback is given; the null ones on both sides must not prevent the
    // interaction.
    storage.Set(
        nullptr, [&served](DelegateInteractable&, IInteractor&) { ++served; }, nullptr);
    // The visitor stands at the gate, about 7.2 from the storage on the flat, so only the separate
    // trigger can bring the two together.
    SimpleInteractor& visitor = AddVisitor({4, 1, 6});
    world.Frames(2);
    EXPECT_EQ(served, 1);
    EXPECT_EQ(visitor.CurrentInteractable(), Ref<IInteractable>(storage));
}
