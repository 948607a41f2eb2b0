#include "Scripts/Game/GameProfile.h"

#include "Plugins/TavrikTech/Utils/FileUtils.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/MealData.h"
#include "Scripts/Game/Map/GameLevel.h"

bool& TutorialProgression::Flag(std::string_view key) {
    for (const Field& field : FieldsOf(*this)) {
        if (field.name == key) return *reinterpret_cast<bool*>(reinterpret_cast<char*>(this) + field.offset);
    }
    throw std::out_of_range("There is no tutorial \"" + std::string(key) + "\"");
}

std::shared_ptr<LevelProfile> GameProfile::GetOrCreateLevelProfile(const Ref<::GameLevel>& gameLevel) {
    if (auto known = Levels.TryGetRow(gameLevel)) return known;
    auto profile = std::make_shared<LevelProfile>();
    profile->GameLevel = gameLevel;
    Levels.Add(profile);
    return profile;
}

void GameProfile::SaveFile(const GameProfile& profile) { FileUtils::SaveObjectToJsonFile(FileName, profile); }

bool GameProfile::FileExists() { return FileUtils::Exists(FileName); }

std::shared_ptr<GameProfile> GameProfile::TryLoadFile() {
    auto profile = std::make_shared<GameProfile>();
    if (FileUtils::TryLoadIntoObjectFromJsonFile(FileName, *profile)) return profile;
    if (FileExists()) FileUtils::Rename(FileName, std::string(FileName) + "-damaged");
    return nullptr;
}

void GameProfile::DeleteFile() { FileUtils::DeleteFile(FileName); }
