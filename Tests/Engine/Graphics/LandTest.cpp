/*
 * Checks that land built from maps of letters has the right heights, ground and ways through its
 * gates. A LandMap is loaded from content and turned into a LandForm, whose fields are sampled at
 * tile centres or chosen places. To test passage, Walker searches over the same map and form with
 * some gates treated as closed. The last test stops at loading and looks at the messages of
 * rejected maps.
 */
#include <set>

#include "Engine/Graphics/Land/LandForm.h"
#include "Tests/TestWorld.h"

namespace {

// Holds references, so the map and the form must outlive it. The search is a depth-first flood
// fill from the origin, which tells whether a body of this radius gets through but not how long
// the way is.
struct Walker {
    const LandMap& map;
    const LandForm& form;
    float radius;

    /// Can it go there while the gates with these letters are closed?
    bool Reaches(Vector2 goal, std::string_view closed) const {
        constexpr float Step = 0.25f;
        std::vector<Vector2> blocks;
        map.EachTile([&](glm::ivec2 tile, const LandMark& mark) {
            // The last character of a gate's name is its letter. An empty closed string matches
            // none, so no gate blocks the way.
            if (mark.kind == LandKind::Gate && closed.find(mark.name.back()) != closed.npos) {
                blocks.push_back(Vector2(tile) * LandMap::Tile);
            }
        });
        const auto isFree = [&](Vector2 place) {
            return form.Shore(place) > radius / 2 && form.Height(place) < 1 &&
                   std::none_of(blocks.begin(), blocks.end(), [&](Vector2 block) {
                       // Distance from the place to the tile's square, zero inside it. With a
                       // radius of 0.3, a place 0.2 beyond one edge is blocked, while one 0.25
                       // beyond both edges at a corner is 0.35 away and free.
                       const Vector2 off = glm::max(glm::abs(place - block) - LandMap::Tile / 2, Vector2(0));
                       return glm::length(off) < radius;
                   });
        };
        // Cells are whole numbers so that the set compares them exactly; (4, 0) stands for 1 unit
        // along x. The start is entered without asking isFree.
        std::set<std::pair<int, int>> seen{{0, 0}};
        std::vector<std::pair<int, int>> open{{0, 0}};
        while (!open.empty()) {
            const auto [x, z] = open.back();
            open.pop_back();
            if (glm::distance(Vector2(x, z) * Step, goal) < 0.5f) return true;
            for (const auto& next : {std::pair(x + 1, z), {x - 1, z}, {x, z + 1}, {x, z - 1}}) {
                // Blocked cells fail before the insertion, so seen holds only the start and
                // walkable cells, and each of them enters the stack once.
                if (isFree(Vector2(next.first, next.second) * Step) && seen.insert(next).second) open.push_back(next);
            }
        }
        return false;
    }
};

}    // namespace

TEST(Land, LiesWhereItsMapSaysAndClosedTilesSeparateIt) {
    TestWorld world;
    const LandMap& map = Content::Load<LandMap>("Lands/01");
    const LandForm form(map);
    map.EachTile([&](glm::ivec2 tile, const LandMark& mark) {
        const float height = form.Height(Vector2(tile) * LandMap::Tile);
        if (mark.kind == LandKind::Bridge || mark.kind == LandKind::Berth) {
            EXPECT_LT(height, -0.9f) << mark.name << " at " << tile.x << ", " << tile.y;
        } else if (mark.kind != LandKind::Sea) {    // the coast may take a piece of a sea tile
            EXPECT_NEAR(height, 0, 0.7f) << mark.name << " at " << tile.x << ", " << tile.y;
        }
    });

    const Vector2 rack(0, -15), bridge(0, 7), workshop(20, -2);
    const Walker kit{map, form, 0.3f};
    // With both gates closed only the workshop is in reach. Opening b alone gives way to the rack
    // and opening a alone to the bridge, so neither gate can stand in for the other.
    EXPECT_TRUE(kit.Reaches(workshop, "ab"));
    EXPECT_FALSE(kit.Reaches(rack, "ab"));
    EXPECT_TRUE(kit.Reaches(rack, "a"));
    EXPECT_FALSE(kit.Reaches(bridge, "ab"));
    EXPECT_TRUE(kit.Reaches(bridge, "b"));
    EXPECT_FALSE(kit.Reaches({0, 15}, "")) << "without the bridge";
}

