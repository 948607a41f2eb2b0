/*
 * Checks the content as a whole: that it loads and is baked, that the registry lists what the
 * folders hold, and that items, crewmates, storages, meals and speed ratings keep the rules the
 * game relies on. The tests on content each start a TestWorld and go through all assets of a kind,
 * mostly with EXPECT, so that one run reports many faults. Two of them also count what they looked
 * at, lest they pass without having checked anything.
 */
#include <set>

#include "Engine/Graphics/Models/Model.h"
#include "Engine/Scene/ContentFiles.h"
#include "Engine/System/Application.h"
#include "Engine/System/Files.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Interactable/Storage.h"
#include "Scripts/Game/Interactable/StorageRankModel.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/MealData.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Tests/TestWorld.h"

// What the game takes for granted of everything under Content/.

namespace {

// Sets make the order of listing irrelevant, but they also swallow an asset that is registered
// twice.
template <class TData>
std::set<std::string> PathsOf(const std::vector<Ref<TData>>& assets) {
    std::set<std::string> paths;
    for (const Ref<TData>& asset : assets) paths.insert(asset->Path());
    return paths;
}

std::set<std::string> FilesIn(const std::string& folder) {
    const std::vector<std::string> files = Content::FilesIn(folder);
    return {files.begin(), files.end()};
}

}    // namespace

TEST(Content, LoadsWhole) {
    TestWorld world;
    for (const std::string& path : Content::All()) EXPECT_NO_THROW(Content::Find(path)) << path;
}

TEST(Content, IsBakedBeforeTheGameBegins) {
    TestWorld world;
    const std::string cache = world.DataFolder() + "/cache";
    for (const std::string& island : Content::FilesIn("Islands")) {
        world.Restart();
        Application::SetCacheFolder(cache);
        // Written before Start is loaded, so that the game begins on this island. The id takes
        // what follows the last slash: a path ending in /04 gives LEVEL.04.
        Files::Write(world.DataFolder() + "/" + GameProfile::FileName,
                     R"({ "CurrentLevel": { "_dataId": "LEVEL.)" + island.substr(island.rfind('/') + 1) + R"(" } })");
        Instantiate(Content::Load<SceneObject>("Start"));
        world.Frame();
        Model::PrepareAll(GameLevel::Current()->sceneObject());
        world.Run(0.5);
        // The folder appears as soon as something has to be cached at run time, so its mere
        // existence is the failure.
        EXPECT_FALSE(std::filesystem::exists(cache)) << "players wait for what the build could have made: " << island;
    }
}

TEST(Content, IsKnownToTheRegistry) {
    TestWorld world;
    const GameResources& resources = GameResources::Instance();
    // Equality works both ways: a file the registry does not know fails as much as an entry
    // without a file.
    EXPECT_EQ(PathsOf(resources.ItemDatas()), FilesIn("Items"));
    EXPECT_EQ(PathsOf(resources.MealDatas()), FilesIn("Meals"));
    EXPECT_EQ(PathsOf(resources.Crewmates()), FilesIn("Crewmates"));

    std::set<std::string> authoredCards;
    std::map<CardType, int> counts;
    for (const Ref<CardData>& card : resources.CardDatas()) {
        // The totals are compared as a whole map further down, so a card of a type not listed
        // there fails too.
        ++counts[card->Type()];
        // Cards without a path have no file of their own; they are counted but not compared with
        // the folder.
        if (!card->Path().empty()) authoredCards.insert(card->Path());
        EXPECT_LE(card->RankMax(), 4) << card->Id() << " has a rank without a price";
        EXPECT_TRUE(card->Icon()) << card->Id();
        // Two cards with the same id would fail here, since a lookup can return just one of them.
        EXPECT_EQ(resources.GetData<CardData>(card->Id()), card);
    }
    EXPECT_EQ(authoredCards, FilesIn("Cards"));
    // The places in the card album.
    EXPECT_EQ(counts, (std::map<CardType, int>{{CardType::Perk, 5}, {CardType::Crewmate, 9}, {CardType::Tool, 5},
                                               {CardType::Building, 8}, {CardType::Meal, 12}}));
}

TEST(Content, GivesEachItemItsOwnShape) {
    TestWorld world;
    const GameResources& resources = GameResources::Instance();
    EXPECT_TRUE(resources.ContainsData("ITEM.Tool"));
    // Asking for an existing id as the wrong type has to give null.
    EXPECT_FALSE(resources.GetData<CardData>("ITEM.Tool"));
    std::set<std::string> models;
    std::map<ItemType, int> counts;
    for (const Ref<ItemData>& item : resources.ItemDatas()) {
        EXPECT_TRUE(Content::Exists(item->Model())) << item->Id();
        // The second part of the result is false if an earlier item already has this model.
        EXPECT_TRUE(models.insert(item->Model()).second) << item->Id() << " looks like another item";
        EXPECT_TRUE(item->Icon()) << item->Id();
        ++counts[item->Type()];
    }
    EXPECT_GE(counts[ItemType::RawMaterial], 3);
    EXPECT_GE(counts[ItemType::Material], 3);
}

