/*
 * Follows scene objects through creation, activation, ticks, copying, changes of parent and
 * destruction. Witness components write the moments they live through into one shared diary, and
 * tests compare that text, so the order counts as much as the moments. Some subclasses make
 * trouble on purpose: they fail in a tick, or destroy, revive or extend their object while being
 * switched off. The diary is static and outlives a test, so SetUp empties it, as does each Take.
 */
#include "Tests/TestWorld.h"

namespace {

/// Notes every moment of its life in one common diary.
class Witness : public Component {
public:
    static inline std::string diary;
    static std::string Take() { return std::exchange(diary, ""); }

    std::string name = "a";
    Ref<Witness> friendOfMine;
    std::shared_ptr<int> notDescribed;
    bool leavesAtOnce = false, sleeps = false;

    FIELDS(Component, name, friendOfMine, leavesAtOnce, sleeps)

protected:
    void OnCreated() override {
        Note("created");
        if (leavesAtOnce) DestroyNow(&sceneObject());
        if (sleeps) SetEnabled(false);
    }
    void OnActivated() override { Note("on"); }
    void OnStarted() override { Note("started"); }
    void Tick() override { Note("tick"); }
    void OnDeactivated() override { Note("off"); }
    // "dead" would mean that the component no longer counts as alive while its last callback runs.
    void OnDestroyed() override { Note(IsAlive() ? "destroyed" : "dead"); }

private:
    void Note(const char* moment) { diary += name + " " + moment + ", "; }
};
COMPONENT(Witness)

class EarlyWitness : public Witness {
    FIELDS(Witness)
};
// The order of -10 puts it before its neighbours when they begin and tick, and after them when
// they end.
COMPONENT(EarlyWitness, {.order = -10, .needs = {}})

class ClumsyWitness : public Witness {
    FIELDS(Witness)

protected:
    // friendOfMine is empty unless something sets it, so this access throws, and the error has to
    // be caught and reported outside.
    void Tick() override { friendOfMine->name = "nobody"; }
};
COMPONENT(ClumsyWitness)

class LoyalWitness : public Witness {
    FIELDS(Witness)

protected:
    void OnDeactivated() override {
        Witness::OnDeactivated();
        DestroyNow(&sceneObject());
    }
};
COMPONENT(LoyalWitness)

/// Does something while it is being switched off.
class BusyWitness : public Witness {
public:
    std::function<void(SceneObject&)> leaving;

    FIELDS(Witness)

protected:
    void OnDeactivated() override {
        // The callback is taken out before it runs, so it runs once even if it causes another
        // switching off. The base class is not called, hence no "off" in the diary.
        if (leaving) std::exchange(leaving, nullptr)(sceneObject());
    }
};
COMPONENT(BusyWitness)

class SceneObjects : public testing::Test {
protected:
    TestWorld world;
    void SetUp() override { Witness::Take(); }

    static Witness& Add(SceneObject& object, std::string name) {
        Witness& witness = object.Add<Witness>();
        witness.name = std::move(name);
        return witness;
    }
};

TEST_F(SceneObjects, LiveThroughTheirMomentsInOrder) {
    world.Write("Family", R"({
        "Witness": { "name": "parent" },
        "/Child": { "Witness": { "name": "child" }, "EarlyWitness": { "name": "early" } }
    })");
    SceneObject& family = Instantiate(Content::Load<SceneObject>("Family"));
    EXPECT_EQ(family.Name(), "Family(Clone)");
    // Creation is finished for the whole family before the first part is switched on. Started
    // waits for the first frame and comes just once, so the later activation has none.
    EXPECT_EQ(Witness::Take(), "early created, parent created, child created, early on, parent on, child on, ");
    world.Frame();
    EXPECT_EQ(Witness::Take(), "early started, parent started, child started, early tick, parent tick, child tick, ");

    family.SetActive(false);
    world.Frame();
    EXPECT_EQ(Witness::Take(), "parent off, child off, early off, ");
    family.SetActive(true);
    world.Frame();
    EXPECT_EQ(Witness::Take(), "early on, parent on, child on, early tick, parent tick, child tick, ");