TEST(Land, CliffsCloseWhatTilesOpen) {
    TestWorld world;
    // The two strings of a row differ by one letter, so each row shows that this gate is needed:
    // "ab" against "b" opens just a.
    const struct {
        const char* land;
        Vector2 goal;
        const char *closed, *open;
    } Ways[] = {{"02", {10, 0}, "ab", "b"},  {"03", {-5, 15}, "abc", "bc"}, {"03", {15, 15}, "bc", "c"},
                {"03", {-5, 30}, "c", ""},   {"04", {-5, 15}, "abc", "bc"}, {"04", {25, 15}, "bc", "b"},
                {"04", {-5, 29}, "b", ""}};
    for (const auto& way : Ways) {
        const LandMap& map = Content::Load<LandMap>(std::string("Lands/") + way.land);
        const LandForm form(map);
        const Walker kit{map, form, 0.3f};
        EXPECT_FALSE(kit.Reaches(way.goal, way.closed)) << way.land << " while " << way.closed << " are closed";
        EXPECT_TRUE(kit.Reaches(way.goal, way.open)) << way.land << " with only " << way.open << " closed";
    }
}

TEST(Land, SandsLeaveTurfWhereThingsGrow) {
    TestWorld world;
    const LandForm form(Content::Load<LandMap>("Lands/02"));
    const Vector2 palm(-15, 20), cliff(5, -5), open(-12, -2);
    // High values belong to the places where things grow and low ones to open sand, whatever the
    // field's name suggests.
    EXPECT_GT(form.bare.At(palm), 0.5f);
    EXPECT_GT(form.bare.At(cliff), 0.5f);
    EXPECT_LT(form.bare.At(open), -0.5f);
}

TEST(Land, StepsOfCliffsStandBack) {
    TestWorld world;
    const LandMap& map = Content::Load<LandMap>("Lands/03");
    const LandForm form(map);
    ASSERT_EQ(form.levels.size(), 4u);
    map.EachTile([&](glm::ivec2 tile, const LandMark& mark) {
        if (mark.kind != LandKind::Cliff) return;
        const Vector2 place = Vector2(tile) * LandMap::Tile;
        EXPECT_NEAR(form.Height(place), 4, 0.3f) << tile.x << ", " << tile.y;
        // With four levels this compares 1 with 2 and 2 with 3; the shore value must shrink by
        // more than 0.2 at each step up.
        for (std::size_t level = 2; level < form.levels.size(); ++level) {
            EXPECT_GT(form.levels[level - 1].shore.At(place), form.levels[level].shore.At(place) + 0.2f);
        }
    });
}

TEST(Land, PathsLeadToTheDoorsOfHousesAndPiersStandInTheSea) {
    TestWorld world;
    // A top of 2 puts the first row two tiles above the origin, so '@' in the third row lies
    // exactly on it, H two tiles up and D one tile down.
    world.Write("Village", R"({ "LandMap": { "legend": "Lands/HubLegend", "top": 2, "rows": [
        "~..H..~", "~.....~", "~..@..~", "~~~D~~~", "~~~~~~~"] } })");
    const LandMap& map = Content::Load<LandMap>("Village");
    const LandForm form(map);
    EXPECT_LT(form.bare.At({0, 7}), 0) << "before the door";
    EXPECT_GT(form.bare.At({0, 12.5f}), 0) << "behind the house";
    EXPECT_LT(form.Height({0, -6.5f}), -0.9f) << "under the pier";
}

TEST(Land, WrongMapsSayWhatIsWrong) {
    TestWorld world;
    world.Write("Crooked", R"({ "LandMap": { "legend": "Lands/Legend", "rows": ["~@~", "~~"] } })");
    world.Write("Adrift", R"({ "LandMap": { "legend": "Lands/Legend", "rows": ["~@~"], "top": 2 } })");
    world.Write("Misspelt", R"({ "LandMap": { "legend": "Lands/Legend", "rows": ["~@Z"] } })");
    world.Write("Unexplained", R"({ "LandMap": { "rows": ["~@~"] } })");
    for (const auto& [path, error] : {std::pair("Crooked", "rows of 3 tiles"), {"Adrift", "'@' at the origin"},
                                      {"Misspelt", "letters of Lands/Legend, found 'Z'"}, {"Unexplained", "a legend"}}) {
        try {
            Content::Load<LandMap>(path);
            // FAIL returns from the test instead of throwing a ContentError, so the catch below
            // does not take it for the expected error.
            FAIL() << path;
        } catch (const ContentError& thrown) {
            EXPECT_NE(std::string(thrown.what()).find(error), std::string::npos) << thrown.what();
        }
    }
}
