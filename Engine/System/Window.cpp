/*
 * Opens an SDL window, or only an offscreen surface, with an OpenGL ES context, and translates
 * system events for the rest of the engine. Listen drains the event queue through Hear, which
 * passes mouse, keys and fingers on to Touches as pixels from the lower left, and tells the world
 * of lost and regained focus. TakeSize keeps Screen in step with the surface, and the conversions
 * rely on that size. Present ends a frame and sets the pace.
 */
#include "Engine/System/Window.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <stdexcept>
#include <thread>
#include <utility>

#include "Engine/Core/Log.h"
#include "Engine/Graphics/Texture.h"
#include "Engine/System/Application.h"
#include "Engine/System/Screen.h"
#include "Engine/System/Touches.h"
#include "Engine/World.h"

namespace {

constexpr float PartOfDisplay = 0.88f;
constexpr int PauseWait = 100;    // milliseconds
constexpr SDL_Keycode FirstFingerKey = SDLK_2, LastFingerKey = SDLK_5;

// Returns whether a window can be shown. A wish that cannot be met falls back to the offscreen
// driver with a warning; only if that fails too does it throw.
bool Start(bool wantsDisplay) {
    // Where there is no display, the library may choose that driver by itself.
    constexpr const char* NoDisplay = "offscreen";
    if (wantsDisplay && SDL_Init(SDL_INIT_VIDEO) == 0 && std::string(SDL_GetCurrentVideoDriver()) != NoDisplay) {
        return true;
    }
    if (wantsDisplay) Log::Warning("There is no display: the game runs without a window");
    SDL_SetHint(SDL_HINT_VIDEODRIVER, NoDisplay);
    if (SDL_Init(SDL_INIT_VIDEO) != 0) throw std::runtime_error(std::string("Nothing can be drawn: ") + SDL_GetError());
    return false;
}

/// As large as fits the display, and as narrow as a phone.
int FittingHeight() {
    SDL_Rect display;
    if (SDL_GetDisplayUsableBounds(0, &display) != 0) return Screen::DefaultHeight;
    // On a usable area of 1920 x 1080 the height is min(1080, 3413) * 0.88, cut to 950, and the
    // constructor derives a width of 534 from it.
    return int(float(std::min(display.h, display.w * Screen::DefaultHeight / Screen::DefaultWidth)) * PartOfDisplay);
}

}    // namespace

Window::Window(const Options& options) : _isShown(Start(options.isShown)) {
    // SDL reads these attributes when it creates the window and the context, so they have to be
    // set before.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);

    const int height = options.height ? options.height : _isShown ? FittingHeight() : Screen::DefaultHeight;
    const int width = options.width ? options.width : height * Screen::DefaultWidth / Screen::DefaultHeight;
    const unsigned flags = SDL_WINDOW_OPENGL | (_isShown ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : 0);
    _window = SDL_CreateWindow("Tidewright", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
    if (_window) _context = SDL_GL_CreateContext(_window);
    // The context stays null if either call failed, so one test covers both.
    if (!_context) {
        // Copied before SDL_Quit, which may clear the message. The clean-up stands here because a
        // constructor that throws never reaches its destructor.
        const std::string reason = SDL_GetError();
        SDL_Quit();
        throw std::runtime_error("Nothing can be drawn: " + reason);
    }
    if (_isShown) {
        // Swapping does not wait for the display; the sleep in Present alone holds the frame rate.
        SDL_GL_SetSwapInterval(0);
        Application::SetOpener([](const std::string& address) { return SDL_OpenURL(address.c_str()) == 0; });
    }
    TakeSize();
}

Window::~Window() {
    SDL_GL_DeleteContext(_context);
    SDL_DestroyWindow(_window);
    SDL_Quit();
}

void Window::SetIcon(const Texture& picture) {
    // The surface made from these bytes only points to them, so they have to live until it is
    // freed.
    std::vector<std::uint8_t> pixels = picture.read ? picture.read() : picture.pixels;
    SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), picture.width, picture.height, 32,
                                                           picture.width * picture.channels, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(_window, icon);
    SDL_FreeSurface(icon);
}

void Window::TakeSize() {
    int width, height;
    // The surface may have more pixels than the window has points on a dense display, hence not
    // SDL_GetWindowSize.
    SDL_GL_GetDrawableSize(_window, &width, &height);
    Screen::SetSize(width, height);
}

