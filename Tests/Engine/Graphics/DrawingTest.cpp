/*
 * Draws small scenes into a window of 90 by 160 pixels and judges them by single pixels, by
 * comparing whole pictures, or by the count of draws. The fixture sets up a world, a window, a
 * Drawing and a main camera on black; a test adds boards, canvases or land, and Draw steps the
 * world, draws it and fetches the picture. Calling drawing.Frame alone draws the same moment
 * again, which the comparisons of whole pictures rely on. PaintLayers are never handed over:
 * making one is enough for it to be drawn.
 */
#include "Engine/Graphics/Draw/Drawing.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

#include <glm/gtc/matrix_transform.hpp>
#include <gtest/gtest.h>

#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/Environment.h"
#include "Engine/Graphics/Land/Land.h"
#include "Engine/Graphics/MeshRenderer.h"
#include "Engine/Graphics/PaintLayers.h"
#include "Engine/Graphics/ScreenEffect.h"
#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/System/Screen.h"
#include "Engine/System/Window.h"
#include "Tests/TestWorld.h"

namespace {

constexpr int Width = 90, Height = 160;

// Two triangles make a square of 2 by 2 units. The normal points along -z, towards a camera that
// looks along +z, and the bounds have to be grown by hand with the corners.
std::shared_ptr<const Mesh> Board(Color8 color) {
    auto mesh = std::make_shared<Mesh>();
    for (const Vector2 corner : {Vector2(-1, 1), Vector2(1, 1), Vector2(1, -1), Vector2(-1, -1)}) {
        mesh->vertices.push_back({Vector3(corner, 0), Vector3(0, 0, -1), color, 0, 0, 0, 0});
        mesh->bounds.Include(Vector3(corner, 0));
    }
    mesh->indices = {0, 1, 2, 0, 2, 3};
    return mesh;
}

/// Covers the whole screen.
std::shared_ptr<PaintList> Sheet(Color8 color, std::shared_ptr<const Texture> texture = nullptr) {
    // Vertices are in pixels and run from 0 to 90 and 0 to 160; the corner itself doubles as the
    // texture coordinate. Without a texture the plain colour is painted.
    auto list = std::make_shared<PaintList>();
    for (const Vector2 corner : {Vector2(0, 0), Vector2(0, 1), Vector2(1, 1), Vector2(1, 0)}) {
        list->vertices.push_back({Vector3(corner * Vector2(Width, Height), 0), corner, color, {}});
    }
    list->indices = {0, 1, 2, 0, 2, 3};
    list->batches.push_back({.texture = std::move(texture), .indexCount = 6});
    return list;
}

/// Repaints the whole picture in green.
class Greenness : public ScreenEffect {
public:
    const Material* Prepare() override { return &Content::Load<Material>("Green"); }

    FIELDS(ScreenEffect)
};
COMPONENT(Greenness)

}    // namespace

