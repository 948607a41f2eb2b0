/*
 * Pins down how the game's tables and lists behave in play and after a damaged save. Items and
 * crewmates come from the real content, while FromSave fills a table from JSON text through
 * ReadRecord, and what loading complains about is then collected from the TestWorld. The count
 * table adds up amounts per item, the row table holds one row per crewmate, and both keep the
 * order in which entries came.
 */
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/Saved.h"
#include "Tests/TestWorld.h"

namespace {

Ref<ItemData> Item(const std::string& name) { return Content::Load<ItemData>("Items/" + name); }

// This walks the table itself, so it throws when called while another walk of the same count table
// is under way.
std::string Listed(const DataCountTable<ItemData>& table) {
    std::string list;
    for (const auto& entry : table) list += std::to_string(entry.Count()) + " " + entry.Data()->Name() + " ";
    return list;
}

/// A table as a save brings it.
template <class Table>
Table FromSave(const std::string& json) {
    Table table;
    ReadRecord(table, Data::Parse(json));
    return table;
}

// Two calls with one name give different rows with the same key, which shows that the row table
// compares crewmates and not pointers.
std::shared_ptr<CrewmateProfile> Row(const std::string& name) {
    auto row = std::make_shared<CrewmateProfile>();
    row->DataIdReference = Ref<CrewmateData>(Content::Load<CrewmateData>("Crewmates/" + name));
    return row;
}

}    // namespace

TEST(CountTable, CountsWhatComesAndGoes) {
    TestWorld world;
    DataCountTable<ItemData> table;
    // Add returns what was added, not the new total: the second Wood gives 2 although 5 are then
    // held. Adding 0 Clay leaves no entry behind.
    EXPECT_EQ(table.Add(Item("Wood"), 3), 3);
    EXPECT_EQ(table.Add(Item("Stone"), 4), 4);
    EXPECT_EQ(table.Add(Item("Wood"), 2), 2);
    EXPECT_EQ(table.Add(Item("Clay"), 0), 0);
    EXPECT_EQ(Listed(table), "5 Wood 4 Stone ");
    EXPECT_EQ(table.TotalDataCount(), 9);

    // Remove returns what it could take, here 5 of the 10 asked for. The emptied entry goes, so
    // Wood lines up behind Stone when it comes back.
    EXPECT_EQ(table.Remove(Item("Wood"), 10), 5);
    EXPECT_EQ(table.Remove(Item("Clay"), 1), 0);
    table.Add(Item("Wood"), 1);
    EXPECT_EQ(Listed(table), "4 Stone 1 Wood ");

    // Counts stop at INT_MAX instead of overflowing: 1 + INT_MAX for Wood, and 4 more in the
    // total.
    table.Add(Item("Wood"), INT_MAX);
    EXPECT_EQ(table.GetDataCount(Item("Wood")), INT_MAX);
    EXPECT_EQ(table.TotalDataCount(), INT_MAX);
    EXPECT_THROW(table.Add({}, 1), std::invalid_argument);
    EXPECT_THROW(table.Item(2), std::out_of_range);
}

TEST(CountTable, IsWalkedByOneAtATime) {
    TestWorld world;
    DataCountTable<ItemData> table;
    table.Add(Item("Wood"), 1);
    table.Add(Item("Stone"), 1);

    for (const auto& entry : table) {
        EXPECT_EQ(entry.Count(), 1);
        EXPECT_THROW(Listed(table), std::logic_error);
        break;
    }
    const auto takeAll = [&] {
        // Wood is already gone when the exception comes, and it stays gone; Stone is not reached.
        for (const auto& entry : table) table.Remove(entry.Data(), 1);
    };
    EXPECT_THROW(takeAll(), std::logic_error);
    EXPECT_EQ(Listed(table), "1 Stone ");    // each loop that was left has ended its walk
}

