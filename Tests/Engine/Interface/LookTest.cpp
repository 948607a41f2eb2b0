/*
 * Checks how the interface templates look by asking which colours are painted at a point rather
 * than comparing pictures. Tests build elements on a TestScreen, let frames pass, and call
 * ColorsAt, which walks the painted layers from back to front. Since the front colour comes last,
 * most tests look at the end of its string. Others read sizes, sinking or alpha directly from the
 * components.
 */
#include "Engine/Graphics/PaintLayers.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/Image.h"
#include "Engine/Interface/Text.h"
#include "Engine/System/Application.h"
#include "Tests/Engine/Interface/TestScreen.h"

namespace {

/// The colours painted over a place of the screen by boxes, the back one first.
std::string ColorsAt(Vector2 place) {
    std::string colors;
    for (const PaintLayer* layer : PaintLayer::Shown()) {
        const PaintList& list = *layer->list;
        for (const PaintBatch& batch : list.batches) {
            if (batch.kind != PaintKind::Box) continue;
            // A box takes six indices, so each step lands on the first corner of the next box.
            for (std::uint32_t i = batch.firstIndex; i < batch.firstIndex + batch.indexCount; i += 6) {
                const PaintVertex& corner = list.vertices[list.indices[i]];
                // A corner's uv is its offset from the middle of the box, so subtracting it gives
                // the middle whichever corner comes first.
                const Vector3 middle = corner.position - Vector3(corner.uv, 0);
                // The place is brought into the layer's own space, where shape.x and shape.y are
                // half the box's width and height. Rounded ends are not considered in this test.
                const Vector2 from =
                    glm::abs(Vector2(glm::inverse(layer->place) * Vector4(place, 0, 1)) - Vector2(middle));
                if (corner.shape.w > 0 || from.x > corner.shape.x || from.y > corner.shape.y) continue;
                const Color8 color = corner.color;
                // The first seven characters are '#' and six digits, which leaves out the alpha.
                // Each colour ends in a space, so expected endings need one too.
                colors += Color{color.r / 255.0f, color.g / 255.0f, color.b / 255.0f, 1}.ToHex().substr(0, 7) + " ";
            }
        }
    }
    return colors;
}

}    // namespace

TEST(Look, HasATemplateForEverythingThatScreensAreMadeOf) {
    for (const std::string& path : Content::FilesIn("Interface")) {
        TestScreen screen(R"("/Empty": {})");
        Application::SetDebugBuild(true);    // otherwise cheats vanish at once
        auto* element = dynamic_cast<SceneObject*>(&Content::Find(path));
        // The folder may also hold content that is no scene object and cannot be instantiated.
        if (!element) continue;
        SceneObject& shown = Instantiate(*element, screen.canvas.Get());
        screen.Frames(2);
        EXPECT_TRUE(shown.Get<Rect>()) << path;
        PaintLayer::Shown();
    }
}

TEST(Look, OfAPriceFollowsTheButtonItLiesOn) {
    TestScreen screen(R"("/Offer": {
        "is": "Interface/MainButton",
        "/Price": { "rect": ["center", 0, 0, 200, 60], "Image": { "skin": "Interface/Skins/Price", "takesTouches": false } }
    })");
    // Half the price's height of 60 plus 5 units, which is just below its lower edge where the lip
    // shows.
    const Vector2 lip = screen.Middle("Offer/Price") - Vector2(0, 30 + 5);
    screen.Frame();
    EXPECT_TRUE(ColorsAt(lip).ends_with("#D98C1B ")) << ColorsAt(lip);
    screen.Get<Button>("Offer").SetInteractable(false);
    screen.Frame();
    EXPECT_TRUE(ColorsAt(lip).ends_with("#B4BDCB ")) << ColorsAt(lip);
}