/// A camera at the origin looks at what stands 10 units in front of it, on black.
class Drawings : public testing::Test {
protected:
    Drawings() {
        world.Write("Eye", R"({ "Camera": { "isMain": true, "clear": "Color", "background": "#000000FF" } })");
        Instantiate(Content::Load<SceneObject>("Eye"));
    }
    MeshRenderer& AddBoard(Color8 color) {
        SceneObject& object = SceneObject::Create("Board");
        object.SetPosition({0, 0, 10});
        auto& board = object.Add<MeshRenderer>();
        board.SetMesh(Board(color));
        return board;
    }
    Texture Draw() {
        world.Frame();
        drawing.Frame();
        return drawing.Picture();
    }
    /// In bytes.
    static Color At(const Texture& picture, int x = Width / 2, int y = Height / 2) {
        // Rows of four bytes a pixel: the middle, (45, 80), begins at (80 * 90 + 45) * 4 = 28980.
        // The alpha byte is left out.
        const std::uint8_t* pixel = &picture.pixels[std::size_t(y * picture.width + x) * 4];
        return {float(pixel[0]), float(pixel[1]), float(pixel[2])};
    }
    void ExpectOneTroubleWith(const char* name) {
        const auto troubles = world.TakeTroubles();
        ASSERT_EQ(troubles.size(), 1u);
        EXPECT_NE(troubles[0].find(name), std::string::npos) << troubles[0];
    }

    // Members are made in this order and destroyed in reverse: the drawing goes before its window,
    // and the window before the world.
    TestWorld world;
    Window window{{Width, Height, false}};
    Drawing drawing;
};

TEST_F(Drawings, AreTheSameForTheSameFrame) {
    AddBoard({200, 80, 40, 255});
    const Texture first = Draw();
    drawing.Frame();
    EXPECT_EQ(drawing.Picture().pixels, first.pixels);
    EXPECT_GT(At(first).r, At(first).b + 50);
    EXPECT_EQ(At(first, 2, 2), Color(0, 0, 0));
}

TEST_F(Drawings, HaveShadowsUnlessMadeMorePlainly) {
    AddBoard({200, 80, 40, 255});
    const Color sunlit = At(Draw());
    MeshRenderer& cloud = AddBoard({255, 255, 255, 255});
    cloud.sceneObject().SetPosition(Vector3(0, 0, 10) + Environment::Now().sunDirection * 2.5f);
    EXPECT_LT(At(Draw()).r, sunlit.r - 40) << "it stands between the board and the sun";

    // The third value, the shadow size, is 0, so no shadows are drawn and the board is as bright
    // as before, though the cloud is still there.
    Screen::SetPictureDetail({Width / 2, Height / 2, 0});
    const Texture plain = Draw();
    EXPECT_EQ(drawing.LastStats().shadowDraws, 0);
    EXPECT_NEAR(At(plain).r, sunlit.r, 6);
}

TEST_F(Drawings, KeepWordsSharpOnACoarserWorld) {
    Screen::SetPictureDetail({Width / 3, Height / 3, 0});
    PaintLayer stripe;
    auto list = Sheet({255, 255, 255, 255});
    // The clip is one pixel wide, from x 45 to 46. The world is drawn at a third of the size,
    // where a pixel covers three of the window's, so a stripe drawn there would not stay this
    // narrow.
    list->batches[0].clip = {{Width / 2, -1, -1}, {Width / 2 + 1, Height, 1}};
    stripe.list = list;
    const Texture picture = Draw();
    EXPECT_EQ(At(picture, Width / 2), Color(255, 255, 255));
    EXPECT_EQ(At(picture, Width / 2 - 1), Color(0, 0, 0));
    EXPECT_EQ(At(picture, Width / 2 + 1), Color(0, 0, 0));
}

TEST_F(Drawings, FadeOneThingAndNotItsLikes) {
    MeshRenderer& board = AddBoard({255, 255, 255, 255});
    board.SetSharedMaterials({Content::Load<Material>("Materials/Toon")});
    const float whole = At(Draw()).g;
    // Materials gives this board a material of its own; the last line checks that the shared one
    // has kept its alpha.
    Material& own = *board.Materials()[0];
    own.SetShader(Content::Load<Shader>("Shaders/ToonAlpha"));
    own.SetFloat(ShaderProperty::Alpha, 0.5f);
    EXPECT_NEAR(At(Draw()).g, whole / 2, 6);
    own.SetFloat(ShaderProperty::Alpha, 0);
    EXPECT_EQ(At(Draw()).g, 0);
    EXPECT_EQ(Content::Load<Material>("Materials/Toon").GetFloat(ShaderProperty::Alpha, 1), 1);
}

TEST_F(Drawings, ShowWhoIsHiddenFromAfar) {
    SceneObject& wall = AddBoard({20, 60, 20, 255}).sceneObject();
    wall.SetPosition({0, 0, 26});
    wall.SetLocalScale(3);
    MeshRenderer& hero = AddBoard({200, 80, 40, 255});
    const auto drawnAt = [&](float distance) {
        hero.sceneObject().SetPosition({0, 0, distance});
        return At(Draw());
    };
    const Color hidden = drawnAt(28), before = drawnAt(25.5f);
    hero.SetShinesThrough(true);
    EXPECT_GT(drawnAt(28).r, hidden.r + 40);
    EXPECT_EQ(drawnAt(25.5f), before) << "nothing hides it";
    MeshRenderer& back = AddBoard({40, 80, 200, 255});
    back.SetShinesThrough(true);
    back.sceneObject().SetPosition({0, 0, 28});
    EXPECT_EQ(drawnAt(25.5f), before) << "it hides its own back";
    // At its plain size the wall still covers the hero, which is as large but farther off, yet now
    // nothing may shine through.
    wall.SetLocalScale(1);
    EXPECT_EQ(drawnAt(28), hidden) << "one would see it over a fence";
}

TEST_F(Drawings, ShowPinkForADamagedShader) {
    world.Write("Broken", R"({ "Shader": { "program": "Nonsense" } })");
    // An ofstream does not create folders, so without this the shader file would not be written.
    std::filesystem::create_directories(world.DataFolder() + "/content/Shaders");
    std::ofstream(world.DataFolder() + "/content/Shaders/Nonsense.glsl") << "void main() { nonsense }";
    AddBoard({0, 0, 0, 255}).Materials()[0]->SetShader(Content::Load<Shader>("Broken"));
    const Color color = At(Draw());
    EXPECT_GT(color.r, 200);
    EXPECT_LT(color.g, 100);
    ExpectOneTroubleWith("Shaders/Nonsense.glsl");
}

TEST_F(Drawings, ShowCheckersForAMissingImage) {
    world.Write("Lost", R"({ "Sprite": { "image": "Lost.png", "pixelsPerUnit": 2 } })");
    SceneObject& object = SceneObject::Create("Picture");
    object.SetPosition({0, 0, 10});
    object.Add<SpriteRenderer>().SetSprite(Content::Load<Sprite>("Lost"));
    const Texture picture = Draw();
    // Either point may fall on a dark square, so the brighter of the two decides.
    EXPECT_GT(std::max(At(picture, 15, 50).r, At(picture, 75, 50).r), 200);
    ExpectOneTroubleWith("Lost.png");
}

TEST_F(Drawings, LayCanvasesOverTheWorldInTheirOrder) {
    AddBoard({255, 255, 255, 255});
    PaintLayer front, back;
    front.order = 1;
    auto blue = Sheet({0, 0, 255, 255}), red = Sheet({255, 0, 0, 255});
    blue->batches[0].clip.max.x = Width / 2;
    red->batches[0].clip.max.x = Width / 2;
    front.list = blue;
    back.list = red;
    const Texture picture = Draw();
    EXPECT_EQ(At(picture, Width / 4), Color(0, 0, 255));
    // x = 48 lies just beyond the clip at 45. Neither sheet has any green, so it can only come
    // from the white board.
    EXPECT_GT(At(picture, Width / 2 + 3).g, 50) << "a canvas covers nothing outside its clip";
}

TEST_F(Drawings, PaintCanvasesInTheWorldTogetherUnlessTheyOverlap) {
    const auto picture = std::make_shared<Texture>(Texture{.width = 1, .height = 1, .pixels = {0, 0, 255, 255}});
    PaintLayer layers[6];
    const auto place = [&](float apart) {
        for (int i = 0; i < 6; ++i) {    // boards with a picture on each
            layers[i].isOnScreen = false;
            layers[i].order = i / 2;
            layers[i].list = i % 2 ? Sheet({255, 255, 255, 255}, picture) : Sheet({255, 0, 0, 255});
            // A sheet of 90 by 160 pixels at scale 0.01 is 0.9 by 1.6 units. With centres 1.2
            // apart the three boards leave gaps; at 0.3 they overlap.
            const Vector3 corner(apart * float(i / 2 - 1) - 0.45f, -0.8f, 10);
            layers[i].place = glm::scale(glm::translate(Matrix4(1), corner), Vector3(0.01f));
        }
    };
    place(1.2f);
    EXPECT_EQ(At(Draw()), Color(0, 0, 255));
    const int together = drawing.LastStats().draws;
    place(0.3f);
    EXPECT_EQ(At(Draw()), Color(0, 0, 255));
    // Apart, the red sheets can share one draw and the pictures another; overlapping, the six
    // sheets need a draw each to keep their order. That is 6 - 2 = 4 more.
    EXPECT_EQ(drawing.LastStats().draws, together + 4);
}

TEST_F(Drawings, OfOneCameraShowOnACanvas) {
    world.Write("Mirror", R"({ "Camera": { "texture": [32, 32], "clear": "Color", "background": "#00FF00FF" } })");
    const Camera& mirror = Instantiate(Content::Load<Camera>("Mirror"));
    PaintLayer layer;
    layer.list = Sheet({}, mirror.Target());
    EXPECT_EQ(At(Draw()), Color(0, 255, 0));
}

TEST_F(Drawings, KeepAnEffectBehindWhatTheNextCameraShows) {
    world.Write("Green", R"({ "Material": { "shader": "Shaders/Grading", "values": { "_Brightness": 1, "_Color": "#00FF00" } } })");
    world.Write("Front", R"({ "Camera": { "order": 1, "clear": "Depth" } })");
    Camera::Main()->sceneObject().Add<Greenness>();
    // The second camera clears depth but not colour, so it draws the board over the green that the
    // effect left. If the effect came after both cameras, the board would have no red.
    Instantiate(Content::Load<SceneObject>("Front"));
    AddBoard({255, 255, 255, 255});
    const Texture picture = Draw();
    EXPECT_EQ(At(picture, 2, 2), Color(0, 255, 0));
    EXPECT_GT(At(picture).r, 100) << "the board stands in front of it";
}

TEST_F(Drawings, OfAnIsletNeedNoModelInView) {
    Screen::SetPictureDetail({Width, Height, 0});
    world.Write("Rows", R"({ "LandMap": { "legend": "Lands/Legend", "rows": ["~~~~~", "~...~", "~.@.~", "~...~", "~~~~~"], "top": 2 } })");
    world.Write("Islet", R"({ "Land": { "map": "Rows" } })");
    Instantiate(Content::Load<SceneObject>("Islet"));
    Camera::Main()->sceneObject().SetPosition({0, 20, -20});
    Camera::Main()->sceneObject().SetLocalEuler({45, 0, 0});
    const Texture bare = Draw();
    AddBoard({255, 255, 255, 255}).sceneObject().SetPosition({0, -6, 0});
    drawing.Frame();
    EXPECT_EQ(drawing.Picture().pixels, bare.pixels) << "what lies under the ground changes nothing";

    const int withGrass = drawing.LastStats().draws;
    // The camera is some 28 units from the origin, far beyond the grass distance of 5, so the
    // grass drops out of the count.
    Screen::SetPictureDetail({.width = Width, .height = Height, .shadowSize = 0, .grassDistance = 5});
    drawing.Frame();
    EXPECT_LT(drawing.LastStats().draws, withGrass) << "all of it is farther away";
}

TEST_F(Drawings, ShowThingsAtSeaUpsideDownOnTheWater) {
    Screen::SetPictureDetail({Width, Height, 0});
    world.Write("Rows", R"({ "LandMap": { "legend": "Lands/Legend", "rows": ["@", ","] } })");
    world.Write("Islet", R"({ "Land": { "map": "Rows" } })");
    const Land& islet = Instantiate(Content::Load<Land>("Islet"));
    Camera::Main()->sceneObject().SetLocalEuler({45, 0, 0});
    SceneObject& sail = AddBoard({255, 60, 20, 255}).sceneObject();
    sail.SetLocalScale(Vector3(3));
    Time::SetScale(0);    // the sea stands still
    const auto redder = [&](Vector3 place) {
        // At 45 degrees from a height of 20, the middle of the picture meets height 0 at 20 units
        // ahead, which is 1.2 short of the place.
        Camera::Main()->sceneObject().SetPosition({0, 20, place.z - 21.2f});
        sail.SetActive(false);
        // The same view without the sail is the measure: a pixel counts when the sail makes it
        // redder by more than 20.
        const Texture sea = Draw();
        sail.SetActive(true);
        sail.SetPosition(place);
        const Texture picture = Draw();
        int count = 0;    // below the water line
        for (int y = Height / 2 + 8; y < Height; ++y) {
            for (int x = 0; x < Width; ++x) count += At(picture, x, y).r > At(sea, x, y).r + 20;
        }
        return count;
    };
    EXPECT_GT(redder({0, -0.5f, -28.8f}), 30);
    EXPECT_EQ(redder({0, 12, -28.8f}), 0) << "it flies";
    // Walks from the middle towards -z in steps of 0.1 until the ground is 0.5 or more below zero,
    // and leaves the place on that ground.
    Vector3 beach(0);
    for (; beach.y > -0.5f; beach.y = islet.HeightAt(beach)) beach.z -= 0.1f;
    EXPECT_EQ(redder(beach), 0) << "it is ashore";
}

TEST_F(Drawings, ShowNothingOfTheLastOneThroughClearWater) {
    Screen::SetPictureDetail({Width, Height, 0});
    world.Write("Rows", R"({ "LandMap": { "legend": "Lands/Legend", "rows": ["@"] } })");
    world.Write("Islet", R"({ "Land": { "map": "Rows" } })");
    world.Write("Sky", R"({ "at": [0, 50, 0], "turn": [90, 0, 0], "Camera": {} })");
    Instantiate(Content::Load<SceneObject>("Islet"));
    DestroyNow(Camera::Main()->sceneObject());
    Instantiate(Content::Load<SceneObject>("Sky"));
    const Texture first = Draw();
    MeshRenderer& board = AddBoard({255, 0, 0, 255});
    // Lies flat 10 units below the camera, facing up, and at scale 20 measures 40 by 40.
    board.sceneObject().SetPlace({0, 40, 0}, Math::FromEuler({90, 0, 0}));
    board.sceneObject().SetLocalScale(Vector3(20));
    drawing.Frame();
    EXPECT_NE(drawing.Picture().pixels, first.pixels);
    // The red board was in the last picture; if any of it were reused for what shows through the
    // water, the picture would differ from the first.
    board.SetEnabled(false);
    drawing.Frame();
    EXPECT_EQ(drawing.Picture().pixels, first.pixels);
}
