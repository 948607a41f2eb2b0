#include "Engine/System/Application.h"

#include <SDL.h>

#include <cstdlib>
#include <filesystem>

#include "Engine/Core/PerWorld.h"

namespace {

struct State {
    std::string dataFolder;
    bool isDebugBuild = DEBUG_BUILD, isPaused = false, isQuitting = false, wantsToQuit = false;
    int exitCode = 0;
};
PerWorld<State> state;

/// Where the variable says, or at the usual place in the user's home.
std::string UserFolder(const char* variable, const char* usual) {
    const auto value = [](const char* name) { return std::getenv(name) ? std::string(std::getenv(name)) : ""; };
    std::string base = value(variable);
    if (base.empty()) base = value("HOME").empty() ? "." : value("HOME") + usual;
    return base + "/Tidewright";
}

}    // namespace

namespace Application {

const std::string& DataFolder() {
    if (state->dataFolder.empty()) SetDataFolder(UserFolder("XDG_DATA_HOME", "/.local/share"));
    return state->dataFolder;
}

void SetDataFolder(std::string folder) {
    std::filesystem::create_directories(folder);
    state->dataFolder = std::move(folder);
}

std::string CacheFolder() { return UserFolder("XDG_CACHE_HOME", "/.cache"); }

std::string Version() { return GAME_VERSION; }

bool IsDebugBuild() { return state->isDebugBuild; }
void SetDebugBuild(bool isDebugBuild) { state->isDebugBuild = isDebugBuild; }

bool IsPlaying() { return !state->isPaused && !state->isQuitting; }
bool IsQuitting() { return state->isQuitting; }
bool IsPaused() { return state->isPaused; }
void SetPaused(bool isPaused) { state->isPaused = isPaused; }
void SetQuitting() { state->isQuitting = true; }

void Quit(int exitCode) {
    state->wantsToQuit = true;
    state->exitCode = exitCode;
}
bool WantsToQuit() { return state->wantsToQuit; }
int ExitCode() { return state->exitCode; }

bool Open(const std::string& address) { return !address.empty() && SDL_OpenURL(address.c_str()) == 0; }

}    // namespace Application
