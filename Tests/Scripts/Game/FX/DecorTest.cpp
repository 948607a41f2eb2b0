/*
 * Checks the components that dress an island: props and tiles that vary by chance, borders,
 * movement by the clock, height in grass, exchanged materials and the sky. The tests write small
 * templates as JSON into a TestWorld, make copies of them and read back transforms, sprites or
 * materials. In the JSON a key with a leading slash makes a child, and a value with one points to
 * it. Chance is judged by the set of results over many copies. What depends on the camera reads
 * the shared TargetCamera, so a test sets that before the copy is made or the next frame runs.
 */
#include <set>

#include "Engine/Graphics/MeshRenderer.h"
#include "Engine/Graphics/SpriteRenderer.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Scripts/Game/FX/RandomizeTile.h"
#include "Tests/TestWorld.h"

TEST(Decor, PropsStandUprightEachInItsOwnWay) {
    TestWorld world;
    world.Write("Fern", R"({ "scale": [2, 6, 2], "RandomizeProp": {} })");
    SceneObject& slope = SceneObject::Create("Slope");
    // On level ground a fern would be upright without doing anything; with a parent leaning by 30
    // degrees it has to cancel that lean.
    slope.SetLocalEuler({30, 0, 0});
    std::set<float> sizes, headings;
    for (int i = 0; i < 20; ++i) {
        const SceneObject& fern = Instantiate(Content::Load<SceneObject>("Fern"), &slope);
        const Vector3 scale = fern.LocalScale();
        // The size may differ by a tenth from the authored 2, so from 1.8 to 2.2; the last digit
        // is room for rounding.
        EXPECT_NEAR(scale.x, 2, 0.2001f) << "its authored size is forgotten";
        // One factor has to serve the three axes: authored as 2, 6, 2, a fern with x at 2.1 must
        // have y at 6.3.
        EXPECT_LT(glm::distance(scale, scale.x * Vector3(1, 3, 1)), 1e-5f);
        EXPECT_NEAR((fern.Rotation() * Math::Up).y, 1, 1e-5f);
        sizes.insert(scale.x);
        headings.insert(fern.Forward().x);
    }
    // Asks for more than 15 different values among 20, which leaves room for a few that happen to
    // coincide.
    EXPECT_GT(sizes.size(), 15u);
    EXPECT_GT(headings.size(), 15u);
}

TEST(Decor, TilesVaryTheirPicturesAndHalfOfThemLieUpsideDown) {
    TestWorld world;
    for (const char* name : {"Own", "Moss", "Clover"}) world.Write(name, R"({ "Sprite": { "image": "Icons/Axe.png" } })");
    world.Write("Plain", R"({ "SpriteRenderer": { "sprite": "Own" }, "RandomizeTile": {} })");
    world.Write("Turned", R"({ "SpriteRenderer": { "sprite": "Own", "flipX": true, "flipY": true }, "RandomizeTile": {} })");
    world.Write("Meadow", R"({ "SpriteRenderer": { "sprite": "Own" },
                               "RandomizeTile": { "_tileSprites": ["Moss", "Clover"] } })");
    // The sets are compared for equality, so nothing may be missing and nothing else may turn up.
    // Turned is authored with both flips and keeps them, and Meadow shows the two pictures of its
    // list but not its own.
    const struct {
        const char* tile;
        std::set<const Sprite*> pictures;
        std::set<bool> flips;
    } cases[] = {
        {"Plain", {&Content::Load<Sprite>("Own")}, {false, true}},
        {"Turned", {&Content::Load<Sprite>("Own")}, {true}},
        {"Meadow", {&Content::Load<Sprite>("Moss"), &Content::Load<Sprite>("Clover")}, {false, true}},
    };
    for (const auto& [name, pictures, flips] : cases) {
        SCOPED_TRACE(name);
        std::set<const Sprite*> seenPictures;
        std::set<bool> seenFlips;
        // If both results are equally likely, forty copies miss one of them about once in 2^39
        // runs.
        for (int i = 0; i < 40; ++i) {
            const SceneObject& object = Instantiate(Content::Load<SceneObject>(name));
            const SpriteRenderer& tile = *object.Get<SpriteRenderer>();
            // Both flips together turn the picture by half a circle, while one alone would mirror
            // it.
            EXPECT_EQ(tile.FlipX(), tile.FlipY());
            seenPictures.insert(tile.GetSprite().Get());
            seenFlips.insert(tile.FlipX());
            // RandomizeTile is gone from the copy after one frame; the tile itself keeps what was
            // chosen.
            world.Frame();
            EXPECT_FALSE(object.Get<RandomizeTile>().IsSet());
        }
        EXPECT_EQ(seenPictures, pictures);
        EXPECT_EQ(seenFlips, flips);
    }
}

