/*
 * Checks who is told when colliders enter and leave a trigger. A Doorman sits on both the zone and
 * the visitor and writes notes such as "+Visitor" and "-Visitor"; the tests run frames, take the
 * notes and compare them. Nothing is noted until a frame has run, and taking the notes empties
 * them, so each comparison covers just the time since the last one.
 */
#include "Engine/Scene/Layers.h"
#include "Tests/Engine/Physics/Scenery.h"
#include "Tests/TestWorld.h"

namespace {

/// Notes who comes and goes.
class Doorman : public Component {
public:
    std::string Take() { return std::exchange(_notes, ""); }
    std::function<void(Collider&)> entering;

    FIELDS(Component)

protected:
    void OnZoneEnter(Collider& other) override {
        // The note is written before the callback runs, so it stands even if the callback destroys
        // objects.
        _notes += "+" + other.sceneObject().Name();
        if (entering) entering(other);
    }
    void OnZoneExit(Collider& other) override { _notes += "-" + other.sceneObject().Name(); }

private:
    std::string _notes;
};
COMPONENT(Doorman)

BoxCollider& PutZone(Vector3 center = Vector3(0)) {
    auto& zone = PutBox(center, Vector3(4));
    zone.sceneObject().SetName("Zone");
    zone.SetIsTrigger(true);
    zone.sceneObject().Add<Doorman>();
    return zone;
}

std::string Notes(Component& component) { return component.Get<Doorman>()->Take(); }

// Builds the visitor from words found in the text: "kinematic passing body" gives a solid sphere
// with a kinematic body that detects no collisions. A text with none of the words, such as
// "solid", leaves a solid sphere without a body. The visitor starts inside a zone at the origin,
// which reaches from -2 to 2.
SceneObject& PutVisitor(const std::string& kind) {
    SceneObject& visitor = PutObject("Visitor", {0, 1, 0});
    visitor.Add<Doorman>();
    if (kind.find("character") != kind.npos) {
        visitor.Add<CharacterController>();
    } else {
        visitor.Add<SphereCollider>().SetIsTrigger(kind.find("trigger") != kind.npos);
    }
    if (kind.find("body") != kind.npos) {
        auto& body = visitor.Add<RigidBody>();
        body.SetIsKinematic(kind.find("kinematic") != kind.npos);
        body.SetDetectCollisions(kind.find("passing") == kind.npos);
    }
    return visitor;
}

}    // namespace

TEST(Triggers, SeeWhatCanVisitThem) {
    const std::pair<const char*, bool> kinds[] = {
        {"character", true},     {"trigger", true},
        {"dynamic body", true},  {"kinematic body", true},
        {"passing body", false}, {"kinematic passing body", false},
        {"solid", false},        {"kinematic body with a trigger", true},
    };
    for (const auto& [kind, isSeen] : kinds) {
        SCOPED_TRACE(kind);
        TestWorld world;
        auto& zone = PutZone();
        zone.Get<Doorman>()->SetEnabled(false);    // disabled components hear of it, too
        SceneObject& visitor = PutVisitor(kind);
        EXPECT_EQ(Notes(zone), "");    // not before the step
        world.Frame();
        EXPECT_EQ(Notes(zone), isSeen ? "+Visitor" : "");
        EXPECT_EQ(visitor.Get<Doorman>()->Take(), isSeen ? "+Zone" : "");
        // The notes of these frames are read together with the exit below, so a second "+Visitor"
        // during the stay would show up there.
        world.Frames(3);
        visitor.SetPosition({20, 0, 0});
        world.Frame();
        EXPECT_EQ(Notes(zone), isSeen ? "-Visitor" : "");
        EXPECT_EQ(visitor.Get<Doorman>()->Take(), isSeen ? "-Zone" : "");
    }
}

