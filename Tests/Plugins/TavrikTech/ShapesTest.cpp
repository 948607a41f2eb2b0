/*
 * Builds flat shapes from content and checks their meshes and lines point by point. Make loads a
 * shape with two line renderers and remembers its object, and the other helpers read the fill and
 * the lines of that object, so Make has to come first. The setters rebuild the shape at once,
 * which is why new points can be read right after a call. Longer edges get more points, and a
 * setter throws when a shape would need too many.
 */
#include "Engine/Graphics/Lines.h"
#include "Engine/Graphics/MeshRenderer.h"
#include "Plugins/TavrikTech/FX/Shapes/CircleShape.h"
#include "Plugins/TavrikTech/FX/Shapes/ConeShape.h"
#include "Plugins/TavrikTech/FX/Shapes/RectangleShape.h"
#include "Plugins/TavrikTech/FX/Shapes/RingShape.h"
#include "Tests/TestWorld.h"

namespace {

class ShapesTest : public testing::Test {
protected:
    template <class T>
    T& Make(const std::string& fields = "") {
        // The class name is the key of the component, so one text serves every shape. Extra fields
        // are pasted in behind the line renderers and have to begin with a comma.
        world.Write("Shape", R"({ "MeshRenderer": {}, ")" + std::string(T::Class().name) +
                                 R"(": { "_meshRenderer": "/", "_lineRenderers": ["/Outline", "/Second"])" + fields +
                                 R"( }, "/Outline": { "LineRenderer": {} }, "/Second": { "LineRenderer": {} } })");
        T& shape = Instantiate(Content::Load<T>("Shape"));
        object = shape.sceneObject();
        return shape;
    }
    const Mesh& Fill() const { return *object->Get<MeshRenderer>()->GetMesh(); }
    Vector3 Vertex(int index) const { return Fill().vertices.at(std::size_t(index)).position; }
    const std::vector<Vector3>& Line(const char* name = "Outline") const {
        return object->Find(name)->Get<LineRenderer>()->Points();
    }

    void ExpectAt(Vector3 found, Vector3 wanted) {
        EXPECT_LT(glm::distance(found, wanted), 0.0001f) << found.x << " " << found.y << " " << found.z;
    }
    /// The fill faces up, and the outline lies just above its edge.
    void ExpectFlat() {
        for (std::size_t i = 0; i < Fill().indices.size(); i += 3) {
            const auto corner = [&](std::size_t k) { return Vertex(int(Fill().indices[i + k])); };
            const Vector3 normal = glm::cross(corner(1) - corner(0), corner(2) - corner(0));
            // A negative y would mean that the corners run the wrong way round. Triangles without
            // area give 0 and pass.
            EXPECT_GE(normal.y, -0.0001f) << i;
        }
        for (const Vector3 point : Line()) EXPECT_NEAR(object->Find("Outline")->ToWorld(point).y, 0.01f, 0.0001f);
    }

    TestWorld world;
    Ref<SceneObject> object;
};

}    // namespace

TEST_F(ShapesTest, ACircleHasMorePointsTheLargerItIs) {
    struct Case {
        float radius;
        std::size_t points;
    };
    auto& circle = Make<CircleShape>();
    // The counts fit one point per 0.2 units of circumference, rounded up and at least 3: radius
    // 0.5 gives 3.14 / 0.2 = 15.7, so 16. At 8.1487 that is just 256, while 8.149 would need 257
    // and is refused.
    for (const Case& c : {Case{0.05f, 3}, {0.1f, 4}, {0.5f, 16}, {1, 32}, {8.1487f, 256}}) {
        circle.SetRadius(c.radius);
        EXPECT_EQ(Line().size(), c.points) << c.radius;
        EXPECT_EQ(Fill().vertices.size(), c.points);
        // A polygon of n corners is filled by n - 2 triangles of three indices each.
        EXPECT_EQ(Fill().indices.size(), 3 * c.points - 6);
        ExpectAt(Vertex(0), {c.radius, 0, 0});
        ExpectFlat();
    }
    EXPECT_THROW(circle.SetRadius(8.149f), std::out_of_range);
    EXPECT_EQ(Line().size(), 256u) << "it keeps its old look";
}

TEST_F(ShapesTest, ARingHasTwoEdges) {
    auto& ring = Make<RingShape>();
    // An edge at 1.15 is 7.23 long and takes 37 points, and the second line has twice as many.
    // Together that makes 111 vertices, and 2 more repeat the start to close the ring, which gives
    // 111 triangles.
    EXPECT_EQ(Fill().vertices.size(), 113u);
    EXPECT_EQ(Fill().indices.size(), 333u);
    EXPECT_EQ(Line().size(), 37u);
    EXPECT_EQ(Line("Second").size(), 74u);
    ExpectAt(Vertex(0), {1.15f, 0, 0});
    ExpectAt(Vertex(1), {0.85f, 0, 0});
    ExpectAt(Vertex(111), Vertex(0));
    ExpectFlat();
    // The outer edge at 4.05 takes 128 points, so the second line reaches 256 and is still
    // accepted.
    ring.Set(4, 0.1f);
    EXPECT_EQ(Line("Second").size(), 256u);
    ring.SetWidth(0);
    EXPECT_EQ(ring.Width(), 0.01f);
    EXPECT_THROW(ring.SetRadius(20), std::out_of_range);
    // The radius was cut from 20 to 16 and stored, although the call threw.
    EXPECT_EQ(ring.Radius(), 16);
}

