/*
 * Renders small scenes into a 256 by 256 window and judges them by counting strongly red, green or
 * blue pixels. The fixture hooks its Drawing into the world's draw callback, so Draw() moves the
 * world on by one frame and then reads the picture back. Scenes and shaders are set up so that
 * each possible outcome has a colour of its own, which lets a plain count tell right from wrong.
 * Shader sources and images are written into the world's content folder before the objects that
 * use them are loaded.
 */
#include "Engine/Graphics/Draw/Drawing.h"
#include "Engine/Graphics/Images.h"
#include "Engine/Graphics/MeshRenderer.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Graphics/ScreenEffect.h"
#include "Engine/System/Window.h"
#include "Plugins/TavrikTech/Camera/CameraDepth.h"
#include "Plugins/TavrikTech/Extenders/MaterialExtender.h"
#include "Plugins/TavrikTech/Utils/DebugUtils.h"
#include "Tests/TestWorld.h"

namespace {

constexpr int Size = 256;

/// A camera at the origin looks forward, on black.
class PicturesTest : public testing::Test {
protected:
    // The callback captures this and uses drawing, which is declared further down. That works
    // because the constructor's body runs after the members have been built.
    PicturesTest() {
        world.Write("Eye", R"({ "Camera": { "isMain": true, "clear": "Color", "background": "#000000FF" } })");
        Instantiate(Content::Load<SceneObject>("Eye"));
        world->draw = [this] { drawing.Frame(); };
    }
    Texture Draw() {
        world.Frame();
        return drawing.Picture();
    }

    // Members are built in this order and destroyed in reverse, so the window outlives the
    // drawing.
    TestWorld world;
    Window window{{Size, Size, false}};
    Drawing drawing;
};

// An 18 by 18 square around its own origin, facing -z and so the camera. Its two triangles share
// the diagonal from corner 0 to corner 2 and both run clockwise as the camera sees them.
std::shared_ptr<const Mesh> Board() {
    auto mesh = std::make_shared<Mesh>();
    for (const Vector2 corner : {Vector2(-9, 9), Vector2(9, 9), Vector2(9, -9), Vector2(-9, -9)}) {
        mesh->vertices.push_back({Vector3(corner, 0), Vector3(0, 0, -1), {0, 0, 90, 255}, 0, 0, 0, 0});
        mesh->bounds.Include(Vector3(corner, 0));
    }
    mesh->indices = {0, 1, 2, 0, 2, 3};
    return mesh;
}

/// Repaints a picture through the material "Haze".
class Haze : public ScreenEffect {
public:
    // The material is looked up by name, so a test has to write "Haze" before it draws with this
    // effect.
    const Material* Prepare() override { return &Content::Load<Material>("Haze"); }

    FIELDS(ScreenEffect)
};
COMPONENT(Haze)

/// Pixels in which one of red, green and blue is strong.
int Count(const Texture& picture, int channel) {
    int count = 0;
    // A pixel takes four bytes, so starting at the channel and stepping by 4 visits that channel
    // alone. Values from 101 upwards count.
    for (std::size_t i = std::size_t(channel); i < picture.pixels.size(); i += 4) count += picture.pixels[i] > 100;
    return count;
}

}    // namespace

TEST_F(PicturesTest, ADebugRectangleIsSeenForItsTimeThroughEverything) {
    const auto mark = [](float duration, bool depthTest) {
        DebugUtils::DrawRect({0, 0, 4}, {2, 100, 2}, {1, 0, 0, 1}, {0, 0, -1}, duration, depthTest);
    };
    mark(0, true);
    EXPECT_GT(Count(Draw(), 0), 20);
    EXPECT_EQ(Count(Draw(), 0), 0) << "it was there for one frame";

    SceneObject& wall = SceneObject::Create("Wall");
    wall.SetPosition({0, 0, 2});
    wall.Add<MeshRenderer>().SetMesh(Board());
    // The wall at z = 2 stands between the camera at the origin and the rectangle at z = 4.
    mark(0, true);
    EXPECT_EQ(Count(Draw(), 0), 0) << "the wall hides it";
    // Without the depth test the wall no longer matters. The rectangle is still there after 0.4 s
    // and one more frame, and gone once 0.6 s have passed.
    mark(0.5f, false);
    world.Run(0.4);
    EXPECT_GT(Count(Draw(), 0), 20);
    world.Run(0.2);
    EXPECT_EQ(Count(Draw(), 0), 0);
}

TEST_F(PicturesTest, ParticlesShowOnePictureOfASheet) {
    // The left pixel is red and the right one green. The sprite's area starts at x = 1 and is one
    // pixel wide, so it holds the green one alone.
    Texture sheet{.width = 2, .height = 1, .pixels = {255, 0, 0, 255, 0, 255, 0, 255}};
    Images::Save(sheet, world.DataFolder() + "/content/Sheet.png");
    world.Write("Leaf", R"({ "Sprite": { "image": "Sheet.png", "area": [1, 0, 1, 1] } })");
    // Both ends of each range are equal, so neither size, speed nor life depends on chance, and
    // the one particle stays in front of the camera.
    world.Write("Leaves", R"({ "at": [0, 0, 4], "ParticleSystem": { "burst": 1, "life": [9, 9], "speed": [0, 0],
        "startSize": [4, 4], "materials": ["Materials/Particle"] } })");
    auto& leaves = Instantiate(Content::Load<ParticleSystem>("Leaves"));
    MaterialExtender::SetSpriteTexture(*leaves.Materials()[0], Content::Load<Sprite>("Leaf"));
    const Texture picture = Draw();
    EXPECT_GT(Count(picture, 1), 100);
    // A little red is tolerated, but the whole sheet would show about as much red as green and
    // fail.
    EXPECT_LT(Count(picture, 0), Count(picture, 1) / 3);
}