TEST(Look, OfABarThatHasJustBegunStaysInItsRoundEnd) {
    TestScreen screen(R"("/Bar": { "is": "Interface/ProgressBar", "/Fill": { "Image": { "fillAmount": 0.02 } } })");
    // Both points are near the bar's left end, the second 12 units higher. A fill of 0.02 must
    // colour them differently because it keeps to the round end; at half full both lie under the
    // same boxes.
    const Vector2 end = screen.Middle("Bar") - Vector2(240 - 4, 0), corner = end + Vector2(0, 12);
    EXPECT_NE(ColorsAt(end), ColorsAt(corner));
    screen.Get<Image>("Bar/Fill").SetFillAmount(0.5f);
    screen.Frame();
    EXPECT_EQ(ColorsAt(end), ColorsAt(corner));
}

TEST(Look, OfAScreenFitsPhonesAndTablets) {
    // The phone keeps its width of 1080 units. The tablet is fitted by height instead: 2048 pixels
    // become 1920 units, so 1536 become 1440.
    for (const auto& [pixels, units] : {std::pair(Vector2(1080, 2340), Vector2(1080, 2340)),
                                        {Vector2(1536, 2048), Vector2(1440, 1920)}}) {
        TestWorld world;
        Screen::SetSize(int(pixels.x), int(pixels.y));
        const Vector2 size = Instantiate(Content::Load<SceneObject>("Interface/Screen")).Get<Rect>()->Size();
        EXPECT_NEAR(size.x, units.x, 0.01f);
        EXPECT_NEAR(size.y, units.y, 0.01f);
    }
}

TEST(Look, OfAButtonTellsWhatItCanDo) {
    TestScreen screen(R"("/Play": { "is": "Interface/MainButton", "/Label": { "Text": { "text": "Build" } } })");
    auto& play = screen.Get<Button>("Play");
    const Vector2 lip = screen.Middle("Play") - Vector2(0, 66 + 10);
    const auto colors = [&] {
        // Time passes before the colours are read, so that a press or a dip has settled. Each call
        // therefore moves the screen on by 0.3 s.
        screen.Run(0.3);
        return ColorsAt(lip);
    };
    EXPECT_TRUE(colors().ends_with("#D98C1B ")) << "it stands on its lip";
    screen.Press(screen.Middle("Play"));
    EXPECT_FALSE(colors().ends_with("#D98C1B ")) << "and sinks onto it under a finger";
    screen.Release(screen.Middle("Play"));
    EXPECT_TRUE(colors().ends_with("#D98C1B "));
    play.Submit();
    // A single frame catches the dip under way; after the 0.3 s in colors() the button is up
    // again.
    screen.Frame();
    EXPECT_GT(play.Sink(), 3) << "it dips when it is submitted without a finger";
    EXPECT_TRUE(colors().ends_with("#D98C1B "));
    play.SetInteractable(false);
    EXPECT_TRUE(colors().ends_with("#B4BDCB ")) << ColorsAt(lip);
}

TEST(Look, FadesWithClips) {
    TestScreen screen(R"("/Empty": {})");
    screen.Write("Fading", R"({ "AnimationClip": { "length": 1, "loop": false, "joints": {
        "Group": { "alpha": [[0, 0], [1, 1]] }, "Words": { "alpha": [[0, 1], [1, 0.25]] } } } })");
    screen.Write("Controller", R"({ "AnimatorController": { "layers": { "All": { "states": { "Fade": { "clip": "Fading" } } } } } })");
    screen.Write("Popup", R"({ "rect": ["center", 0, 0, 10, 10], "Animator": { "controller": "Controller" },
        "/Group": { "CanvasGroup": {} }, "/Words": { "rect": ["center", 0, 0, 10, 10], "Text": {} } })");
    SceneObject& popup = Instantiate(Content::Load<SceneObject>("Popup"), screen.canvas.Get());
    // Just past the clip's length of 1 s. Without looping, the last keys must hold: 1 for the
    // group and 0.25 for the words, whose alpha lands in the text's colour.
    screen.Run(1.1);
    EXPECT_FLOAT_EQ(popup.Find("Group")->Get<CanvasGroup>()->Alpha(), 1);
    EXPECT_FLOAT_EQ(popup.Find("Words")->Get<Text>()->Color().a, 0.25f);
}