TEST_F(ShapesTest, AConeIsASliceOfADiscOrARing) {
    auto& cone = Make<ConeShape>();
    // A quarter of a disc of radius 4 has an arc of 6.28, so 32 points, and the centre comes
    // before them. The fan between them has 31 triangles.
    EXPECT_EQ(Fill().vertices.size(), 33u);
    EXPECT_EQ(Fill().indices.size(), 93u);
    const float side = 4 * std::sqrt(0.5f);
    ExpectAt(Vertex(0), {0, 0, 0});
    ExpectAt(Vertex(1), {-side, 0, side});
    ExpectAt(Vertex(32), {side, 0, side});
    ExpectFlat();

    cone.SetInnerRadius(1);
    // There is no centre now: 32 outer points run from left to right, then 32 inner ones run back
    // from right to left. So 63 lies inwards of 0 and 62 inwards of 1, and the first two triangles
    // join these four.
    EXPECT_EQ(Fill().vertices.size(), 64u);
    ExpectAt(Vertex(0), {-side, 0, side});
    ExpectAt(Vertex(31), {side, 0, side});
    ExpectAt(Vertex(32), {side / 4, 0, side / 4});
    ExpectAt(Vertex(63), {-side / 4, 0, side / 4});
    const auto& indices = Fill().indices;
    EXPECT_EQ((std::vector(indices.begin(), indices.begin() + 6)), (std::vector<std::uint32_t>{0, 1, 63, 1, 62, 63}));
    ExpectFlat();

    // Not-a-number tells Set to leave a value as it is.
    constexpr float Keep = std::numeric_limits<float>::quiet_NaN();
    cone.Set(Keep, 0, 0);
    EXPECT_EQ(cone.Radius(), 4);
    // Even an angle of 0 keeps two points on the arc besides the centre.
    EXPECT_EQ(Fill().vertices.size(), 3u);
    // A full turn at 8.1 is 50.9 long and takes 255 points, which makes exactly 256 with the
    // centre.
    cone.Set(8.1f, Keep, 360);
    EXPECT_EQ(Fill().vertices.size(), 256u);
    EXPECT_THROW(cone.SetRadius(10), std::out_of_range);
}

TEST_F(ShapesTest, ARectangleLiesAroundItsObjectOrBeforeIt) {
    auto& board = Make<RectangleShape>();
    const auto expectCorners = [&](float right, float back, float front) {
        ExpectAt(Vertex(0), {right, 0, back});
        ExpectAt(Vertex(1), {-right, 0, back});
        ExpectAt(Vertex(2), {-right, 0, front});
        ExpectAt(Vertex(3), {right, 0, front});
        // The line's own y axis runs along the ground, so the front edge stands in y here.
        // ExpectFlat checks its height in the world.
        ExpectAt(Line()[3], {right, front, 0});
        ExpectFlat();
    };
    expectCorners(0.5f, -2, 2);
    board.SetCenterOnEdge(true);
    expectCorners(0.5f, 0, 4);
    // The length comes first and the width second: 6 from back to front, and 3 across, which is
    // 1.5 to either side.
    board.Set(6, 3);
    expectCorners(1.5f, 0, 6);
}

TEST_F(ShapesTest, ALineShowsWhereItLooks) {
    auto& cone = Make<ConeShape>();
    // The shape makes and removes this child itself, so it is looked up anew each time. Its line
    // ends half a unit beyond the radius.
    const auto end = [&] { return object->Find("DirectionLine")->ToWorld(Line("DirectionLine")[1]); };
    cone.SetDrawDirection(true);
    ExpectAt(end(), {0, 0.01f, 4.5f});
    cone.SetRadius(6);
    ExpectAt(end(), {0, 0.01f, 6.5f});
    cone.SetDrawDirection(false);
    EXPECT_FALSE(object->Find("DirectionLine"));
}

TEST_F(ShapesTest, ItsPartsHaveColorsAndWidthsOfTheirOwn) {
    auto& circle = Make<CircleShape>(R"(, "_outlineWidth": 0.4)");
    const auto& line = *object->Find("Second")->Get<LineRenderer>();
    EXPECT_EQ(line.Width(), 0.4f);
    circle.SetOutlineWidth(0.2f);
    EXPECT_EQ(line.Width(), 0.2f);
    circle.SetOutlineColor(Color{1, 0, 0, 1});
    // An empty colour changes nothing, so the line stays red.
    circle.SetOutlineColor({});
    EXPECT_EQ(line.EndColor(), (Color{1, 0, 0, 1}));
    circle.SetFillColor(Color{0, 1, 0, 0.5f});
    EXPECT_EQ(circle.FillColor(), (Color{0, 1, 0, 0.5f}));

    // A shape without renderers accepts the same calls, but a colour that was set reads back as
    // empty.
    auto& bare = SceneObject::Create("Bare").Add<CircleShape>();
    bare.SetFillColor(Color{0, 1, 0, 1});
    bare.SetRadius(3);
    EXPECT_FALSE(bare.FillColor() || bare.OutlineColor());
}
