/*
 * Writes small JSON files into a TestWorld, loads them through Content and checks the objects,
 * references and error texts that come out. Fruit is an asset and Booth a component; the files use
 * their fields and operations by name. A path such as "/Door/Handle" leads to an object within the
 * file, a bare name such as "Pear" to another file. Loaded content can be used directly or serve
 * as a template for Instantiate.
 */
#include "Engine/Scene/Content.h"

#include "Engine/Core/WiredEvent.h"
#include "Engine/Scene/Asset.h"
#include "Tests/TestWorld.h"

namespace {

class Fruit : public Asset {
public:
    int worth = 0;
    std::string color = "red";
    Ref<Fruit> neighbour;
    Ref<SceneObject> tree;
    // Left out of the fields, so it does not come from a file; it tells whether OnLoaded has run.
    bool isRipe = false;
    FIELDS(Asset, worth, color, neighbour, tree)

protected:
    void OnLoaded() override { isRipe = true; }
};
ASSET(Fruit)

class Booth : public Component {
public:
    std::vector<Ref<Fruit>> goods;
    Ref<Booth> rival;
    Ref<SceneObject> door;
    WiredEvent<> opened;
    std::string sign;

    void SetSign(std::string text) { sign = text; }
    void Copy(Booth* other, float times) { sign = other->sign + "*" + Numbers::ToText(times); }

    // The error text for file B below repeats these names in this order, so a new field needs a
    // change there as well.
    FIELDS(Component, goods, rival, door, opened, sign)
    OPERATIONS(SetSign, Copy)
};
COMPONENT(Booth)

class Contents : public testing::Test {
protected:
    TestWorld world;

    std::string ErrorOf(const std::string& path) {
        try {
            Content::Find(path);
        } catch (const ContentError& error) {
            return error.what();
        }
        return "no error";
    }
};

TEST_F(Contents, NestAndChangeTemplates) {
    world.Write("Door", R"({ "at": [0, 0, 1], "/Handle": { "at": 0.5 }, "/Bell": {} })");
    world.Write("Booth", R"({
        // Comments are welcome.
        "Booth": { "door": "/Door/Handle", "sign": "open" },
        "/Door": { "is": "Door", "/Handle": { "scale": 2 } }
    })");
    // Numbers after a colon count from 1 among siblings of one name, so "/Booth:2" is the closed
    // booth. A path with "/" begins at the root of the file it is written in, which keeps
    // "/Door/Handle" inside the nested booth; "./" begins at the object itself.
    world.Write("Street", R"({
        "/Booth": [
            { "is": "Booth", "at": [1, 0, 0], "Booth": { "rival": "/Other" } },
            { "is": "Booth", "Booth": { "sign": "closed", "door": "./Door" } }
        ],
        "/Other": { "is": "Booth", "Booth": { "rival": "/Booth:2" } }
    })");
    SceneObject& street = Instantiate(Content::Load<SceneObject>("Street"));
    const auto shops = street.AllInChildren<Booth>();
    ASSERT_EQ(shops.size(), 3u);
    EXPECT_EQ(shops[0]->sign, "open");
    EXPECT_EQ(shops[0]->rival, Ref<Booth>(shops[2]));
    EXPECT_EQ(shops[0]->door->Name(), "Handle");
    EXPECT_EQ(shops[0]->door->LocalScale(), Vector3(2));
    // The places add up: (1, 0, 0) of the booth, (0, 0, 1) of the door and 0.5 on each axis for
    // the handle. The handle's own scale of 2 does not move it.
    EXPECT_EQ(shops[0]->door->Position(), Vector3(1.5f, 0.5f, 1.5f)) << "one number stands for all three";
    EXPECT_TRUE(shops[0]->door->IsIn(shops[0]->sceneObject()));
    EXPECT_EQ(shops[1]->sign, "closed");
    EXPECT_EQ(shops[2]->rival, Ref<Booth>(shops[1]));
    EXPECT_EQ(shops[1]->door->Name(), "Door");
}

TEST_F(Contents, MayReferInACircle) {
    world.Write("Apple", R"({ "Fruit": { "worth": 5, "neighbour": "Pear", "tree": "Tree" } })");
    // Apple refers to Pear and Pear begins as Apple, so each is needed while the other is being
    // loaded. Pear must still receive the worth of 5 beneath its own color and neighbour.
    world.Write("Pear", R"({ "is": "Apple", "Fruit": { "color": "green", "neighbour": "Apple" } })");
    world.Write("Tree", R"({ "Booth": { "goods": ["Apple", "Pear"] } })");
    Fruit& apple = Content::Load<Fruit>("Apple");
    EXPECT_EQ(apple.neighbour->neighbour, Ref<Fruit>(apple));
    EXPECT_EQ(apple.neighbour->worth, 5);
    EXPECT_EQ(apple.neighbour->color, "green");
    EXPECT_EQ(apple.tree->Get<Booth>()->goods[0], Ref<Fruit>(apple));
    EXPECT_EQ(&Content::Load<Fruit>("Apple"), &apple);
}