TEST(CountTable, SurvivesADamagedSave) {
    TestWorld world;
    auto table = FromSave<DataCountTable<ItemData>>(R"({"_slots":[
        {"_data":{"_dataId":"ITEM.Wood"},"_count":3}, {"_data":{"_dataId":"ITEM.Amber"},"_count":9},
        {"_data":{"_dataId":"CARD.Axe"},"_count":1},  {"_data":{"_dataId":"ITEM.Stone"},"_count":-5},
        {"_data":{"_dataId":"ITEM.Wood"},"_count":4}]})");
    // The two entries for Wood are added up, 3 + 4, and the Axe is turned away because it is a
    // card, not an item. The negative count of Stone becomes 0 without a complaint.
    EXPECT_EQ(table.GetDataCount(Item("Wood")), 7);
    EXPECT_EQ(table.GetDataCount(Item("Stone")), 0);
    EXPECT_EQ(table.TotalDataCount(), 7);
    EXPECT_EQ(world.TakeTroubles(),
              (std::vector<std::string>{"The save names \"ITEM.Amber\", which the game does not have",
                                        "The save names \"CARD.Axe\", which the game does not have",
                                        "The save names \"ITEM.Wood\" twice"}));
}

TEST(RowTable, HoldsOneRowForEach) {
    TestWorld world;
    DataTable<CrewmateData, CrewmateProfile> table;
    const auto kit = Row("Kit"), lily = Row("Lily"), troy = Row("Troy");
    table.Add(kit);
    table.Add(lily);
    EXPECT_TRUE(table.TryAdd(troy));
    // For a crewmate who is already there TryAdd returns false, where Add throws.
    EXPECT_FALSE(table.TryAdd(Row("Lily")));
    EXPECT_THROW(table.Add(Row("Lily")), std::invalid_argument);
    EXPECT_EQ(table.Item(lily->Key().Data()), lily);

    EXPECT_TRUE(table.Remove(Row("Kit")));    // another row of the same crewmate
    EXPECT_EQ(table.TryGetRow(kit->Key().Data()), nullptr);
    EXPECT_THROW(table.Item(kit->Key().Data()), std::out_of_range);

    std::string names;
    for (const auto& row : table) {
        if (names.empty()) table.Add(kit);    // who joins during a walk is still visited
        names += row->Key().Data()->Name() + " ";
    }
    EXPECT_EQ(names, "Lily Troy Kit ");
    table.RemoveAt(0);
    EXPECT_EQ(table.Item(0), troy);
}

TEST(RowTable, SurvivesADamagedSave) {
    TestWorld world;
    auto table = FromSave<DataTable<CrewmateData, CrewmateProfile>>(R"({"_rows":[
        {"DataIdReference":{"_dataId":"CREW.Pirate"}}, {"DataIdReference":{"_dataId":"CREW.Lily"},"InParty":true},
        {"DataIdReference":{"_dataId":"CREW.Ghost"}}, {"DataIdReference":{"_dataId":"CREW.Lily"}}]})");
    // Loading keeps all four rows, unknown and double ones included. After the removal and the
    // lookup by crewmate a single row is left, the first Lily, who is in the party.
    EXPECT_EQ(table.Count(), 4);
    const auto pirate = table.Item(0);
    EXPECT_TRUE(table.Remove(pirate));
    EXPECT_TRUE(table.Item(Row("Lily")->Key().Data())->InParty);
    EXPECT_EQ(table.Count(), 1);
    EXPECT_EQ(world.TakeTroubles().size(), 2u);
}

TEST(ItemList, AddsUpWhatIsNeeded) {
    TestWorld world;
    DataCounts::List<ItemData> list;
    DataCounts::AddTo(list, Item("Wood"), 2);
    // Equal items are merged, within the added list too: Stone becomes 3 + 4 = 7 and Wood 2 + 4 =
    // 6.
    DataCounts::AddTo(list, {{Item("Stone"), 3}, {Item("Wood"), 4}, {Item("Stone"), 4}});
    EXPECT_EQ(list.size(), 2u);
    EXPECT_EQ(DataCounts::GetCountFrom(list, Item("Stone")), 7);
    DataCounts::RemoveFrom(list, Item("Wood"), 2);
    EXPECT_EQ(DataCounts::GetCountFrom(list, Item("Wood")), 4);
    // Asking for 9 of the remaining 4 is no error; it takes the entry out of the list.
    DataCounts::RemoveFrom(list, Item("Wood"), 9);
    EXPECT_EQ(DataCounts::RemoveAllFrom(list, Item("Stone")), 7);
    EXPECT_TRUE(list.empty());
}

TEST(SavedRecord, ThrowsUntilItIsLoaded) {
    Saved<StorageProfile> record;
    EXPECT_THROW(record->Items.Count(), std::logic_error);
    record = std::make_shared<StorageProfile>();
    EXPECT_EQ(record->Items.Count(), 0);
}
