/*
 * Guards the form and the safety of the saved game. A profile is written as text and read back,
 * and the tests compare that text to the byte, because field names, their order and their starting
 * values belong to the form. Loading also has to cope with files that are cut off, empty or old: a
 * damaged file is set aside under another name, and the copy made by KeepFile takes its place. The
 * last tests cover the records for tutorials and dates that the profile is built from.
 */
#include "Scripts/Game/GameProfile.h"

#include "Engine/System/Files.h"
#include "Plugins/TavrikTech/Utils/FileUtils.h"
#include "Plugins/TavrikTech/Utils/ObjectUtils.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/MealData.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Tests/TestWorld.h"

namespace {

// value() throws if there is no file, so a save that was not written ends the test instead of
// being compared as empty text.
std::string SavedText(const TestWorld& world) { return Files::Read(world.DataFolder() + "/profile").value(); }

}    // namespace

TEST(GameProfile, ComesBackByteForByte) {
    TestWorld world;
    world.Write("01", R"({ "GameLevel": {} })");
    const Ref<GameLevel> island = Content::Load<GameLevel>("01");
    const Ref<ItemData> wood = Content::Load<ItemData>("Items/Wood");

    GameProfile profile;
    profile.SaveDate.SaveNow();
    // The quotes have to be escaped and the é takes more than one byte, so both show whether text
    // survives writing and reading.
    profile.Version = "0.1 \"Kit & Lily\" é";
    profile.CurrentLevel = island;
    profile.Player->Gold = 120;
    profile.Player->CardRanks.Add(Content::Load<CardData>("Cards/Axe"), 2);
    // JSON has no number for infinity, so this value needs a form of its own to come back.
    profile.AppRatingRequestTimeLeft = Math::Infinity;
    // 0.1 has no exact binary form, so the digits written must lead back to the same float.
    profile.Crew->Energy = 0.1f;
    profile.TutorialProgression->SetIsDone("UICrew01", true);
    profile.Shop->DailyShopItems.resize(6);

    const auto level = profile.GetOrCreateLevelProfile(island);
    // Asking twice gives the same profile; a second one for the same island would split its
    // progress.
    EXPECT_EQ(profile.GetOrCreateLevelProfile(island), level);
    level->Items.Add(wood, 7);
    level->CoordinateMin = glm::ivec2(-2, 3);
    level->RequiredGoldLefts = {8, 0, 10};
    level->Buildings.push_back(std::make_shared<BuildingProfile>());
    level->CookingPot->MealsDataPos.push_back({Ref<MealData>(Content::Load<MealData>("Meals/BerryBowl")), {1, 2}});

    GameProfile::SaveFile(profile);
    const std::string saved = SavedText(world);
    // Nothing held in memory may help with the loading. The island is written again afterwards,
    // since the save holds just its id and needs something to find.
    world.Restart();
    world.Write("01", R"({ "GameLevel": {} })");
    const auto loaded = GameProfile::TryLoadFile();
    ASSERT_TRUE(loaded);
    EXPECT_EQ(loaded->AppRatingRequestTimeLeft, Math::Infinity);
    // The date is the one SaveNow took before the restart, not the time of loading.
    EXPECT_EQ(loaded->SaveDate.Ticks, TestWorld::FirstDate);
    // Saves a clone of what was loaded, so one comparison covers three steps: a field lost in
    // writing, reading or cloning would change the text.
    GameProfile::SaveFile(*ObjectUtils::Clone(loaded));
    EXPECT_EQ(SavedText(world), saved);
}

