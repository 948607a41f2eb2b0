/*
 * Registers the testers' commands and carries them out on the running game: on the crew's energy,
 * the belongings, the time, the level and the saved game. Most of them are a single call into the
 * object concerned, and UnlockAll goes on for a second as a sequence. The commands that replace or
 * delete the save end the game afterwards.
 */
#include "Scripts/Game/UI/UIGameDebug.h"

#include "Engine/Core/Numbers.h"
#include "Engine/System/Preferences.h"
#include "Engine/Time/Time.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/MealData.h"
#include "Scripts/Game/Items/PlayerInventory.h"
#include "Scripts/Game/Map/GameLevel.h"

ASSET(SavedGame)
COMPONENT(UIGameDebug)

namespace {

constexpr int Plenty = 999;
constexpr const char* ToolId = "ITEM.Tool";
constexpr float TopSpeed = 8;

}    // namespace

void UIGameDebug::AddCommands() {
    DEBUG_COMMAND(FillEnergy);
    DEBUG_COMMAND(EmptyEnergy);
    DEBUG_COMMAND(UpgradeEnergyStage);
    DEBUG_COMMAND(AddGold);
    DEBUG_COMMAND(AddTool);
    DEBUG_COMMAND(AddItems);
    DEBUG_COMMAND(AddIngredients);
    // A method's name cannot hold a plus sign, so these two bring a label of their own.
    DEBUG_COMMAND(Add5Min, .Name = "+5min");
    DEBUG_COMMAND(Add30Min, .Name = "+30min");
    DEBUG_COMMAND(ChangeSpeed);
    DEBUG_COMMAND(UnlockAll);
    DEBUG_COMMAND(NextLevel);
    DEBUG_COMMAND(LoadSaveStartMap02);
    DEBUG_COMMAND(LoadSaveStartMap03);
    DEBUG_COMMAND(LoadSaveStartHUB);
    DEBUG_COMMAND(LoadSaveStartMap04);
    DEBUG_COMMAND(DeleteSave);
}

// Energy is counted in stages, so the number of the highest stage is also the full amount.
void UIGameDebug::FillEnergy() { TheCrew().SetEnergy(float(TheCrew().EnergyMaxStage())); }
void UIGameDebug::EmptyEnergy() { TheCrew().SetEnergy(0); }
void UIGameDebug::UpgradeEnergyStage() { TheCrew().UpgradeEnergyStage(TheCrew().EnergyMaxStage() + 1); }

// Adds ten times what is there and 1000 more: 500 gold become 6500. The 1000 make it work from
// nothing, and 10.0 has the sum reckoned as a double before it is converted.
void UIGameDebug::AddGold() { Belongings().AddGold(Numbers::ToInt(10.0 * Belongings().Gold() + 1000)); }

void UIGameDebug::AddTool() { Belongings().AddItems(GameResources::Instance().GetData<ItemData>(ToolId), Plenty); }

void UIGameDebug::AddItems() {
    for (const Ref<ItemData>& item : GameResources::Instance().ItemDatas()) {
        // Food is left out, and so is the tool, which has a command of its own.
        if (item->Type() != ItemType::Food && item->Id() != ToolId) Belongings().AddItems(item, Plenty);
    }
}

void UIGameDebug::AddIngredients() {
    for (const Ref<MealData>& meal : GameResources::Instance().MealDatas()) {
        // Enough to cook each meal once. What two meals share is added for both: 2 for one and 3
        // for the other make 5.
        for (const MealData::Ingredient& line : meal->Ingredients()) Belongings().AddItems(line.Data(), line.Count());
    }
}

// The time is given in seconds, here 300.
void UIGameDebug::Add5Min() { Game::Instance().FastForwardTime(5 * 60); }
void UIGameDebug::Add30Min() { Game::Instance().FastForwardTime(30 * 60); }

void UIGameDebug::ChangeSpeed() {
    const float speed = Time::Scale() * 2;
    // From 1 the speed goes to 2, 4 and 8; the next would be 16, above the top, and so it starts
    // again at 1.
    Time::SetScale(speed > TopSpeed ? 1 : speed);
}

void UIGameDebug::UnlockAll() { ::Run(UnlockAllSequence(), this); }

/// Then those who waited can be reached.
Sequence UIGameDebug::UnlockAllSequence() {
    GameLevel::Current()->UnlockAll(false);
    co_await Seconds(1);
    GameLevel::Current()->UpdateCrewmatesUnlock();
}

void UIGameDebug::NextLevel() { Game::Instance().SetCurrentLevel(GameLevel::GetNextLevel()); }

void UIGameDebug::ReplaceSaveWith(const Ref<SavedGame>& game) {
    // A start that is not set leaves everything as it is; this has to be asked before anything is
    // deleted.
    if (!game) return;
    // The preferences go too, so that none of the replaced game's are left beside the new profile.
    Preferences::DeleteAll();
    GameProfile::SaveFile(*game->Profile);
    Game::Instance().Quit(true);
}

void UIGameDebug::DeleteSave() {
    // Clears the same as ReplaceSaveWith, but removes the profile's file where that one writes
    // another.
    Preferences::DeleteAll();
    GameProfile::DeleteFile();
    Game::Instance().Quit(true);
}
