/*
 * Checks how model files are read, baked into meshes, cached on disk and posed by joints. Tests
 * write JSON into the fixture's world, then read it through ModelPlan for errors, ModelShapes for
 * baked meshes or Model for instances in a scene. Restarting the world between loads makes the
 * next one start afresh, which lets a test tell the disk cache from memory. The cache folder lies
 * inside the world's data folder.
 */
#include <cstring>
#include <filesystem>
#include <fstream>

#include "Engine/Graphics/Models/Model.h"
#include "Engine/Graphics/Models/ModelFile.h"
#include "Tests/TestWorld.h"

namespace {

// The ball's colour goes through the name "Knob", so an order can replace it without a change to
// the file. The cone is 1.4 tall and the ball reaches 1.45 + 0.15 = 1.6.
const char* const Post = R"({ "edge": 0.1, "colors": { "Knob": "Sun" }, "parts": [
    { "cone": [0.12, 0.1, 1.4], "color": "Bark" },
    { "ball": [0.2, 0.15, 0.2], "at": [0, 1.45, 0], "color": "Knob" }
] })";

std::string ErrorOf(const std::string& path) {
    try {
        ModelPlan::Read({path});
    } catch (const ContentError& error) {
        return error.what();
    }
    return "none";
}

bool IsSame(const Mesh& a, const Mesh& b) {
    // Comparing the sizes first keeps memcmp inside both arrays. Vertices are compared bit for
    // bit, so even a difference in rounding counts.
    return a.indices == b.indices && a.vertices.size() == b.vertices.size() &&
           std::memcmp(a.vertices.data(), b.vertices.data(), a.vertices.size() * sizeof(MeshVertex)) == 0;
}

/// Models baked in these tests are kept in a folder of their own.
struct ModelTest : testing::Test {
    // The world is a member, so it exists before this body runs and its data folder can be used
    // here. The variable holds for the whole process, hence the removal in the destructor.
    ModelTest() { setenv("XDG_CACHE_HOME", (world.DataFolder() + "/cache").c_str(), 1); }
    ~ModelTest() override { unsetenv("XDG_CACHE_HOME"); }
    TestWorld world;
};

}    // namespace

TEST_F(ModelTest, WrongFilesSayWhatIsWrongWithThem) {
    const struct {
        const char *text, *error;
    } Cases[] = {
        {R"({ "parts": [{ "bal": 1 }] })", "parts[0]: there is no field \"bal\""},
        {R"({ "parts": [{ "ball": 1 }, { "box": [1, 2] }] })", "parts[1].box: expected 3 numbers"},
        {R"({ "parts": [{ "ball": 1, "color": "Laef" }] })", "parts[0].color: expected a colour"},
        {R"({ "parts": [{ "ball": 1, "on": "hand" }] })", "parts[0]: there is no joint \"hand\""},
        {R"({ "parts": [{ "at": [0, 1, 0] }] })", "parts[0]: expected a shape"},
        {R"({ "parts": [{ "use": "Wrong" }] })", "\"Wrong\" uses itself"},
        {R"({ "is": "Wrong" })", "begins as itself"},
        {R"({ "edge": 0.1 })", "expected \"parts\""},
    };
    for (const auto& wrong : Cases) {
        world.Write("Wrong", wrong.text);
        EXPECT_NE(ErrorOf("Wrong").find(std::string(wrong.error)), std::string::npos) << ErrorOf("Wrong");
        // The next case writes other text under the same name, so the world restarts before
        // "Wrong" is read again.
        world.Restart();
    }
}

TEST_F(ModelTest, HalfABodyEndsAtItsAxis) {
    world.Write("Hull", R"({ "parts": [{ "lathe": [[0, 0], [1, 1], [0, 2]], "turn": [0, 0, -90], "half": true }] })");
    // The profile gives a body of radius 1 around y, and the turn lays its axis along x. Whole, it
    // would reach from -1 to 1 in height; the half keeps 0 to 1. The upper tolerance is wider
    // because facets may fall short of the true radius.
    const Bounds bounds = ModelShapes::Load("Hull")->mesh.bounds;
    EXPECT_NEAR(bounds.min.y, 0, 0.01f);
    EXPECT_NEAR(bounds.max.y, 1, 0.1f);
}