TEST(Triggers, TellWhatBecomesOfAVisitorInside) {
    struct Case {
        const char* what;
        std::function<void(SceneObject& visitor, BoxCollider& zone)> act;
        // What the act must add after the first entry. The visitor's notes are null where it no
        // longer exists to be asked.
        const char *zoneNotes, *visitorNotes;
    };
    const auto collider = [](SceneObject& visitor) -> Collider& { return *visitor.Get<Collider>(); };
    // Off and on again in the same place, before the next step, counts as a new entry with no exit
    // before it. A side that was switched off hears no exit, even if it is on again elsewhere by
    // then, while the other side does hear it.
    const Case cases[] = {
        {"its object is off and on again",
         [](auto& visitor, auto&) { visitor.SetActive(false), visitor.SetActive(true); }, "+Visitor", "+Zone"},
        {"its collider is off and on again",
         [&](auto& visitor, auto&) { collider(visitor).SetEnabled(false), collider(visitor).SetEnabled(true); },
         "+Visitor", "+Zone"},
        {"the zone is off and on again", [](auto&, auto& zone) { zone.SetEnabled(false), zone.SetEnabled(true); },
         "+Visitor", "+Zone"},
        {"it stays off", [](auto& visitor, auto&) { visitor.SetActive(false); }, "-Visitor", ""},
        {"the zone stays off", [](auto&, auto& zone) { zone.SetEnabled(false); }, "", "-Zone"},
        {"both stay off", [](auto& visitor, auto& zone) { visitor.SetActive(false), zone.SetEnabled(false); }, "", ""},
        {"it is destroyed", [](auto& visitor, auto&) { DestroyNow(visitor); }, "-Visitor", nullptr},
        {"it is destroyed at the end of the frame", [](auto& visitor, auto&) { Destroy(visitor); }, "-Visitor",
         nullptr},
        {"it was off, and is destroyed then",
         [](auto& visitor, auto&) { visitor.SetActive(false), DestroyNow(visitor); }, "-Visitor", nullptr},
        {"it is off and on again elsewhere",
         [](auto& visitor, auto&) {
             visitor.SetActive(false), visitor.SetPosition({9, 0, 0}), visitor.SetActive(true);
         },
         "-Visitor", ""},
        {"it passes to a layer that goes through", [](auto& visitor, auto&) { visitor.SetLayer(1); }, "-Visitor",
         "-Zone"},
        {"the zone shrinks", [](auto&, auto& zone) { zone.SetSize(Vector3(0.1f)); }, "-Visitor", "-Zone"},
        {"nothing", [](auto&, auto&) {}, "", ""},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        TestWorld world;
        Layers::Define({"Default", "Ghost"});
        Layers::SetCollide(0, 1, false);
        auto& zone = PutZone();
        // A Ref and not a plain reference, as some acts destroy the visitor; it is then empty and
        // the last check is skipped.
        Ref<SceneObject> visitor = PutVisitor("trigger");
        world.Frame();
        Notes(zone), visitor->Get<Doorman>()->Take();
        each.act(*visitor, zone);
        world.Frames(2);
        EXPECT_EQ(Notes(zone), each.zoneNotes);
        if (visitor) {
            EXPECT_EQ(visitor->Get<Doorman>()->Take(), each.visitorNotes);
        }
    }
}

TEST(Triggers, MayChangeAnythingWhileTheyAreTold) {
    TestWorld world;
    auto& zone = PutZone();
    SceneObject& a = PutVisitor("trigger");
    a.SetName("A");
    SceneObject& b = PutVisitor("trigger");
    b.SetName("B");
    // Runs inside the first entry, while B's is still due. A's entry is followed by its exit, but
    // B's must be dropped. A second run would touch b after its destruction.
    zone.Get<Doorman>()->entering = [&](Collider&) {
        a.SetActive(false);
        DestroyNow(b);
    };
    world.Frames(3);
    EXPECT_EQ(Notes(zone), "+A-A");    // B was never told of, so it does not leave either
}

TEST(Triggers, RestWhileTheGameStandsStill) {
    TestWorld world;
    auto& zone = PutZone();
    PutVisitor("trigger");
    // The visitor already stands in the zone, yet its entry must wait through these frames and
    // come with the first one after time runs again.
    Time::SetScale(0);
    world.Frames(3);
    EXPECT_EQ(Notes(zone), "");
    Time::SetScale(1);
    world.Frame();
    EXPECT_EQ(Notes(zone), "+Visitor");
}
