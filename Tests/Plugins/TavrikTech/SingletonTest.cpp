/*
 * Checks how a shared instance is found, made, loaded and refused. Harbour is the plain case,
 * Weather gets its concrete kind from content, and Rules uses the loaded template itself.
 * Lighthouse asks for the harbour while it is created and changes it when it is destroyed. The
 * counters in these classes show which callbacks ran, and how early.
 */
#include "Plugins/TavrikTech/Utils/Singleton.h"

#include "Tests/TestWorld.h"

namespace {

class Harbour : public Singleton<Harbour> {
public:
    int awakenings = 0;
    int ships = 0;

    FIELDS(Singleton<Harbour>, ships)

protected:
    void OnAwake() override {
        ++awakenings;
        // Adds 1 only if Instance already gives this very object while it awakes.
        ships += int(&Instance() == this);
    }
};
COMPONENT(Harbour)

/// An abstract manager: content decides which kind it is.
class Weather : public Singleton<Weather> {
public:
    static constexpr SingletonOptionsAttribute SingletonOptions{"Weather-Station", true};
    virtual std::string Now() const = 0;
    FIELDS(Singleton<Weather>)
};
COMPONENT(Weather)
class Storm : public Weather {
public:
    std::string Now() const override { return "storm"; }
    FIELDS(Weather)
};
COMPONENT(Storm)

class Rules : public Singleton<Rules> {
public:
    static constexpr SingletonOptionsAttribute SingletonOptions{"RULES", true};
    int awakenings = 0;

    FIELDS(Singleton<Rules>)

protected:
    // Makes the loaded template serve as the instance, without a copy in the scene.
    bool DontInstantiate() const override { return true; }
    void OnAwake() override { ++awakenings; }
};
COMPONENT(Rules)

/// Asks for the harbour while the scene is being created.
class Lighthouse : public Component {
public:
    int ships = 0;

    FIELDS(Component)

protected:
    void OnCreated() override { ships = Harbour::Instance().ships; }
    void OnDestroyed() override {
        // Asking HasInstance first keeps Instance from making a new harbour during destruction.
        if (Harbour::HasInstance()) Harbour::Instance().ships = 0;
    }
};
COMPONENT(Lighthouse)

}    // namespace

TEST(Singleton, IsFoundInTheSceneEvenBeforeItsTurnToBeCreated) {
    TestWorld world;
    world.Write("Coast", R"({ "/Lighthouse": { "Lighthouse": {} }, "/Port": { "Harbour": { "ships": 3 } } })");
    const SceneObject& coast = Instantiate(Content::Load<SceneObject>("Coast"));

    // The lighthouse comes first in the content, yet it reads 3 + 1 = 4: asking for the harbour
    // woke it ahead of its turn. It is not woken again when that turn comes.
    EXPECT_EQ(coast.GetInChildren<Lighthouse>()->ships, 4);
    EXPECT_EQ(&Harbour::Instance(), coast.GetInChildren<Harbour>().Get());
    EXPECT_EQ(Harbour::Instance().awakenings, 1);
}

TEST(Singleton, IsMadeWhenFirstAskedForAndAgainAfterItsEnd) {
    TestWorld world;
    EXPECT_FALSE(Harbour::HasInstance());
    const Ref<Harbour> first = Harbour::Instance();
    EXPECT_EQ(first->sceneObject().Name(), "[HARBOUR]");

    DestroyNow(first->sceneObject());
    EXPECT_FALSE(Harbour::HasInstance());
    EXPECT_NE(Ref<Harbour>(Harbour::Instance()), first);
}

TEST(Singleton, RemovesASecondOneWithAllThatStandsBesideIt) {
    TestWorld world;
    Harbour::Instance().ships = 7;
    world.Write("Copy", R"({ "Harbour": {}, "/Lighthouse": { "Lighthouse": {} } })");
    const Ref<SceneObject> second = Instantiate(Content::Load<SceneObject>("Copy"));

    // The copy is already destroyed when Instantiate returns, so the reference is empty. Had
    // OnDestroyed run on its lighthouse, the ships would be 0 and not 7.
    EXPECT_FALSE(second);
    EXPECT_EQ(Harbour::Instance().ships, 7);
}

TEST(Singleton, ComesFromItsMould) {
    TestWorld world;
    // Weather is abstract, so without a mould there is nothing to make. The mould is looked up by
    // the name from the options, in capitals and square brackets.
    EXPECT_THROW(Weather::Instance(), std::runtime_error);
    world.Write("Moulds/[WEATHER-STATION]", R"({ "Storm": {} })");
    EXPECT_EQ(Weather::Instance().Now(), "storm");
    EXPECT_FALSE(Weather::Instance().sceneObject().IsTemplate());

    world.Write("Moulds/[RULES]", R"({ "Rules": {} })");
    EXPECT_TRUE(Rules::Instance().sceneObject().IsTemplate());
    EXPECT_EQ(Rules::Instance().awakenings, 1);
}

TEST(Singleton, IsNotMadeWhileTheGameShutsDown) {
    TestWorld world;
    world->Quit();
    EXPECT_THROW(Harbour::Instance(), NullReferenceError);
}
