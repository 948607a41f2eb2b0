#pragma once
#include <glm/vec2.hpp>

#include "Plugins/TavrikTech/Utils/TGuid.h"
#include "Scripts/Game/Items/DataCountTable.h"
#include "Scripts/Game/Items/DataTable.h"
#include "Scripts/Game/Utils/SaveDate.h"

class CardData;
class CrewmateData;
class GameLevel;
class ItemData;
class MealData;

// All that is saved. Names and order are those in the save file: they stay as they are for ever. What is new comes last,
// and begins as it suits a game that was saved without it. Components know their record as their own GameProfile and
// change it in place.

struct BuildingProfile : TGuidObject {
    std::vector<std::int32_t> CurrentCountItemsNeeded;    // delivered for the current step
    float CurrentBuildDuration = 0;                       // seconds spent on it
    std::int32_t CurrentBuildStepIndex = 0;
    FIELDS(TGuidObject, CurrentCountItemsNeeded, CurrentBuildDuration, CurrentBuildStepIndex)
};

struct StorageProfile : TGuidObject {
    DataCountTable<ItemData> Items;
    FIELDS(TGuidObject, Items)
};

struct ChestProfile : TGuidObject {
    bool AlreadyOpen = false;
    FIELDS(TGuidObject, AlreadyOpen)
};

struct FactoryProfile : TGuidObject {
    DataCountTable<ItemData> ItemsIn, ItemsOut;
    FIELDS(TGuidObject, ItemsIn, ItemsOut)
};

struct MealDataPos {
    DataIdReference<MealData> DataReference;
    Vector2 MealStackPosition{0};    // its place in the grid, whole numbers
    FIELDS(Record, DataReference, MealStackPosition)
};

struct CookingPotProfile : Record {
    std::vector<MealDataPos> MealsDataPos;
    FIELDS(Record, MealsDataPos)
};

struct ShipProfile : Record {
    std::vector<std::int32_t> CurrentCountItemsNeeded;
    FIELDS(Record, CurrentCountItemsNeeded)
};

/// A place in the grid of land tiles.
struct TileCoordinate : glm::ivec2 {
    TileCoordinate(glm::ivec2 place = glm::ivec2(0)) : glm::ivec2(place) {}
    FIELDS(Record, x, y)
};

struct LevelProfile : Record {
    template <class T>
    using List = std::vector<std::shared_ptr<T>>;

    DataIdReference<::GameLevel> GameLevel;
    ::SaveDate SaveDate;                             // empty: never left, or caught up since
    TileCoordinate CoordinateMin, CoordinateSize;    // the grid that the next list fills, row by row
    std::vector<std::int32_t> RequiredGoldLefts;     // what each tile still costs
    List<BuildingProfile> Buildings;
    List<StorageProfile> Storages;
    List<ChestProfile> Chests;
    List<FactoryProfile> Factories;
    std::shared_ptr<CookingPotProfile> CookingPot = std::make_shared<CookingPotProfile>();
    std::shared_ptr<ShipProfile> Ship = std::make_shared<ShipProfile>();
    DataCountTable<ItemData> Items;    // what the player carries here

    const DataIdReference<::GameLevel>& Key() const { return GameLevel; }

    FIELDS(Record, GameLevel, SaveDate, CoordinateMin, CoordinateSize, RequiredGoldLefts, Buildings, Storages, Chests,
           Factories, CookingPot, Ship, Items)
};

struct PlayerProfile : Record {
    DataCountTable<ItemData> Items;    // always empty: items stay on their island
    DataCountTable<CardData> Cards;    // spare copies
    std::int32_t Gold = 0;
    bool AlreadyGainedGold = false;
    DataCountTable<CardData> CardRanks;    // 1 and more; a card that is not here is locked
    FIELDS(Record, Items, Cards, Gold, AlreadyGainedGold, CardRanks)
};

struct CrewmateProfile : Record {
    ::DataIdReference<CrewmateData> DataIdReference;
    DataCountTable<ItemData> Items;    // what its body carries
    bool InParty = false;

    const ::DataIdReference<CrewmateData>& Key() const { return DataIdReference; }

    FIELDS(Record, DataIdReference, Items, InParty)
};

struct CrewProfile : Record {
    float Energy = 1;
    std::int32_t MaxStage = 1;
    DataIdReference<CrewmateData> ControlledCharacter;
    DataTable<CrewmateData, CrewmateProfile> Crewmates;
    FIELDS(Record, Energy, MaxStage, ControlledCharacter, Crewmates)
};

struct TownHallProfile : Record {
    SaveDate LastReset;    // of the last draw, and of the first delivery
    bool IsCompleted = false, IsFirstTimeCompleted = false;
    DataCountTable<ItemData> Items;
    FIELDS(Record, LastReset, IsCompleted, IsFirstTimeCompleted, Items)
};

struct WarehouseProfile : Record {
    SaveDate LastCollectTime;
    FIELDS(Record, LastCollectTime)
};

struct HUBProfile : Record {
    bool IsUnlocked = false;
    std::shared_ptr<TownHallProfile> TownHall = std::make_shared<TownHallProfile>();
    std::shared_ptr<WarehouseProfile> Warehouse = std::make_shared<WarehouseProfile>();
    FIELDS(Record, IsUnlocked, TownHall, Warehouse)
};

