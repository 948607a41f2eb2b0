/*
 * Stores a profile as JSON, recovers it from damage, and finds records within it. Two files work
 * together: the current one and a copy of the last that loaded well, which TryLoadFile falls back
 * on.
 */
#include "Scripts/Game/GameProfile.h"

#include "Engine/Core/Log.h"
#include "Engine/System/Application.h"
#include "Engine/System/Files.h"
#include "Plugins/TavrikTech/Utils/FileUtils.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Map/GameLevel.h"

namespace {

constexpr const char* KeptFileName = "profile-before";

/// A name that no file has yet: earlier damaged ones may hold more than the latest.
std::string NameForDamaged() {
    // The names run "profile-damaged", "profile-damaged2", "profile-damaged3".
    const std::string name = std::string(GameProfile::FileName) + "-damaged";
    if (!FileUtils::Exists(name)) return name;
    int number = 2;
    while (FileUtils::Exists(name + std::to_string(number))) ++number;
    return name + std::to_string(number);
}

}    // namespace

bool& TutorialProgression::Flag(std::string_view key) {
    for (const Field& field : FieldsOf(*this)) {
        // The cast holds only as long as every field of the record is a bool.
        if (field.name == key) return *reinterpret_cast<bool*>(reinterpret_cast<char*>(this) + field.offset);
    }
    throw std::out_of_range("There is no tutorial \"" + std::string(key) + "\"");
}

std::shared_ptr<LevelProfile> GameProfile::GetOrCreateLevelProfile(const Ref<::GameLevel>& gameLevel) {
    if (auto known = Levels.TryGetRow(gameLevel)) return known;
    auto profile = std::make_shared<LevelProfile>();
    // This is the key of the row, so it is set before the row is added.
    profile->GameLevel = gameLevel;
    Levels.Add(profile);
    return profile;
}

void GameProfile::SaveFile(const GameProfile& profile) { FileUtils::SaveObjectToJsonFile(FileName, profile); }

bool GameProfile::FileExists() { return FileUtils::Exists(FileName) || FileUtils::Exists(KeptFileName); }

std::shared_ptr<GameProfile> GameProfile::TryLoadFile() {
    // Each failed round moves one file out of the way, so with both damaged the loop ends after
    // two.
    while (FileExists()) {
        if (!FileUtils::Exists(FileName)) FileUtils::Rename(KeptFileName, FileName);
        // A new object for each try, so that nothing half read from a damaged file gets into the
        // next.
        auto profile = std::make_shared<GameProfile>();
        if (FileUtils::TryLoadIntoObjectFromJsonFile(FileName, *profile)) return profile;
        const std::string name = NameForDamaged();
        Log::Warning("The save file is damaged. It is kept as " + name);
        FileUtils::Rename(FileName, name);
    }
    return nullptr;
}

void GameProfile::KeepFile() {
    if (const auto text = Files::Read(Application::DataFolder() + "/" + FileName)) {
        // Copied as text, which also preserves fields that this version would drop.
        FileUtils::SaveText(KeptFileName, *text);
    }
}

void GameProfile::DeleteFile() {
    // Both have to go, or TryLoadFile would bring the copy back.
    FileUtils::DeleteFile(KeptFileName);
    FileUtils::DeleteFile(FileName);
}
