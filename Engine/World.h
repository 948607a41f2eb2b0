#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

/// One run of the game: all that changes lives as long as this. There is one at a time; a second one on the same data
/// folder is a restart.
///
///     World world({.dataFolder = folder, .date = NewYear});
///     world.Run(2.5);    // seconds, as fast as the machine allows
class World {
public:
    struct Options {
        std::string dataFolder;    // empty: the player's own
        std::uint64_t seed = 1;
        std::optional<std::int64_t> date;    // set: the date is simulated and moves with the frames
    };
    static constexpr float FrameTime = 1.0f / 60;

    explicit World(const Options& options);
    World(const World&) = delete;
    ~World();

    /// One frame, in its fixed order. Nothing happens while the application is paused.
    void Frame(float seconds = FrameTime);
    void Run(double seconds);
    /// For a paused game whose picture was lost.
    void DrawAgain();

    /// Draws what there is to see, before the frame's last steps. Unset where nobody looks.
    std::function<void()> draw;

    // What the system tells an application. Each is passed on once.
    void SetPaused(bool isPaused);
    /// Tells everybody, and saves the preferences. The destructor does it if nobody did.
    void Quit();

private:
    void Show();
};