TEST(Decor, DirtShowsItsBorderWhereTheCameraLooks) {
    TestWorld world;
    world.Write("Dirt", R"({
        "SpriteRenderer": { "mode": "Sliced", "size": [3, 2] },
        "DirtGround": { "_borderSpriteRenderer": "/Border" },
        "/Border": { "SpriteRenderer": { "mode": "Sliced" } }
    })");
    // In the plane of the sprite the border is shifted by 0.25 * (sin yaw, cos yaw): up at 0
    // degrees, to the right at 90, down at 180. The 0.01 in z is the same for the three.
    const struct {
        float yaw;
        Vector3 place;
    } cases[] = {{0, {0, 0.25f, 0.01f}}, {90, {0.25f, 0, 0.01f}}, {180, {0, -0.25f, 0.01f}}};
    for (const auto& [yaw, place] : cases) {
        // Set before the copy is made, because the border is read without a frame in between.
        TargetCamera::Instance().SetYaw(yaw);
        const SceneObject& border = *Instantiate(Content::Load<SceneObject>("Dirt")).Find("Border");
        EXPECT_LT(glm::distance(border.LocalPosition(), place), 1e-5f) << yaw;
        // The border is 0.05 smaller than the ground in both directions: 3 by 2 becomes 2.95 by
        // 1.95.
        EXPECT_LT(glm::distance(border.Get<SpriteRenderer>()->Size(), Vector2(2.95f, 1.95f)), 1e-5f);
    }
}

TEST(Decor, MovesByTheClock) {
    TestWorld world;
    // Shine starts from its own x of 1 and Heart from its own scale of 2. The Arrow's limits are
    // heights in themselves and not added to its y of 9, so it moves between 1 and 2.
    world.Write("Decor", R"({
        "/Shine": { "at": [1, 0, 0], "ReflectionAnimation": { "_endPosition": [3, 0, 0], "_duration": 2, "_delay": 1.5 } },
        "/Heart": { "scale": 2, "ScaleYoyoAnimation": {} },
        "/Arrow": { "at": [0, 9, 0], "TileArrowAnimation": { "_minY": 1, "_maxY": 2, "_duration": 0.5 } }
    })");
    const SceneObject& decor = Instantiate(Content::Load<SceneObject>("Decor"));
    // Takes the time since the start and runs just what is left until then, so the calls have to
    // go forward in time.
    const auto expect = [&](double time, float shine, float size, float height) {
        world.Run(time - Time::Now());
        SCOPED_TRACE(time);
        EXPECT_NEAR(decor.Find("Shine")->LocalPosition().x, shine, 0.05f);
        EXPECT_NEAR(decor.Find("Heart")->LocalScale().x, size, 0.02f);
        EXPECT_NEAR(decor.Find("Arrow")->Position().y, height, 0.02f);
    };
    expect(0.5, 1.5f, 2.2f, 2);
    expect(1, 2, 2.4f, 1);
    // Shine moves one unit a second and is at 1 + 2.9 = 3.9, beyond its end at 3. Heart swings
    // evenly between 2 and 2.4 in two seconds, so 0.9 of the way up is 2.36. The Arrow eases into
    // its lowest point: at an even pace it would still be at 1.2.
    expect(2.9, 3.9f, 2.36f, 1.08f);    // past its end, which it has reached before
    // Shine began anew at 3 seconds, so half a second later it is at 1.5 again.
    expect(3.5, 1.5f, 2.2f, 2);
    decor.Find("Arrow")->SetActive(false);
    expect(4, 2, 2, 2);
    // Switched off, the Arrow stayed at 2; switched on, it begins at its lowest point at once,
    // without waiting for a frame.
    decor.Find("Arrow")->SetActive(true);
    EXPECT_EQ(decor.Find("Arrow")->Position().y, 1);
}