// Saves of players out there look like this: a change here loses their progress.
TEST(GameProfile, KeepsItsForm) {
    TestWorld world;
    // An untouched profile shows the names, the sequence and the starting values of its fields
    // without any content being loaded.
    GameProfile::SaveFile(GameProfile());
    EXPECT_EQ(SavedText(world),
              R"({"SaveDate":{"Ticks":0},"Version":"","Levels":{"_rows":[]},"CurrentLevel":{"_dataId":""},)"
              R"("UnlockedExpeditionLevelCount":1,"Player":{"Items":{"_slots":[]},"Cards":{"_slots":[]},"Gold":0,)"
              R"("AlreadyGainedGold":false,"CardRanks":{"_slots":[]}},"Crew":{"Energy":1.0,"MaxStage":1,)"
              R"("ControlledCharacter":{"_dataId":""},"Crewmates":{"_rows":[]}},"HUB":{"IsUnlocked":false,"TownHall":)"
              R"({"LastReset":{"Ticks":0},"IsCompleted":false,"IsFirstTimeCompleted":false,"Items":{"_slots":[]}},)"
              R"("Warehouse":{"LastCollectTime":{"Ticks":0}}},"Shop":{"IsFirstTimeOpen":true,"LastFreeChestClaim":)"
              R"({"Ticks":0},"FreeChestClaimed":false,"LastDailyShopReset":{"Ticks":0},"DailyShopItems":[]},)"
              R"("CutsceneProgression":{"Cutscene01Start":false,"Cutscene01LilyUnlock":false,)"
              R"("Cutscene01LeaveIsland":false,"Cutscene02Start":false,"Cutscene02TroyUnlock":false,)"
              R"("Cutscene02BusinessmanUnlock":false,"Cutscene02LeaveIsland":false,"Cutscene02BuildWorkshop":false,)"
              R"("Cutscene03Start":false,"Cutscene03StrongMan":false,"Cutscene03JohnUnlock":false,)"
              R"("Cutscene03LeaveIsland":false,"CutsceneHUBStart":false,"CutsceneHUBShop":false,"CutsceneHUBCard":false,)"
              R"("CutsceneHUBTownHall":false,"CutsceneHUBEnd":false,"Cutscene04Start":false,)"
              R"("Cutscene04UnlockMarvin":false},"TutorialProgression":{"UICardDeck01":false,"UICardDeck02":false,)"
              R"("UICrew01":false,"UIWorldMap01":false},"SurveyDone":false,"SurveyLastShowTime":{"Ticks":0},)"
              R"("AppRatingRequestIteration":0,"AppRatingRequestTimeLeft":0.0})");

    world.Write("01", R"({ "GameLevel": {} })");
    // The list of islands above is empty, so the record of one is written by itself. It shows that
    // content is saved by id, such as LEVEL.01 or ITEM.Wood, and not by the path it is loaded
    // from.
    LevelProfile level;
    level.GameLevel = Ref<GameLevel>(Content::Load<GameLevel>("01"));
    level.Items.Add(Content::Load<ItemData>("Items/Wood"), 7);
    level.Chests.push_back(std::make_shared<ChestProfile>());
    EXPECT_EQ(WriteRecord(level).ToText(),
              R"({"GameLevel":{"_dataId":"LEVEL.01"},"SaveDate":{"Ticks":0},"CoordinateMin":{"x":0,"y":0},)"
              R"("CoordinateSize":{"x":0,"y":0},"RequiredGoldLefts":[],"Buildings":[],"Storages":[],"Chests":)"
              R"([{"TGuid":{"_value":""},"AlreadyOpen":false}],"Factories":[],"CookingPot":{"MealsDataPos":[]},)"
              R"("Ship":{"CurrentCountItemsNeeded":[]},"Items":{"_slots":[{"_data":{"_dataId":"ITEM.Wood"},"_count":7}]}})");
}

