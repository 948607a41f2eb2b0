#pragma once
#include <chrono>
#include <map>

#include "Engine/Core/Math.h"

struct SDL_Window;
union SDL_Event;
class World;
struct Texture;

/// The phone: a window with a surface to draw on, whose mouse and fingers become touches.
class Window {
public:
    struct Options {
        int width = 0, height = 0;    // 0: upright, and as large as fits
        bool isShown = true;          // otherwise there is only the surface
    };
    /// Without a display it is not shown. Throws a std::runtime_error if nothing can be drawn at all.
    explicit Window(const Options& options);
    Window(const Window&) = delete;
    ~Window();

    bool IsShown() const { return _isShown; }
    /// For the title bar, and wherever else the system lists its windows.
    void SetIcon(const Texture& picture);
    /// What the system and the player have done since the last call. Waits for more while the game is paused.
    void Listen(World& world);
    /// The player has asked for the frame times (F3).
    bool ShowsTimes() const { return _showsTimes; }
    /// Puts what was drawn on the screen, and sleeps until the next frame is due.
    void Present();

private:
    void Hear(const SDL_Event& event, World& world);
    void HearFinger(const SDL_Event& event);
    void HearKey(const SDL_Event& event);
    /// From the window's points to pixels from the lower left.
    Vector2 ToPixels(float x, float y) const;
    void TakeSize();

    SDL_Window* _window = nullptr;
    void* _context = nullptr;
    bool _isShown = false, _showsTimes = false;
    bool _isStale = false;    // the system has lost some of the picture
    Vector2 _mouse{0};
    std::chrono::steady_clock::time_point _nextFrame;
    std::map<long, int> _fingers;    // those of a touch screen, by the system's name for them
};
