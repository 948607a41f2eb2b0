/*
 * Checks the island levels against the rules they must keep, and then checks that broken rules are
 * noticed. FaultsOf gives the fault texts of a level: the first test reports those of the real
 * levels, while the last one loads copies of an island with one change each and looks for the
 * expected text. The two tests between compare supplies and meals across the expedition levels.
 * Each test sets up a TestWorld before it asks for resources.
 */
#include <map>
#include <set>

#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/ItemDropOnHitInteractable.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/MealData.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Tests/Scripts/Game/Map/IslandFaults.h"
#include "Tests/TestWorld.h"

TEST(Islands, AreFurnishedAsTheirMapsSay) {
    TestWorld world;
    const GameResources& resources = GameResources::Instance();
    EXPECT_EQ(resources.ExpeditionLevels().size(), 4u);
    for (const Ref<GameLevel>& island : resources.Levels()) {
        // ADD_FAILURE does not end the test, so one run lists the faults of all the levels.
        for (const std::string& fault : FaultsOf(*island)) ADD_FAILURE() << "Islands/" << fault;
    }
}

TEST(Islands, GiveTheSameFromAllThatHasOneName) {
    TestWorld world;
    // Kept across the islands, so that a name met on a second island is held to the item it gave
    // on the first.
    std::map<std::string, std::string> items;
    for (const Ref<GameLevel>& island : GameResources::Instance().ExpeditionLevels()) {
        for (const ItemDropOnHitInteractable* supply : island->AllInChildren<ItemDropOnHitInteractable>(true)) {
            const std::string& name = supply->sceneObject().Name();
            const std::string& item = supply->ItemData()->Name();
            // emplace leaves an existing entry alone and returns it: a new name is compared with
            // itself, a known one with the item first seen for it.
            EXPECT_EQ(items.emplace(name, item).first->second, item) << "from a " << name << " of " << island->Id();
        }
    }
}

TEST(Islands, GrowAllThatGoesIntoOneMeal) {
    TestWorld world;
    const GameResources& resources = GameResources::Instance();
    for (const Ref<MealData>& meal : resources.MealDatas()) {
        // One island must have the whole list; ingredients spread over two islands do not count. A
        // meal without ingredients would pass, as all_of is true for an empty range.
        const auto growsOn = [&](const Ref<GameLevel>& island) {
            const std::set<std::string> supplies = SuppliesOf(island->sceneObject());
            return std::all_of(meal->Ingredients().begin(), meal->Ingredients().end(),
                               [&](const auto& ingredient) { return supplies.contains(ingredient.Data()->Id()); });
        };
        const auto& islands = resources.ExpeditionLevels();
        EXPECT_TRUE(std::any_of(islands.begin(), islands.end(), growsOn))
            << "no island has all that " << meal->Id() << " needs";
    }
}

TEST(Islands, SayWhatIsWrongAndWhere) {
    TestWorld world;
    // Each change is a JSON member without outer braces or a comma at its end, since the loop sets
    // it into an object. A change that causes several faults has a row for each: Rock moved to x 5
    // stands where nothing is shown and is missed at x -10.
    const struct {
        const char *change, *fault;
    } Mistakes[] = {
        {R"("/Rock": { "at": [5, 0, 0] })", "/Rock at x 5, z 0 stands where the map shows no piece"},
        {R"("/Rock": { "at": [5, 0, 0] })", "the map shows Rock at x -10, z 0, but no /Rock stands there"},
        {R"("/Bush": { "at": [5, 0, 25] })", "more than one /Bush at x 5, z 25"},
        {R"("/Lily": { "at": [0, 0, 0] })", "/Lily at x 0, z 0 stands where the map shows Spawn"},
        {R"("/Lily": { "at": [0, 0, 0] })", "the map shows Lily at x 0, z 20, but no /Lily stands there"},
        {R"("/Camp": { "Storage": {} })", "/Camp has a Storage, but no letter of Lands/Legend has its name"},
        {R"("/Pot": { "Storage": {} })", "/Pot at x -15, z -5 has no identity, so it would forget what the player did"},
        {R"("/Pot": { "Storage": { "_tGuid": { "_value": "d23f0824-128b-4f33-8c5c-7fd0a6a3a450" } } })",
         "/Pot at x -15, z -5 has the identity of /Workshop at x 20, z 0"},
        {R"("/Tile b": { "at": [1, 0, -10] })", "/Tile b at x 0, z -10 is not in the middle of its tile"},
        {R"("/StoneBin": { "/Built": { "Storage": { "_acceptedItems": [] } } })",
         "no storage takes the Stone that /Rock at x -10, z 0 gives"},
        {R"("/Bridge": { "BuildingInteractableManual": { "_buildSteps": [{ "_duration": 0 }] } })",
         "/Bridge at x 0, z 10 has a step without items or time"},
        {R"("/Dock": { "/Raft": { "at": [5, 0, 0] } })", "the ship does not lie south of /Dock at x 15, z -15"},
        {R"("/Dock": { "/Raft": { "/Built": { "/Cargo": { "PoolableObjectStack": { "_maxDataCount": 9 } } } } })",
         "the ship has no room for its cargo"},
        {R"("/Chest": { "active": false })", "/Chest at x 0, z 25 is switched off, so nobody finds it"},
        {R"("Land": { "map": "Narrow" })", "nothing keeps Lily at x 0, z 5 from the others"},
        {R"("Land": { "map": "Narrow" })", "no way leads to Tree at x -10, z 0"},
        {R"("Land": { "map": "Narrow" })", "Bush at x 10, z 0 is in the way of Tile a at x 5, z 0"},
        {R"("Land": { "map": "Narrow" })", "one gate frees both Troy and Andy"},
    };
    // Has to be written before the loop, as the last four rows use it as their map. Counted from
    // 0, column 3 is x 0 and a column is 5 wide, so the T in column 1 lies at x -10 and the B in
    // column 5 at x 10.
    world.Write("Narrow", R"({ "LandMap": { "legend": "Lands/Legend", "top": 1, "rows": ["~~~l~ty", "~T~@aB."] } })");
    int number = 0;
    for (const auto& [change, fault] : Mistakes) {
        const std::string name = "Wrong" + std::to_string(++number);
        world.Write(name, std::string(R"({ "is": "Islands/01", )") + change + "}");
        const std::vector<std::string> faults = FaultsOf(Content::Load<GameLevel>(name));
        // Other faults may stand beside the expected one, but this text has to come exactly once.
        // It begins with the name of the level, such as Wrong1 for the first row.
        EXPECT_EQ(std::count(faults.begin(), faults.end(), name + ": " + fault), 1) << fault;
    }
}