TEST(GameProfile, KeepsDamagedFilesAndGoesBackToTheOneBefore) {
    TestWorld world;
    const auto kept = [&](const char* name) { return Files::Read(world.DataFolder() + "/" + name); };
    EXPECT_FALSE(GameProfile::TryLoadFile());
    // Broken off in the middle, as a write that did not finish would leave it.
    FileUtils::SaveText("profile", R"({"Player":{"Gold":12)");
    EXPECT_FALSE(GameProfile::TryLoadFile());
    // The damaged file has been moved away rather than deleted: nothing counts as a save any more,
    // but its text can still be read under the other name.
    EXPECT_FALSE(GameProfile::FileExists());
    EXPECT_EQ(kept("profile-damaged"), R"({"Player":{"Gold":12)");

    FileUtils::SaveText("profile", R"({"Player":{"Gold":500}})");
    // Keeps the profile with 500 gold as the one before; the empty text then takes the place of
    // the current file.
    GameProfile::KeepFile();
    FileUtils::SaveText("profile", "");
    // Nothing is saved between the two rounds, so the first load must not use up the good copy.
    for (int start = 1; start <= 2; ++start) {    // the first may end before it saves
        const auto before = GameProfile::TryLoadFile();
        ASSERT_TRUE(before);
        EXPECT_EQ(before->Player->Gold, 500);
    }
    // The second damaged file gets a number, so the first one is not overwritten.
    EXPECT_EQ(kept("profile-damaged"), R"({"Player":{"Gold":12)");
    EXPECT_EQ(kept("profile-damaged2"), "");
    world.ForgetWarnings();

    GameProfile::KeepFile();
    FileUtils::DeleteFile("profile");    // as if killed between setting it aside and bringing the other back
    // The kept copy counts as a save too. Otherwise a game that ended at this point would be taken
    // for a new one.
    EXPECT_TRUE(GameProfile::FileExists());
    const auto found = GameProfile::TryLoadFile();
    ASSERT_TRUE(found);
    EXPECT_EQ(found->Player->Gold, 500);
    GameProfile::KeepFile();
    // Removes the kept copy along with the profile; if it stayed, the next load would bring the
    // old game back.
    GameProfile::DeleteFile();
    EXPECT_FALSE(GameProfile::TryLoadFile()) << "who wants to begin anew does";

    FileUtils::SaveText("profile", R"({"SurveyDone":true})");    // by a much older version
    const auto old = GameProfile::TryLoadFile();
    ASSERT_TRUE(old);
    EXPECT_TRUE(old->SurveyDone);
    // A field that the text lacks keeps its starting value, here 1 and not 0.
    EXPECT_EQ(old->UnlockedExpeditionLevelCount, 1);
}

TEST(GameProfile, KnowsTutorialsByName) {
    TutorialProgression progression;
    progression.SetIsDone("UICrew01", true);
    EXPECT_TRUE(progression.GetIsDone("UICrew01"));
    EXPECT_FALSE(progression.GetIsDone("UICardDeck01"));
    // A name without a field throws, so a misspelt tutorial is not taken for one that is still to
    // come.
    EXPECT_THROW(progression.GetIsDone("UICrew02"), std::out_of_range);
}

TEST(SaveDate, MeasuresThePlayersTime) {
    TestWorld world;
    SaveDate date;
    // A date that was never saved has no time behind it and nothing to wait for, although its
    // ticks of 0 lie far in the past.
    EXPECT_EQ(date.ElapsedSeconds(), 0);
    EXPECT_EQ(date.SecondsUntil(60), 0);
    date.SaveNow();
    Time::SkipDate(9.5);
    // Elapsed time is cut to whole seconds, 9.5 to 9, while the time left keeps its fraction: 60 -
    // 9.5 = 50.5.
    EXPECT_EQ(date.ElapsedSeconds(), 9);
    EXPECT_DOUBLE_EQ(date.SecondsUntil(60), 50.5);
    Time::SkipDate(-3600);    // the clock was set back
    // The saved date now lies in the future. Plain subtraction would give a wait of 3650.5
    // seconds; both results are 0 instead.
    EXPECT_EQ(date.SecondsUntil(60), 0) << "nobody has to wait an hour for what takes a minute";
    EXPECT_EQ(date.ElapsedSeconds(), 0);

    *SaveDate::SecondsOffsetOnSave = -300;
    // The offset is added to the date as it is saved, so the date lies five minutes back and 300
    // seconds have passed at once.
    date.SaveNow();
    EXPECT_EQ(date.ElapsedSeconds(), 300);
}
