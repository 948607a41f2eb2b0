#include "Engine/System/Application.h"

#include <cstdlib>
#include <filesystem>

#include "Engine/Core/PerWorld.h"

namespace {

struct State {
    std::string dataFolder;
    bool isPaused = false, isQuitting = false, wantsToQuit = false;
    int exitCode = 0;
};
PerWorld<State> state;

std::string UserFolder() {
    const auto variable = [](const char* name) { return std::getenv(name) ? std::string(std::getenv(name)) : ""; };
    std::string base = variable("XDG_DATA_HOME");
    if (base.empty()) base = variable("HOME").empty() ? "." : variable("HOME") + "/.local/share";
    return base + "/Tidewright";
}

}    // namespace

namespace Application {

const std::string& DataFolder() {
    if (state->dataFolder.empty()) SetDataFolder(UserFolder());
    return state->dataFolder;
}

void SetDataFolder(std::string folder) {
    std::filesystem::create_directories(folder);
    state->dataFolder = std::move(folder);
}

std::string Version() { return GAME_VERSION; }

bool IsDebugBuild() {
#ifdef NDEBUG
    return false;
#else
    return true;
#endif
}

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

}    // namespace Application