TEST(Content, LetsCrewmatesOnlyImprove) {
    TestWorld world;
    int mainCharacters = 0;
    for (const Ref<CrewmateData>& crewmate : GameResources::Instance().Crewmates()) {
        mainCharacters += crewmate->UnlockType() == CrewmateData::Unlock::MainCharacter;
        EXPECT_EQ(crewmate->Card()->Id(), "CARD." + crewmate->Name()) << "its body has another name";
        // An ASSERT, because the ranks compared below make sense only if there is one entry for
        // each.
        ASSERT_EQ(crewmate->StatsPerRank().size(), std::size_t(crewmate->Card()->RankMax()));
        for (std::size_t rank = 1; rank < crewmate->StatsPerRank().size(); ++rank) {
            const CrewmateData::Stats &before = crewmate->StatsPerRank()[rank - 1],
                                      &after = crewmate->StatsPerRank()[rank];
            for (const auto power : {&CrewmateData::Stats::MiningPower, &CrewmateData::Stats::WoodCuttingPower,
                                     &CrewmateData::Stats::GatheringPower, &CrewmateData::Stats::BuildPower,
                                     &CrewmateData::Stats::FactoryPower}) {
                // Equal is allowed: powers of 1, 1, 2 would pass, 1, 2, 1 would not.
                EXPECT_GE(after.*power, before.*power) << crewmate->Id();
            }
        }
    }
    EXPECT_EQ(mainCharacters, 1);
}

TEST(Content, LetsEveryCrewmateGatherAllThatGrows) {
    TestWorld world;
    std::set<std::string> growing;
    for (const Ref<ItemData>& item : GameResources::Instance().ItemDatas()) {
        if (item->Type() == ItemType::RawMaterial || item->Type() == ItemType::RawFood) growing.insert(item->Path());
    }
    int lists = 0;
    for (const std::string& body : Content::FilesIn("Characters")) {
        // Looks into the text of the file without making the body. Bodies with no AI or no list of
        // resources are passed over.
        const Data* mind = ContentFiles::Text(body).Find("CrewmateAI");
        const Data* resources = mind ? mind->Find("_targetResources") : nullptr;
        if (!resources) continue;
        std::set<std::string> gathered;
        for (const Data& item : resources->Items()) gathered.insert(item.Text());
        EXPECT_EQ(gathered, growing) << body;
        ++lists;
    }
    // Without this the test would pass if every body had been passed over.
    EXPECT_GT(lists, 1);
}

TEST(Content, ShowsAllThatAStorageKeeps) {
    TestWorld world;
    int shown = 0;
    for (const std::string& island : Content::FilesIn("Islands")) {
        for (const Storage* storage : Content::Load<SceneObject>(island).AllInChildren<Storage>(true)) {
            for (const StorageRankModel* model : storage->AllInChildren<StorageRankModel>(true)) {
                const auto piecesOf = [model](const DataCountTable<ItemData>& items) {
                    model->Refresh(items, 1);
                    return std::ranges::count_if(model->sceneObject().Children(), &SceneObject::IsActiveSelf);
                };
                for (const Ref<ItemData>& item : storage->AcceptedItems()) {
                    DataCountTable<ItemData> full;
                    full.Add(item, 1);
                    // Each call refreshes the model before it counts, so the order in which the
                    // two arguments are evaluated makes no difference.
                    EXPECT_GT(piecesOf(full), piecesOf({})) << model->sceneObject().Path() << " hides " << item->Id();
                    ++shown;
                }
            }
        }
    }
    EXPECT_GT(shown, 0);
}

TEST(Content, CooksOnlyRawFood) {
    TestWorld world;
    for (const Ref<MealData>& meal : GameResources::Instance().MealDatas()) {
        EXPECT_TRUE(meal->Rank() >= 1 && meal->Rank() <= 4) << meal->Id();
        EXPECT_TRUE(Content::Exists(meal->Model())) << meal->Id();
        // An empty list would slip through the loop below, which then has nothing to check.
        EXPECT_FALSE(meal->Ingredients().empty()) << meal->Id();
        for (const auto& ingredient : meal->Ingredients()) EXPECT_EQ(ingredient.Data()->Type(), ItemType::RawFood);
    }
}

// An upper bound belongs to the lower rating: 0.5 is still F and 0.51 already E, 1.75 is A and
// 1.76 S. Negative speeds are F, and NAN, which compares false with every number, has to come out
// as S.
TEST(Content, RatesSpeeds) {
    const struct {
        float speed;
        CrewmateStatRating rating;
    } rows[] = {{-1, CrewmateStatRating::F},    {0.5f, CrewmateStatRating::F},  {0.51f, CrewmateStatRating::E},
                {1, CrewmateStatRating::D},     {1.75f, CrewmateStatRating::A}, {1.76f, CrewmateStatRating::S},
                {10, CrewmateStatRating::S},    {NAN, CrewmateStatRating::S}};
    for (const auto& row : rows) EXPECT_EQ(CrewmateData::GetStatRating(row.speed), row.rating) << row.speed;
}
