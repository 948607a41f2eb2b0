/*
 * Keeps the program's settings and run state for each world, and works out from the system what
 * nobody has set. The data folder is chosen at its first use and checked for writing, while the
 * cache folder is worked out anew at each call until one is set. Leaving takes two separate flags:
 * Quit records a wish and an exit code, and SetQuitting marks that the taking down has begun.
 */
#include "Engine/System/Application.h"

#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <optional>
#include <sstream>
#include <stdexcept>

#include "Engine/Core/Log.h"
#include "Engine/Core/PerWorld.h"

namespace {

struct State {
    std::string dataFolder, cacheFolder;
    bool isDebugBuild = DEBUG_BUILD, isPaused = false, isQuitting = false, wantsToQuit = false;
    int exitCode = 0, targetFrameRate = 60;
    std::optional<Application::Connection> connection;
    std::function<bool(const std::string&)> opener;
};
PerWorld<State> state;

/// Where the variable says, or at the usual place in the user's home.
std::string UserFolder(const char* variable, const char* usual) {
    // A string must not be made from the null that getenv gives for an unset variable. Unset and
    // empty thus count the same.
    const auto value = [](const char* name) { return std::getenv(name) ? std::string(std::getenv(name)) : ""; };
    std::string base = value(variable);
    // With HOME=/home/me and no variable, data goes to /home/me/.local/share/Tidewright. Without
    // HOME it goes below the current folder.
    if (base.empty()) base = value("HOME").empty() ? "." : value("HOME") + usual;
    return base + "/Tidewright";
}

/// The device that leads everywhere, by one of the kernel's tables, whose columns these are. Empty if there is none.
std::string DeviceOut(const char* table, std::size_t device, std::size_t destination) {
    std::ifstream file(table);
    for (std::string line; std::getline(file, line);) {
        std::istringstream words(line);
        const std::vector<std::string> columns{std::istream_iterator<std::string>(words), {}};
        if (columns.size() <= std::max(device, destination) || columns[device] == "lo") continue;
        // A destination of zeros only is the default route. The heading of the IPv4 table fails
        // this test by its letters, so it needs no skipping.
        if (columns[destination].find_first_not_of('0') == std::string::npos) return columns[device];
    }
    return "";
}

}    // namespace

namespace Application {

const std::string& DataFolder() {
    // Throws like SetDataFolder if the usual folder can't be made or written to.
    if (state->dataFolder.empty()) SetDataFolder(UserFolder("XDG_DATA_HOME", "/.local/share"));
    // At any time: somebody may have removed it during the game. Whoever writes there will tell if it fails.
    std::error_code ignored;
    std::filesystem::create_directories(state->dataFolder, ignored);
    return state->dataFolder;
}

void SetDataFolder(std::string folder) {
    // Or else nobody could save, and would learn it too late.
    std::filesystem::create_directories(folder);
    // Creating a file in a folder takes both rights, writing and entering. The state changes only
    // after this test, so a refused folder leaves the old one in force.
    if (access(folder.c_str(), W_OK | X_OK) != 0) throw std::runtime_error("Nothing can be saved in " + folder);
    state->dataFolder = std::move(folder);
}

std::string CacheFolder() {
    return state->cacheFolder.empty() ? UserFolder("XDG_CACHE_HOME", "/.cache") : state->cacheFolder;
}
void SetCacheFolder(std::string folder) { state->cacheFolder = std::move(folder); }

std::string Version() { return GAME_VERSION; }

bool IsDebugBuild() { return state->isDebugBuild; }
void SetDebugBuild(bool isDebugBuild) { state->isDebugBuild = isDebugBuild; }

// Still true after Quit alone: the current frame is played to its end, until SetQuitting is
// called.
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

int TargetFrameRate() { return state->targetFrameRate; }
void SetTargetFrameRate(int rate) { state->targetFrameRate = rate; }

Connection InternetConnection() {
    // A connection that was set wins, and the tables aren't read.
    if (state->connection) return *state->connection;
    std::string device = DeviceOut("/proc/net/route", 0, 1);
    if (device.empty()) device = DeviceOut("/proc/net/ipv6_route", 9, 0);
    if (device.empty()) return Connection::None;
    // Mobile modems show up as wwan0 or ppp0, for instance; wlan0 and eth0 count as local.
    const bool isModem = device.starts_with("ww") || device.starts_with("ppp");
    return isModem ? Connection::CarrierNetwork : Connection::LocalNetwork;
}
void SetInternetConnection(Connection connection) { state->connection = connection; }

bool Open(const std::string& address) {
    // The order matters: an empty address never reaches the opener, and calling an empty
    // std::function would throw.
    const bool isShown = !address.empty() && state->opener && state->opener(address);
    if (!isShown) Log::Info(address.empty() ? "There is no page to open yet" : "Nothing here can open " + address);
    return isShown;
}
void SetOpener(std::function<bool(const std::string&)> opener) { state->opener = std::move(opener); }

}    // namespace Application