Vector2 Window::ToPixels(float x, float y) const {
    int width, height;
    SDL_GetWindowSize(_window, &width, &height);
    // In a window of 540 x 960 points with 1080 x 1920 pixels, the point (270, 240) becomes (540,
    // 1440).
    return Vector2(x / float(width), 1 - y / float(height)) * Screen::Size();
}

void Window::Listen(World& world) {
    SDL_Event event;
    // The wait takes the event off the queue, so it has to be heard here; the loop below sees only
    // those after it.
    if (Application::IsPaused() && SDL_WaitEventTimeout(&event, PauseWait)) Hear(event, world);
    while (SDL_PollEvent(&event)) Hear(event, world);
    if (std::exchange(_isStale, false) && Application::IsPaused()) world.DrawAgain();    // no frame would
}

void Window::Hear(const SDL_Event& event, World& world) {
    switch (event.type) {
        case SDL_QUIT: Application::Quit(); break;
        case SDL_WINDOWEVENT:
            switch (event.window.event) {
                case SDL_WINDOWEVENT_FOCUS_LOST:
                case SDL_WINDOWEVENT_MINIMIZED: world.SetPaused(true); break;
                case SDL_WINDOWEVENT_FOCUS_GAINED: world.SetPaused(false); break;
                // A new size also leaves the old picture stale.
                case SDL_WINDOWEVENT_SIZE_CHANGED: TakeSize(); [[fallthrough]];
                case SDL_WINDOWEVENT_EXPOSED: _isStale = true; break;
            }
            break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            // A held key repeats its down event, which would press the same finger again and
            // again.
            if (!event.key.repeat) HearKey(event);
            break;
        case SDL_MOUSEMOTION:
            // SDL also reports touches as mouse events. HearFinger deals with the originals, so
            // the copies are skipped here and below.
            if (event.motion.which == SDL_TOUCH_MOUSEID) break;
            // Kept even with no button held, because the finger keys press at this place.
            _mouse = ToPixels(float(event.motion.x), float(event.motion.y));
            if (event.motion.state & SDL_BUTTON_LMASK) Touches::Move(0, _mouse);
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) break;
            _mouse = ToPixels(float(event.button.x), float(event.button.y));
            (event.type == SDL_MOUSEBUTTONDOWN ? Touches::Press : Touches::Release)(0, _mouse);
            break;
        case SDL_MOUSEWHEEL: Touches::TurnWheel(event.wheel.preciseY); break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: HearFinger(event); break;
    }
}

void Window::HearFinger(const SDL_Event& event) {
    const long name = long(event.tfinger.fingerId);
    if (event.type == SDL_FINGERDOWN) {
        // Takes the lowest number not in use: with 0 and 2 down, a new finger becomes 1.
        int free = 0;
        while (std::any_of(_fingers.begin(), _fingers.end(), [&](const auto& f) { return f.second == free; })) ++free;
        _fingers[name] = free;
    }
    const auto finger = _fingers.find(name);
    if (finger == _fingers.end()) return;
    // SDL gives touch places as parts of the window from its upper left, so ToPixels is not
    // needed.
    const Vector2 place = Vector2(event.tfinger.x, 1 - event.tfinger.y) * Screen::Size();
    if (event.type == SDL_FINGERDOWN) Touches::Press(finger->second, place);
    if (event.type == SDL_FINGERMOTION) Touches::Move(finger->second, place);
    if (event.type == SDL_FINGERUP) {
        Touches::Release(finger->second, place);
        _fingers.erase(finger);
    }
}

void Window::HearKey(const SDL_Event& event) {
    const bool isDown = event.type == SDL_KEYDOWN;
    const SDL_Keycode key = event.key.keysym.sym;
    // Keys 2 to 5 become fingers 1 to 4, which leaves 0 to the mouse.
    if (key >= FirstFingerKey && key <= LastFingerKey) {
        (isDown ? Touches::Press : Touches::Release)(key - FirstFingerKey + 1, _mouse);
    }
    if (key == SDLK_F3 && isDown) _showsTimes = !_showsTimes;
}

void Window::Present() {
    SDL_GL_SwapWindow(_window);
    // A late frame does not hurry those after it.
    const std::chrono::nanoseconds frame = std::chrono::seconds(1);
    // At 50 frames a second the step is 20 ms. If the last frame was due at 100 ms and it is now
    // 130, this gives 130 instead of 120: no sleep, and the next is due at 150.
    _nextFrame = std::max(_nextFrame + frame / Application::TargetFrameRate(), std::chrono::steady_clock::now());
    std::this_thread::sleep_until(_nextFrame);
}
