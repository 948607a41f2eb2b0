/*
 * Builds small object trees and checks the helpers that describe, search, copy and fit them, and
 * then the builder for tagged text. The tree tests depend on the difference between an object that
 * is active and one that is not, since searches skip the inactive and events fire on activation.
 * The text tests compare whole strings, so each tag, separator and digit counts.
 */
#include "Plugins/TavrikTech/Extenders/ComponentExtender.h"
#include "Plugins/TavrikTech/Extenders/ObjectExtender.h"
#include "Plugins/TavrikTech/Extenders/RectTransformExtender.h"
#include "Plugins/TavrikTech/Extenders/TransformExtender.h"
#include "Plugins/TavrikTech/Utils/RichTextBuilder.h"
#include "Plugins/TavrikTech/Utils/Switches.h"
#include "Tests/TestWorld.h"

TEST(SceneExtenders, TellWhereAThingStands) {
    TestWorld world;
    SceneObject& island = SceneObject::Create("Island");
    SceneObject::Create("Rock", &island);
    SceneObject& grove = SceneObject::Create("Grove", &island);
    SceneObject& tree = SceneObject::Create("Tree", &grove);
    SceneObject& ship = SceneObject::Create("Ship");

    EXPECT_EQ(TransformExtender::GetFullPath(tree), "Island/Grove/Tree");
    // Each number is a place among siblings: Island is the first root, Grove its second child
    // after Rock, and Tree the first child of Grove.
    EXPECT_EQ(TransformExtender::GetFullPathIndexes(tree), "0/1/0");
    EXPECT_EQ(TransformExtender::GetRelativePath(tree, island), "Grove/Tree");
    // An object seen from itself has an empty path, while one that is not below the given ancestor
    // has none at all. Without an ancestor the path starts at the root.
    EXPECT_EQ(TransformExtender::GetRelativePath(tree, tree), "");
    EXPECT_EQ(TransformExtender::GetRelativePath(tree, ship), std::nullopt);
    EXPECT_EQ(TransformExtender::GetRelativePath(tree, {}), "Island/Grove/Tree");

    const auto& bird = tree.Add<EnableListener>();
    const auto& sheep = island.Add<DeactivateObject>();
    EXPECT_EQ(ComponentExtender::GetFullPath(bird), "Island/Grove/Tree");
    EXPECT_EQ(ComponentExtender::GetFullPathIndexes(bird), "0/1/0");
    // The search climbs from Tree past Grove, which has no such component, to Island.
    EXPECT_EQ(ComponentExtender::GetComponentInParent<DeactivateObject>(bird).Get(), &sheep);
}

TEST(SceneExtenders, CopyAndFindLamps) {
    TestWorld world;
    world.Write("House", R"({ "EnableListener": { "OnActivatedEvent": [["/Lamp 1", "SetActive", false]] },
                              "/Lamp 1": { "EnableListener": {} }, "/Lamp 2": { "EnableListener": {} } })");
    // The copy stays inactive, so its activation event has not fired yet and a listener could
    // still be added.
    auto& house = ComponentExtender::InstantiateInactive(Content::Load<EnableListener>("House"));
    const auto lamps = [&] {
        return ComponentExtender::GetComponentsInChildrenByNameStartsWith<EnableListener>(house, "Lamp").size();
    };
    EXPECT_EQ(lamps(), 0u) << "all is dark before it is switched on";
    house.sceneObject().SetActive(true);
    // Switching the house on fires OnActivatedEvent, which switches Lamp 1 off and leaves Lamp 2.
    EXPECT_EQ(lamps(), 1u);
    EXPECT_FALSE(ComponentExtender::GetComponentInChildrenByName<EnableListener>(house, "Lamp 1"));
    // The last argument lets the search include inactive objects.
    EXPECT_TRUE(ComponentExtender::GetComponentInChildrenByName<EnableListener>(house, "Lamp 1", true));
}

