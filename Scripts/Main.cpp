/*
 * Parses the options, builds a Session and runs it frame by frame until a signal, the application
 * or the frame count ends it. The session claims the data folder, opens window and drawing if they
 * are needed, and loads the start scene. The world calls back into Draw for its picture. A counted
 * run has a fixed seed and a fixed time step. Errors from anywhere in this end up in main, which
 * turns them into exit codes.
 */
#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <iostream>
#include <optional>
#include <span>
#include <stdexcept>
#include <utility>

#include "Engine/Audio/Voices.h"
#include "Engine/Graphics/Draw/Drawing.h"
#include "Engine/Graphics/Images.h"
#include "Engine/Graphics/Models/Model.h"
#include "Engine/Interface/FrameTimes.h"
#include "Engine/Scene/Content.h"
#include "Engine/System/Application.h"
#include "Engine/System/Files.h"
#include "Engine/System/Options.h"
#include "Engine/System/Screen.h"
#include "Engine/System/TouchFile.h"
#include "Engine/System/Window.h"
#include "Engine/Time/Time.h"
#include "Engine/World.h"
#include "Scripts/Game/Map/GameLevel.h"

namespace {

constexpr int UsageError = 2;

// A signal handler may write this type. Play looks at it between frames, so the current frame is
// finished and the world still quits in order.
volatile std::sig_atomic_t isAskedToEnd = false;

/// Whoever ends the game from outside, or closes the terminal that it was started from, loses nothing.
void ListenToSystem() {
    for (const int signal : {SIGINT, SIGTERM, SIGHUP}) {
        // A signal that was ignored before, as nohup does with SIGHUP, goes back to being ignored.
        if (std::signal(signal, [](int) { isAskedToEnd = true; }) == SIG_IGN) std::signal(signal, SIG_IGN);
    }
    std::signal(SIGPIPE, SIG_IGN);    // nobody reads what it prints any more
}

/// The game from its first frame to its last.
class Session {
public:
    explicit Session(const Options& options)
        : _options(options), _world({.dataFolder = options.dataFolder, .seed = Seed(), .date = Date()}) {
        if (!Files::Claim(Application::DataFolder())) {
            // Each would save over what the other has reached.
            throw std::runtime_error("The game is running already, with the data in " + Application::DataFolder());
        }
        if (options.width) Screen::SetSize(options.width, options.height);
        if (!options.touches.empty()) _touches.emplace(options.touches);
        // Headless without a picture skips all this, and _window, _drawing and _times stay empty.
        // Headless with a picture gets a window that is not shown.
        if (!options.isHeadless || !options.picture.empty()) {
            // A picture of a given frame needs no window.
            const bool isShown = !options.isHeadless && !(options.frames && !options.picture.empty());
            _window.emplace(Window::Options{options.width, options.height, isShown});
            _drawing.emplace(Drawing::Options{.isFine = !isShown});
            _times.emplace();
            if (isShown) Voices::OpenDevice();
            _window->SetIcon(*Images::Load("Icons/Portraits/Kit.png"));
            // The callback keeps this session's address, so the session must stay where it was
            // built.
            _world.draw = [this] { Draw(); };
            GameLevel::Loaded->Add({nullptr, [](const GameLevel& island) { Model::PrepareAll(island.sceneObject()); }});
        }
        // All there is: a mistake in it shows before the game begins.
        Content::Load<SceneObject>("Moulds/[GAME-RESOURCES]");
        Instantiate(Content::Load<SceneObject>("Start"));
    }

    int Play() {
        while (!isAskedToEnd && !Application::WantsToQuit() && _frame != _options.frames) {
            if (_window) _window->Listen(_world);
            if (Application::IsPaused()) continue;
            // Touches go by frame number, not by time, and come before the world's frame.
            if (_touches) _touches->Step(_frame);
            // The fixed step makes a counted run independent of how fast the machine is.
            _world.Frame(_options.frames ? World::FrameTime : SecondsSinceLastFrame());
            ++_frame;
        }
        // Asking for a picture made the constructor create _drawing, even when headless.
        if (!_options.picture.empty()) Images::Save(_drawing->Picture(), _options.picture);
        _world.Quit();
        return Application::ExitCode();
    }

private:
    using Clock = std::chrono::steady_clock;

    // A counted run is the same each time; the player's is not.
    std::uint64_t Seed() const { return _options.frames ? 1 : std::uint64_t(Clock::now().time_since_epoch().count()); }
    std::optional<std::int64_t> Date() const {
        return _options.frames ? std::optional(Time::UtcTicks()) : std::nullopt;
    }

    void Draw() {
        // _frame grows only after the world's frame, so of 3 frames the last is drawn while _frame
        // is 2.
        const bool isLast = _frame + 1 == _options.frames;
        // Without a count nobody can tell which frame is the last, so a hidden window draws each
        // one.
        if (!_window->IsShown() && _options.frames && !isLast) return;    // nobody sees it
        _times->Show(_window->ShowsTimes() ? Report() : "");
        const Clock::time_point start = Clock::now();
        _drawing->Frame();
        // Taken before presenting, so that the time spent there is not counted as drawing.
        _milliseconds = std::chrono::duration<float, std::milli>(Clock::now() - start).count();
        if (!_window->IsShown()) return;
        _drawing->Present();
        _window->Present();
    }

    /// Of the frame before.
    std::string Report() const {
        const Drawing::Stats& stats = _drawing->LastStats();
        char text[160];
        // The floor of 0.001 s prevents a division by zero and limits the display to 1000 frames a
        // second.
        std::snprintf(text, sizeof(text), "%.1f ms to draw, %.0f frames a second\n%d + %d draws, %ld triangles",
                      double(_milliseconds), 1 / double(std::max(Time::RealDelta(), 0.001f)), stats.draws,
                      stats.shadowDraws, stats.triangles);
        return text;
    }

    float SecondsSinceLastFrame() {
        const Clock::time_point now = Clock::now();
        // The exchange stores the new time and hands back the old one. _lastFrame is first set
        // before the constructor's body runs, so the first result includes the loading.
        return std::chrono::duration<float>(now - std::exchange(_lastFrame, now)).count();
    }

    // The order matters: Seed and Date read _options while _world is being built. Destruction runs
    // backwards, so the drawing goes before the window, and both before the world.
    const Options _options;
    World _world;
    std::optional<Window> _window;
    std::optional<Drawing> _drawing;
    std::optional<FrameTimes> _times;
    float _milliseconds = 0;
    std::optional<TouchFile> _touches;
    int _frame = 0;
    Clock::time_point _lastFrame = Clock::now();
};

}    // namespace

int main(int count, char** arguments) {
    try {
        const Options options = Options::Parse(std::span(arguments + 1, std::size_t(count - 1)));
        if (options.wantsHelp) {
            std::cout << Options::Help();
            return 0;
        }
        // Done before the session is built, so a request to end during loading is kept: no frame
        // runs, but the world still quits.
        ListenToSystem();
        return Session(options).Play();
    } catch (const OptionError& error) {
        std::cerr << error.what() << "\n";
        // Wrong options give 2 and other failures 1, so that a script can tell them apart.
        return UsageError;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
