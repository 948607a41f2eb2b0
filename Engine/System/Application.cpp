#include "Engine/System/Application.h"

#include <SDL.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <sstream>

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

/// Looks for a route to everywhere in one of the kernel's tables, whose columns these are.
bool LeadsOut(const char* table, std::size_t device, std::size_t destination) {
    std::ifstream file(table);
    for (std::string line; std::getline(file, line);) {
        std::istringstream words(line);
        const std::vector<std::string> columns{std::istream_iterator<std::string>(words), {}};
        if (columns.size() <= std::max(device, destination) || columns[device] == "lo") continue;
        if (columns[destination].find_first_not_of('0') == std::string::npos) return true;
    }
    return false;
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

bool IsOnline() { return LeadsOut("/proc/net/route", 0, 1) || LeadsOut("/proc/net/ipv6_route", 9, 0); }

bool Open(const std::string& address) { return !address.empty() && SDL_OpenURL(address.c_str()) == 0; }

}    // namespace Application
