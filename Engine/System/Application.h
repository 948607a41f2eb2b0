#pragma once
#include <functional>
#include <string>

/// What the program knows of itself and of the machine.
namespace Application {

/// Where saves, preferences and logs lie: a folder for each user, by the platform's convention.
const std::string& DataFolder();
void SetDataFolder(std::string folder);
/// For what can be made anew at any time. Shared by all runs, whatever their data folder.
std::string CacheFolder();
void SetCacheFolder(std::string folder);

std::string Version();
/// With cheats and version labels. Players get none.
bool IsDebugBuild();
/// For tests of what only one kind of build has.
void SetDebugBuild(bool isDebugBuild);

/// False while paused, and from the moment of quitting on.
bool IsPlaying();
/// True while everything is being taken down: nothing new is created then.
bool IsQuitting();
/// The frame loop ends after this frame.
void Quit(int exitCode = 0);
bool WantsToQuit();
int ExitCode();

/// Frames a second, at most. The window keeps to it; the display's own pace is not waited for.
int TargetFrameRate();
void SetTargetFrameRate(int rate);

enum class Connection { None, CarrierNetwork, LocalNetwork };
/// How this machine reaches the internet. Asks nobody out there, so what lies beyond may be down.
Connection InternetConnection();
inline bool IsOnline() { return InternetConnection() != Connection::None; }
/// For tests: in this world it stays like that.
void SetInternetConnection(Connection connection);

/// Shows a page or a file in the program that the system has for it. False if there is none.
bool Open(const std::string& address);
/// What does so. Without a window there is nothing, and nobody who would look.
void SetOpener(std::function<bool(const std::string& address)> opener);

// Called by the window or a test. A pause is told to the game once, and so is its end.
void SetPaused(bool isPaused);
bool IsPaused();
void SetQuitting();

}    // namespace Application
