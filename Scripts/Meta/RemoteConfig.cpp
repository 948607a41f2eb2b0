/*
 * Waits until settings can be read, then applies them once to the popup that asks for a rating.
 * The base class decides what is applied, and a derived class supplies the values by key. The
 * dummy looks them up in its list and logs each one it finds.
 */
#include "Scripts/Meta/RemoteConfig.h"

#include <sstream>

#include "Engine/Core/Log.h"
#include "Engine/System/Application.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIAppRatingRequestPopup.h"

COMPONENT(RemoteConfig)
COMPONENT(DummyRemoteConfig)

namespace {

void Write(LogType type, const std::string& text) {
    Log::Write({.text = RemoteConfig::LogPrefix + text, .type = type});
}

}    // namespace

void RemoteConfig::OnStarted() { ::Run(ApplySequence(), this); }

Sequence RemoteConfig::ApplySequence() {
    co_await Until([this] { return IsReady(); });
    Write(LogType::Log, "Ready");
    ApplyConfig();
}

// The popup's own state is the fallback, so a missing key changes nothing. The check of the
// version comes second, because it must win over "rateme_enabled".
void RemoteConfig::ApplyConfig() {
    UIAppRatingRequestPopup& popup = GameUI::Instance().Screen<UIAppRatingRequestPopup>();
    popup.Enabled = GetValue("rateme_enabled", popup.Enabled);
    // Nobody who reviews this version for a store is asked to rate it.
    if (GetValue("review_mode", std::string()) == Application::Version()) popup.Enabled = false;
    Write(LogType::Log, "Config applied");
}

// The first pair with the key wins. The pointer leads into the list, and null tells a missing key
// from an empty value.
const std::string* DummyRemoteConfig::Find(std::string_view key) const {
    for (const KeyValuePair& pair : _testConfig) {
        if (pair.Key != key) continue;
        Write(LogType::Log, pair.Key + " = \"" + pair.Value + "\"");
        return &pair.Value;
    }
    return nullptr;
}

std::string DummyRemoteConfig::GetValue(std::string_view key, const std::string& otherwise) const {
    const std::string* value = Find(key);
    return value ? *value : otherwise;
}

bool DummyRemoteConfig::GetValue(std::string_view key, bool otherwise) const {
    const std::string* value = Find(key);
    if (!value) return otherwise;
    std::string word, more;
    // Splits at spaces: " True " leaves the second word empty and is accepted, "true false" is
    // not. An empty value gives no word and ends as an error.
    std::istringstream(*value) >> word >> more;
    // The cast is needed because tolower is undefined for negative characters.
    for (char& letter : word) letter = char(std::tolower(static_cast<unsigned char>(letter)));
    if (more.empty() && (word == "true" || word == "false")) return word == "true";
    Write(LogType::Error, "Error on bool value \"" + *value + "\": it is neither True nor False");
    return otherwise;
}