TEST_F(Contents, AreWholeEvenIfSomethingBrokenReferredToThemFirst) {
    // Pear and Tree are first named by a file that cannot be loaded. Its failure must not leave
    // them half read: Pear has to be ripe, and Tree's goods must hold that same Pear.
    world.Write("Apple", R"({ "Fruit": { "neighbour": "Pear", "tree": "Tree", "worth": "much" } })");
    world.Write("Pear", R"({ "Fruit": {} })");
    world.Write("Tree", R"({ "Booth": { "goods": ["Pear"] } })");
    EXPECT_EQ(ErrorOf("Apple"), "Apple: Fruit.worth: expected a whole number, found the text \"much\"");
    Fruit& pear = Content::Load<Fruit>("Pear");
    EXPECT_TRUE(pear.isRipe);
    EXPECT_EQ(Content::Load<Booth>("Tree").goods[0], Ref<Fruit>(pear));
}

TEST_F(Contents, WireEventsThatFollowTheirCopies) {
    // The calls run in the order listed, and the second depends on it: Copy reads the sign that
    // SetSign has just set and makes "welcome*2". Targets and arguments have to lead into the
    // copy, not back to the template.
    world.Write("Booth", R"({
        "Booth": { "opened": [["/", "Booth.SetSign", "welcome"], ["/Side", "Booth.Copy", "/", 2], ["/Side", "SetActive", false]] },
        "/Side": { "Booth": {} }
    })");
    Booth& shop = Instantiate(Content::Load<Booth>("Booth"));
    shop.opened.Raise();
    EXPECT_EQ(shop.sign, "welcome");
    EXPECT_EQ(shop.GetInChildren<Booth>()->sign, "welcome");
    const Ref<SceneObject> side = shop.sceneObject().Find("Side");
    EXPECT_EQ(side->Get<Booth>()->sign, "welcome*2");
    EXPECT_FALSE(side->IsActive());
    EXPECT_EQ(Content::Load<Booth>("Booth").sign, "") << "the template heard nothing";
}

TEST_F(Contents, SayWhatIsWrongAndWhere) {
    world.Write("Apple", R"({ "Fruit": {} })");
    world.Write("Twins", R"({ "/A": [{}, {}] })");
    // Apart from J, the messages start with a file, and with the object in it if that is not the
    // root. In E, goods[1] counts from 0, unlike "/A:3", and the text names the unnamed namespace,
    // so moving Fruit out of it changes the message.
    const struct {
        const char *file, *text, *error;
    } cases[] = {
        {"A", R"({ "Shp": {} })", "A: there is no component \"Shp\""},
        {"B", R"({ "/Side": { "Booth": { "sgn": "x" } } })",
         "B /Side: Booth: there is no field \"sgn\"; there are: enabled, goods, rival, door, opened, sign"},
        {"C", R"({ "Booth": { "sign": 3 } })", "C: Booth.sign: expected a text, found 3"},
        {"D", R"({ "Booth": { "door": "/Dor" } })", "D: Booth.door: there is no object \"/Dor\""},
        {"E", R"({ "Booth": { "goods": ["Apple", "/"] } })", "E: Booth.goods[1]: expected (anonymous namespace)::Fruit at \"/\", found Booth"},
        {"F", R"({ "Booth": { "opened": [["/", "Booth.Close"]] } })", "F: Booth.opened: Booth has no operation \"Close\""},
        {"G", R"({ "is": "G" })", "G: begins as itself: G > G"},
        {"H", R"({ "/Inner": { "is": "I" } })", "I /Deep: begins as itself: H > I > H"},
        {"J", R"({ "Booth": { "door": "Nowhere" } })", "There is no content file \"Nowhere\""},
        {"K", R"({ "ATTENTION": 1, "at": "here" })", "K: there is no component \"ATTENTION\""},
        {"L", R"({ "at": "here" })", "L: at: expected a number, found the text \"here\""},
        {"M", R"({ "is": "Twins", "Booth": { "door": "/A" } })", "M: Booth.door: several objects are called \"A\""},
        {"P", R"({ "is": "Twins", "Booth": { "door": "/A:3" } })", "P: Booth.door: there is no object \"/A:3\""},
        {"N", R"({ "Booth": {}, "Booth": {} })", "N: \"Booth\" stands twice in the same place"},
        {"O", R"({ "Fruit": { "worth": 3000000000 } })", "O: Fruit.worth: expected a whole number from -2147483648 to 2147483647, found 3000000000"},
    };
    world.Write("I", R"({ "/Deep": { "is": "H" } })");
    for (const auto& [file, text, error] : cases) world.Write(file, text);
    for (const auto& [file, text, error] : cases) {
        EXPECT_EQ(ErrorOf(file), error);
        // A failed load must leave nothing behind that would let the second attempt succeed or
        // fail in another way.
        EXPECT_EQ(ErrorOf(file), error) << "and again at the next attempt";
    }
}

}    // namespace