TEST_F(PicturesTest, AnImageIsFilledByItsOwnShader) {
    world.Write("Liquid", R"({ "Shader": { "program": "Liquid", "isTransparent": true } })");
    world.Write("Juice", R"({ "Material": { "shader": "Liquid" } })");
    std::filesystem::create_directories(world.DataFolder() + "/content/Shaders");
    // One file holds both stages, told apart by VERTEX. The fragment stage turns _Level.x straight
    // into green, so a level that never arrived would leave the picture without it.
    std::ofstream(world.DataFolder() + "/content/Shaders/Liquid.glsl") << R"(
        #ifdef VERTEX
        layout(location = 0) in vec3 aPosition;
        uniform mat4 uPlace;
        void main() { gl_Position = uPlace * vec4(aPosition, 1.0); }
        #else
        precision highp float;
        uniform vec4 _Level;
        out vec4 oColor;
        void main() { oColor = vec4(0.0, _Level.x, 0.0, 1.0); }
        #endif
    )";
    world.Write("Jar", R"({ "Canvas": {}, "/Glass": { "rect": ["fill", 0, 0, 0, 0], "Image": { "material": "Juice" },
        "ShaderFloatPropertySetter": { "_image": ".", "_key": "_Level", "_value": 1 } } })");
    Instantiate(Content::Load<SceneObject>("Jar"));
    EXPECT_EQ(Count(Draw(), 1), Size * Size);
    // The setter must reach the image without writing to the loaded material, which other images
    // may share.
    EXPECT_EQ(Content::Load<Material>("Juice").GetFloat(ShaderProperty::Id("_Level")), 0) << "only this jar is full";
}

TEST_F(PicturesTest, AScreenEffectKnowsHowFarAwayEverythingIs) {
    world.Write("Distance", R"({ "Shader": { "program": "Distance" } })");
    world.Write("Haze", R"({ "Material": { "shader": "Distance" } })");
    std::filesystem::create_directories(world.DataFolder() + "/content/Shaders");
    // Vertices 0, 1 and 2 become (-1, -1), (3, -1) and (-1, 3), one triangle that covers the whole
    // screen without a vertex buffer. The fragment stage sorts depth into three classes: red where
    // nothing was drawn, green below 0.9 and blue for the rest.
    std::ofstream(world.DataFolder() + "/content/Shaders/Distance.glsl") << R"(
        #ifdef VERTEX
        void main() { gl_Position = vec4(vec2((gl_VertexID << 1) & 2, gl_VertexID & 2) * 2.0 - 1.0, 0.0, 1.0); }
        #else
        precision highp float;
        uniform sampler2D uDepth;
        out vec4 oColor;
        void main() {
            float depth = texelFetch(uDepth, ivec2(gl_FragCoord.xy), 0).r;
            oColor = vec4(depth == 1.0, depth < 0.9, depth >= 0.9 && depth < 1.0, 1.0);
        }
        #endif
    )";
    Camera::Main()->sceneObject().Add<Haze>();
    Camera::Main()->sceneObject().Add<CameraDepth>().SetMode(DepthTextureMode::Depth);
    // The board is 18 wide, so the near wall spans x from -18 to 0 and ends in the middle of the
    // screen. The far one spans 0 to 18 and starts where the near one stops.
    for (const Vector3 place : {Vector3(-9, 0, 10), Vector3(9, 0, 100)}) {
        SceneObject& wall = SceneObject::Create("Wall");
        wall.SetPosition(place);
        wall.Add<MeshRenderer>().SetMesh(Board());
    }
    const Texture picture = Draw();
    // The tolerance of 256 pixels is one column of the picture.
    EXPECT_NEAR(Count(picture, 1), Size * Size / 2, Size) << "the near wall fills the left half";
    EXPECT_GT(Count(picture, 2), Size) << "a part of the far one is seen beside it";
    // The classes exclude each other and leave no gap, so every pixel is counted exactly once.
    EXPECT_EQ(Count(picture, 0) + Count(picture, 1) + Count(picture, 2), Size * Size);
}