TEST(SceneExtenders, SetACopyUpBeforeItLives) {
    TestWorld world;
    SceneObject& hill = SceneObject::Create("Hill");
    hill.SetPosition({0, 5, 0});
    SceneObject& lamp = SceneObject::Create("Lamp");
    lamp.SetPosition({1, 0, 0});
    auto& listener = lamp.Add<EnableListener>();
    struct {
        bool isLit, keepsPlace;
        float height;
    } rows[] = {{true, true, 0}, {true, false, 5}, {false, false, 5}};
    // The lamp stands at height 0 and the hill at 5. A copy that keeps its place in the world
    // stays at 0, while one that keeps its local position ends up at 0 + 5.
    for (const auto& row : rows) {
        lamp.SetActive(row.isLit);
        int timesLit = 0;
        // The handler is added from inside the setup callback. It can hear the first activation
        // only if the callback runs before the copy becomes active.
        const std::function<void(EnableListener&)> hearIt = [&](EnableListener& copy) {
            copy.OnActivatedEvent.Add(&hill, [&] { ++timesLit; });
        };
        const auto& copy = ObjectExtender::Instantiate(listener, &hill, row.keepsPlace, hearIt);
        EXPECT_EQ(timesLit, row.isLit);
        EXPECT_EQ(copy.sceneObject().IsActive(), row.isLit);
        // The original must come out as it went in, even if it was switched off for a while to
        // make the copy.
        EXPECT_EQ(lamp.IsActive(), row.isLit);
        EXPECT_EQ(copy.sceneObject().Position(), Vector3(1, row.height, 0));
    }
}

TEST(SceneExtenders, FitARectangleToItsParent) {
    TestWorld world;
    SceneObject& window = SceneObject::Create("Window");
    window.Add<Rect>().SetSize({300, 200});
    Rect& curtain = SceneObject::Create("Curtain", &window).Add<Rect>();
    curtain.SetAnchoredPosition({40, 4});
    RectTransformExtender::FitToParent(curtain);
    EXPECT_EQ(curtain.Size(), Vector2(300, 200));
    // Equal corners also prove that the offset of {40, 4} is gone, which the size alone would not
    // show.
    EXPECT_EQ(curtain.WorldCorners(), window.Get<Rect>()->WorldCorners());
}

TEST(RichTextBuilder, WritesTags) {
    using enum RichTextBuilder::Unit;
    RichTextBuilder text;
    text.Append("Wood ").Color(3, {1, 0.5f, 0, 1}).BeginSize(150, Percentage).Bold("!").EndSize();
    // Colour parts are cut off, not rounded: 0.5 * 255 = 127.5 becomes 127, which is 7F.
    EXPECT_EQ(text.ToString(), "Wood <#FF7F00FF>3</color><size=150%><b>!</b></size>");
    EXPECT_EQ(RichTextBuilder().MonoSpace("x", 1.5f, FontUnit).Sprite("Gold").ToString(),
              "<mspace=1.5em>x</mspace><sprite name=\"Gold\">");
    const auto shared = std::make_shared<std::string>("Kit: ");
    RichTextBuilder kit(shared);
    // The builder writes into the shared string itself, so text added from outside stands between
    // its own parts.
    shared->append("Ahoy");
    kit.Append("!");
    EXPECT_EQ(*shared, "Kit: Ahoy!");
    EXPECT_EQ(RichTextBuilder().Align("x", RichTextBuilder::Alignment::Center).ToString(),
              "<align=\"center\">x</align>");
}

TEST(RichTextBuilder, FillsInTexts) {
    // The arguments are "Kit", 12 and 1234.5. X4 writes 12 as four hexadecimal digits, 000C; a
    // width of 5 pads on the left and -5 on the right; doubled braces stand for one. A number
    // format is ignored for text, so {0:N2} gives Kit.
    struct {
        const char *format, *text;
    } rows[] = {
        {"{0} has {1} of {2}", "Kit has 12 of 1234.5"},
        {"{1:N0}|{2:N2}|{2:0.00k}|{1:X4}", "12|1,234.50|1234.50k|000C"},
        {"[{0,5}][{0,-5}]", "[  Kit][Kit  ]"},
        {"{{{0}}}", "{Kit}"},
        {"{0:N2}", "Kit"},
        {"", ""},
    };
    for (const auto& row : rows) {
        EXPECT_EQ(RichTextBuilder().AppendFormat(row.format, {"Kit", 12, 1234.5}).ToString(), row.text);
    }
    // Three arguments allow the indexes 0 to 2, so {3} is as wrong as a brace left open or an
    // unknown format letter.
    for (const char* wrong : {"{3}", "{", "}", "{x}", "{-1}", "{1:Q}", "{}"}) {
        EXPECT_THROW(RichTextBuilder().AppendFormat(wrong, {"Kit", 12, 1234.5}), std::invalid_argument) << wrong;
    }
}