TEST(Decor, RisesInHighGrassAndFollowsTheCamera) {
    TestWorld world;
    world.Write("Grass", R"({ "BoxCollider": { "isTrigger": true, "size": [2, 2, 2] }, "AltitudeModifierArea": { "_altitudeModifier": 0.5 } })");
    world.Write("Fox", R"({ "SphereCollider": {}, "RigidBody": { "isKinematic": true }, "AltitudeModifiable": { "_target": "/Shape" },
                            "/Shape": { "at": [0, 1, 0] } })");
    world.Write("Petals", R"({ "at": [0, 6, 0], "TrackCameraTargetPosition": { "_lockedAxis": 2 } })");
    Instantiate(Content::Load<SceneObject>("Grass"));
    SceneObject& fox = Instantiate(Content::Load<SceneObject>("Fox"), Vector3(9, 0, 0), Math::Unturned, nullptr);
    const SceneObject& petals = Instantiate(Content::Load<SceneObject>("Petals"));
    // The grass reaches one unit from the origin. At 0 the fox is in it and its Shape rises from 1
    // to 1.5; at 9 it is outside, and the second round shows that the rise is taken back.
    for (const auto& [place, height] : {std::pair(0.0f, 1.5f), {9.0f, 1.0f}}) {
        fox.SetPosition({place, 0, 0});
        TargetCamera::Instance().Teleport({place, 3, 4});
        world.Run(0.2);
        EXPECT_NEAR(fox.Find("Shape")->LocalPosition().y, height, 1e-4f);
        // With _lockedAxis at 2 the petals take x and z from the camera's target but keep their
        // own height of 6, not its 3.
        EXPECT_EQ(petals.Position(), Vector3(place, 6, 4));
    }
}

TEST(Decor, AnIslandIsPaintedAnewWithWhatGrowsOnIt) {
    TestWorld world;
    for (const char* name : {"Summer", "Autumn", "Winter"}) world.Write(name, R"({ "is": "Materials/Toon" })");
    world.Write("Tree", R"({ "MeshRenderer": { "materials": ["Summer", null, "Summer", "Autumn"] } })");
    world.Write("Island", R"({
        "/Season": { "EnvironmentOverrides": { "_overrides": [
            { "Original": "Summer", "New": "Autumn" }, { "Original": "Autumn", "New": "Winter" },
            { "Original": "Materials/Toon", "New": "Winter" }
        ] } },
        "/Hill": { "/Tree": { "is": "Tree" }, "/Seed": { "is": "Tree", "active": false } },
        "/Rock": { "MeshRenderer": {} }
    })");
    const SceneObject& island = Instantiate(Content::Load<SceneObject>("Island"));
    const auto paint = [&](const char* path) { return island.Find(path)->Get<MeshRenderer>()->SharedMaterials(); };
    const Ref<Material> summer = Content::Load<Material>("Summer"), autumn = Content::Load<Material>("Autumn"),
                        winter = Content::Load<Material>("Winter");
    using Paint = std::vector<Ref<Material>>;
    // A slot is exchanged once, by the material it had at first: Summer becomes Autumn and does
    // not go on to Winter, though Autumn is in the list as well. The empty slot stays empty.
    EXPECT_EQ(paint("Hill/Tree"), (Paint{autumn, {}, autumn, winter}));
    EXPECT_EQ(paint("Hill/Seed"), (Paint{summer, {}, summer, autumn})) << "it is not there yet";
    // Rock names no material of its own and is reached by the entry for Materials/Toon. The trees
    // are not, although their materials are built on it.
    EXPECT_EQ(paint("Rock"), Paint{winter});
    // A tree made outside the island still has Summer, so neither the template nor the material
    // itself was changed.
    EXPECT_EQ(Instantiate(Content::Load<SceneObject>("Tree")).Get<MeshRenderer>()->SharedMaterials()[0], summer);
}

TEST(Decor, TheSkyStaysAroundWhatTheCameraLooksAt) {
    TestWorld world;
    world.Write("Sky", R"({ "turn": [10, 0, 0], "SkyboxTracker": {} })");
    const SceneObject& sky = Instantiate(Content::Load<SceneObject>("Sky"));
    TargetCamera& rig = TargetCamera::Instance();
    rig.SetYaw(90);
    rig.SetTargetPosition({5, 0, 0});
    for (int i = 0; i < 3; ++i) {
        world.Frame();
        // Compared exactly and while the camera moves: a sky placed before the camera in the same
        // frame would trail behind by one step and fail.
        EXPECT_EQ(sky.Position(), rig.CurrentPosition());
    }
    EXPECT_LT(sky.Position().x, 5) << "the camera is still on its way";
    // The sky turns with the camera's yaw of 90 and keeps the tilt of 10 it was authored with.
    EXPECT_LT(glm::distance(sky.LocalEuler(), Vector3(10, 90, 0)), 1e-3f);
}