TEST_F(ModelTest, AreMadeOnceAndAgainWhenAColourChanges) {
    world.Write("Post", Post);
    const auto first = ModelShapes::Load("Post");
    EXPECT_GT(first->mesh.indices.size(), first->distant.indices.size());
    EXPECT_GT(first->distant.indices.size(), first->shadow.indices.size());

    world.Restart();
    EXPECT_TRUE(IsSame(first->mesh, ModelShapes::Load("Post")->mesh)) << "from the disk";

    for (const auto& file : std::filesystem::directory_iterator(world.DataFolder() + "/cache/Tidewright")) {
        // Opening for reading as well as writing keeps the content, where writing alone would
        // empty the file. Just the byte at offset 1000 changes, and the temporary stream closes at
        // the end of the statement, before the restart.
        std::fstream(file.path(), std::ios::in | std::ios::out).seekp(1000).put('x');
    }
    world.Restart();
    EXPECT_TRUE(IsSame(first->mesh, ModelShapes::Load("Post")->mesh)) << "the damaged file was not used";

    EXPECT_FALSE(IsSame(first->mesh, ModelShapes::Load(ModelOrder{"Post", {{"Knob", "Coral"}}})->mesh));
    std::string other = Post;
    other.replace(other.find("Sun"), 3, "Ink");
    world.Restart();
    world.Write("Post", other);
    EXPECT_FALSE(IsSame(first->mesh, ModelShapes::Load("Post")->mesh));
    const std::filesystem::directory_iterator kept(world.DataFolder() + "/cache/Tidewright");
    // One file remains for the plain order and one for the order with Coral; the Ink version has
    // replaced the Sun one.
    EXPECT_EQ(std::distance(begin(kept), end(kept)), 2) << "the newest of each takes the place of the one before";
}

TEST_F(ModelTest, MayStandThereHalfBuilt) {
    world.Write("Post", Post);
    world.Write("Tall", R"({ "is": "Post", "parts": [{ "ball": [0.1, 0.1, 0.1], "at": [0, 3, 0] }] })");
    const auto height = [](int parts) { return ModelShapes::Load(ModelOrder{"Tall", {}, parts})->mesh.bounds.max.y; };
    // Inherited parts come first: one part is the cone up to 1.4, two add the knob up to 1.6, and
    // all add the ball of Tall up to 3 + 0.1.
    EXPECT_NEAR(height(1), 1.4f, 0.05f);
    EXPECT_NEAR(height(2), 1.6f, 0.05f);
    EXPECT_NEAR(height(ModelShape::AllParts), 3.1f, 0.05f);
}

TEST_F(ModelTest, HangOnJointsThatContentCanReferTo) {
    world.Write("Robot", R"({
        "joints": { "body": { "at": [0, 1, 0] }, "arm": { "in": "body", "at": [0.5, 0, 0], "sides": true } },
        "parts": [{ "box": 1, "on": "body" }, { "ball": 0.2, "at": [0, -0.5, 0], "on": "arm" }]
    })");
    world.Write("Toy", R"({ "joints": "Robot", "Model": { "shape": "Robot" }, "/body/arm.R/Flag": {} })");
    SceneObject& toy = Instantiate(Content::Load<SceneObject>("Toy"));
    const auto model = toy.Get<Model>();
    EXPECT_NEAR(toy.Find("body/arm.R/Flag")->Position().x, 0.5f, 1e-5f);

    // Raised sideways, the right hand is where the flag's joint carries it; the left one has not moved.
    toy.Find("body/arm.R")->SetLocalEuler({0, 0, 90});
    const auto handAt = [&](const char* arm, Vector3 rest) {
        // A joint matrix takes a point from its place in the resting model to its place in the
        // pose. The right hand rests at (0.5, 0.5, 0), half a unit below its joint at (0.5, 1, 0);
        // turned by 90 degrees about z, it comes to (1, 1, 0).
        return Vector3(model->JointMatrices()[std::size_t(model->Shape().JointIndex(arm))] * Vector4(rest, 1));
    };
    EXPECT_LT(glm::distance(handAt("arm.R", {0.5f, 0.5f, 0}), Vector3(1, 1, 0)), 1e-4f);
    EXPECT_LT(glm::distance(handAt("arm.L", {-0.5f, 0.5f, 0}), Vector3(-0.5f, 0.5f, 0)), 1e-4f);
}

TEST_F(ModelTest, HaveAStandInWhenTheirFileIsMissingOrDamaged) {
    world.Write("Damaged", R"({ "parts": [{ "ball": )");
    for (const char* name : {"Missing", "Damaged"}) {
        world.Write("Thing", std::string(R"({ "joints": ")") + name + R"(", "Model": { "shape": ")" + name + R"(" } })");
        const auto& model = Instantiate(Content::Load<Model>("Thing"));
        EXPECT_GT(model.WorldBounds().Size().y, 0.5f);
        world.Frame();
        const auto troubles = world.TakeTroubles();
        ASSERT_FALSE(troubles.empty());
        for (const std::string& trouble : troubles) EXPECT_NE(trouble.find(name), std::string::npos) << trouble;
        world.Restart();
    }
}