/// An offer of the shop: a card, or so many of an item.
struct DailyShopItem {
    DataIdReference<::CardData> CardData;
    DataIdReference<::ItemData> ItemData;
    std::int32_t Count = 0, Cost = 0;
    bool Sold = false;
    /// Can it be sold? What it was may have gone from the game.
    bool CheckIntegrity() const;
    FIELDS(Record, CardData, ItemData, Count, Cost, Sold)
};

struct ShopProfile : Record {
    bool IsFirstTimeOpen = true;
    SaveDate LastFreeChestClaim;
    bool FreeChestClaimed = false;
    SaveDate LastDailyShopReset;
    std::vector<DailyShopItem> DailyShopItems;
    FIELDS(Record, IsFirstTimeOpen, LastFreeChestClaim, FreeChestClaimed, LastDailyShopReset, DailyShopItems)
};

/// The scenes that have been played.
struct CutsceneProgression : Record {
    bool Cutscene01Start = false, Cutscene01LilyUnlock = false, Cutscene01LeaveIsland = false;
    bool Cutscene02Start = false, Cutscene02TroyUnlock = false, Cutscene02BusinessmanUnlock = false,
         Cutscene02LeaveIsland = false, Cutscene02BuildWorkshop = false;
    bool Cutscene03Start = false, Cutscene03StrongMan = false, Cutscene03JohnUnlock = false,
         Cutscene03LeaveIsland = false;
    bool CutsceneHUBStart = false, CutsceneHUBShop = false, CutsceneHUBCard = false, CutsceneHUBTownHall = false,
         CutsceneHUBEnd = false;
    bool Cutscene04Start = false, Cutscene04UnlockMarvin = false;
    FIELDS(Record, Cutscene01Start, Cutscene01LilyUnlock, Cutscene01LeaveIsland, Cutscene02Start, Cutscene02TroyUnlock,
           Cutscene02BusinessmanUnlock, Cutscene02LeaveIsland, Cutscene02BuildWorkshop, Cutscene03Start,
           Cutscene03StrongMan, Cutscene03JohnUnlock, Cutscene03LeaveIsland, CutsceneHUBStart, CutsceneHUBShop,
           CutsceneHUBCard, CutsceneHUBTownHall, CutsceneHUBEnd, Cutscene04Start, Cutscene04UnlockMarvin)
};

/// The tutorial screens that have been finished, each under the name of its object. Others throw std::out_of_range.
struct TutorialProgression : Record {
    bool UICardDeck01 = false, UICardDeck02 = false, UICrew01 = false, UIWorldMap01 = false;

    bool GetIsDone(std::string_view key) const { return const_cast<TutorialProgression*>(this)->Flag(key); }
    void SetIsDone(std::string_view key, bool value) { Flag(key) = value; }

    FIELDS(Record, UICardDeck01, UICardDeck02, UICrew01, UIWorldMap01)

private:
    bool& Flag(std::string_view key);
};

/// The whole game of one player, in the file "profile".
struct GameProfile : Record {
    static constexpr const char* FileName = "profile";

    ::SaveDate SaveDate;
    std::string Version;
    DataTable<GameLevel, LevelProfile> Levels;    // one row for each island visited
    DataIdReference<GameLevel> CurrentLevel;
    std::int32_t UnlockedExpeditionLevelCount = 1;
    std::shared_ptr<PlayerProfile> Player = std::make_shared<PlayerProfile>();
    std::shared_ptr<CrewProfile> Crew = std::make_shared<CrewProfile>();
    std::shared_ptr<HUBProfile> HUB = std::make_shared<HUBProfile>();
    std::shared_ptr<ShopProfile> Shop = std::make_shared<ShopProfile>();
    std::shared_ptr<::CutsceneProgression> CutsceneProgression = std::make_shared<::CutsceneProgression>();
    std::shared_ptr<::TutorialProgression> TutorialProgression = std::make_shared<::TutorialProgression>();
    bool SurveyDone = false;
    ::SaveDate SurveyLastShowTime;
    std::int32_t AppRatingRequestIteration = 0;    // how often the player declined
    float AppRatingRequestTimeLeft = 0;            // real seconds; infinite once the player agreed

    std::shared_ptr<LevelProfile> GetOrCreateLevelProfile(const Ref<GameLevel>& gameLevel);

    /// Throws std::runtime_error if it cannot be written; the old file is still there then.
    static void SaveFile(const GameProfile& profile);
    static bool FileExists();
    /// Null if there is none, or none that can be read. In the place of a damaged file, which stays beside it as
    /// "profile-damaged", or of a missing one, comes the one that KeepFile has kept.
    static std::shared_ptr<GameProfile> TryLoadFile();
    /// As "profile-before". The next save lacks what this version does not know.
    static void KeepFile();
    static void DeleteFile();

    FIELDS(Record, SaveDate, Version, Levels, CurrentLevel, UnlockedExpeditionLevelCount, Player, Crew, HUB, Shop,
           CutsceneProgression, TutorialProgression, SurveyDone, SurveyLastShowTime, AppRatingRequestIteration,
           AppRatingRequestTimeLeft)
};