    Destroy(&family);
    // A second request must not end the object twice. Both wait for the end of the frame, which is
    // why the family still ticks once more.
    Destroy(&family);
    EXPECT_EQ(Witness::Take(), "");
    world.Frame();
    EXPECT_EQ(Witness::Take(), "early tick, parent tick, child tick, parent off, child off, early off, "
                               "parent destroyed, child destroyed, early destroyed, ");
}

TEST_F(SceneObjects, WaitForTheirFirstActivationWhenBornInactive) {
    world.Write("Sleeper", R"({ "active": false, "Witness": {} })");
    SceneObject& sleeper = Instantiate(Content::Load<SceneObject>("Sleeper"));
    world.Frame();
    EXPECT_EQ(Witness::Take(), "");
    sleeper.SetActive(true);
    EXPECT_EQ(Witness::Take(), "a created, a on, ");
}

TEST_F(SceneObjects, MayLeaveOrSleepInTheirOwnCreation) {
    world.Write("Leaver", R"({ "Witness": [{ "name": "leaver", "leavesAtOnce": true }, { "name": "late" }] })");
    // The object is already destroyed when Instantiate returns, so the result goes straight into a
    // Ref, which reads as empty. The second Witness was never created and so hears of no
    // destruction either.
    const Ref<SceneObject> leaver = &Instantiate(Content::Load<SceneObject>("Leaver"));
    EXPECT_FALSE(leaver);
    EXPECT_EQ(Witness::Take(), "leaver created, leaver destroyed, ");

    world.Write("Sleepy", R"({ "Witness": { "sleeps": true } })");
    Witness& sleepy = Instantiate(Content::Load<Witness>("Sleepy"));
    world.Frame();
    EXPECT_EQ(Witness::Take(), "a created, ");
    sleepy.SetEnabled(true);
    sleepy.SetEnabled(true);
    EXPECT_EQ(Witness::Take(), "a on, ");
}

TEST_F(SceneObjects, MayLeaveWithAPartAndEndOnce) {
    const Ref<SceneObject> object = &SceneObject::Create("Loyal");
    // Destroying the part switches it off, which destroys the object, which holds that same part.
    // Each moment must still be noted once.
    DestroyNow(&object->Add<LoyalWitness>());
    EXPECT_FALSE(object);
    EXPECT_EQ(Witness::Take(), "a created, a on, a off, a destroyed, ");
}

TEST_F(SceneObjects, MayComeBackWhileTheyAreSwitchedOff) {
    SceneObject& object = SceneObject::Create("Stubborn");
    // The object is made active again before SetActive(false) returns. Both components must end up
    // switched on and tick once a frame, whatever was noted on the way.
    object.Add<BusyWitness>().leaving = [](SceneObject& self) { self.SetActive(true); };
    Add(object, "beside");
    world.Frame();
    object.SetActive(false);
    Witness::Take();
    world.Frame();
    EXPECT_EQ(Witness::Take(), "a tick, beside tick, ");
}

TEST_F(SceneObjects, TakeNoNewChildrenIntoTheirGrave) {
    world.Write("Flower", R"({ "Witness": { "name": "flower" } })");
    SceneObject& object = SceneObject::Create("Old");
    object.Add<BusyWitness>().leaving = [](SceneObject& self) {
        Instantiate(Content::Load<SceneObject>("Flower"), &self);
    };
    DestroyNow(&object);
    // Drops the notes of the destruction itself; a flower that had slipped in would tick in the
    // frames below.
    Witness::Take();
    world.Frames(2);
    EXPECT_EQ(Witness::Take(), "");
    EXPECT_EQ(world.TakeTroubles(),
              std::vector<std::string>{"BusyWitness: OnDeactivated: Old is being destroyed and takes no children"});
}

TEST_F(SceneObjects, CopyWhatIsDescribedAndLeadToTheirOwnParts) {
    SceneObject& original = SceneObject::Create("Pair");
    SceneObject& child = SceneObject::Create("Child", &original);
    Witness& outsider = Add(SceneObject::Create("Outsider"), "outsider");
    Witness &a = Add(original, "a"), &b = Add(child, "b");
    // This friend lies inside what is copied and must be replaced by its own copy; the outsider
    // below lies outside and must stay the same object.
    a.friendOfMine = b;
    b.friendOfMine = outsider;
    a.notDescribed = std::make_shared<int>(1);
    child.SetLocalPosition({1, 2, 3});

    Witness& copy = Instantiate(a, Vector3(10, 0, 0), Math::FromEuler({0, 90, 0}));
    ASSERT_TRUE(copy.friendOfMine);
    EXPECT_NE(copy.friendOfMine, a.friendOfMine);
    EXPECT_TRUE(copy.friendOfMine->sceneObject().IsIn(copy.sceneObject()));
    EXPECT_EQ(copy.friendOfMine->friendOfMine, Ref<Witness>(outsider));
    EXPECT_FALSE(copy.notDescribed);
    const SceneObject& copiedChild = copy.friendOfMine->sceneObject();
    // The child's offset (1, 2, 3), turned by 90 degrees, is (3, 2, -1), and (10, 0, 0) is added.
    EXPECT_LT(glm::distance(copiedChild.Position(), Vector3(13, 2, -1)), 1e-5f);
    EXPECT_LT(glm::distance(Instantiate(copiedChild).Position(), copiedChild.Position()), 1e-5f) << "at its side";
}

TEST_F(SceneObjects, KeepTheirPlaceWhenTheyChangeParents) {
    SceneObject& ship = SceneObject::Create("Ship");
    ship.SetPlace({5, 0, 5}, Math::FromEuler({0, 90, 0}));
    ship.SetLocalScale(2);
    SceneObject& crate = SceneObject::Create("Crate");
    crate.SetPlace({1, 1, 1}, Math::FromEuler({0, 30, 0}));

    // World place and size are kept by default, so under a ship of scale 2 the crate's local scale
    // has to become 0.5.
    crate.SetParent(&ship);
    EXPECT_LT(glm::distance(crate.Position(), Vector3(1, 1, 1)), 1e-5f);
    EXPECT_LT(Math::Angle(crate.Rotation(), Math::FromEuler({0, 30, 0})), 0.1f);
    EXPECT_NEAR(crate.WorldScale().x, 1, 1e-5f);
    ship.SetPosition({6, 0, 5});
    EXPECT_LT(glm::distance(crate.Position(), Vector3(2, 1, 1)), 1e-5f);

    crate.SetLocalPosition({0, 1, 0});
    // With false the local values are kept instead, so (0, 1, 0) relative to the ship becomes (0,
    // 1, 0) in the world.
    crate.SetParent(nullptr, false);
    EXPECT_EQ(crate.Position(), Vector3(0, 1, 0));
    EXPECT_THROW(ship.SetParent(&ship), std::logic_error);
}

TEST_F(SceneObjects, AreFoundByTheirParts) {
    SceneObject& root = SceneObject::Create("Root");
    SceneObject& hidden = SceneObject::Create("Hidden", &root);
    SceneObject& shown = SceneObject::Create("Shown", &root);
    Add(hidden, "hidden");
    Add(shown, "shown");
    hidden.SetActive(false);
    EXPECT_EQ(root.GetInChildren<Witness>()->name, "shown");
    // Hidden was created first and so comes first, but inactive objects are passed over unless
    // true is given.
    EXPECT_EQ(root.GetInChildren<Witness>(true)->name, "hidden");
    EXPECT_EQ(root.AllInChildren<Witness>(true).size(), 2u);
    EXPECT_FALSE(root.GetInParents<Witness>());
    EXPECT_EQ(root.Find("Hidden"), Ref<SceneObject>(hidden));
    shown.SetSiblingIndex(0);
    EXPECT_EQ(root.GetInChildren<Witness>(true)->name, "shown");
}

TEST_F(SceneObjects, SurviveTheErrorsOfTheirParts) {
    SceneObject& object = SceneObject::Create("Clumsy");
    // Added before the careful one, whose tick must still come in the same frame despite the
    // error.
    object.Add<ClumsyWitness>();
    Add(object, "careful");
    world.Frame();
    EXPECT_NE(Witness::Take().find("careful tick"), std::string::npos);
    const auto troubles = world.TakeTroubles();
    ASSERT_EQ(troubles.size(), 1u);
    EXPECT_TRUE(troubles[0].starts_with("ClumsyWitness: Tick: no ")) << troubles[0];
}

}    // namespace
