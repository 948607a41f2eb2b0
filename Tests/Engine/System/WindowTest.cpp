/*
 * Feeds made-up SDL events through the real queue and checks what the window makes of them:
 * touches, pauses, redraws and the wish to quit. The small Tell helpers fill in an event, push it,
 * let the window listen and then run one frame, so each call costs a frame of the world. Results
 * are read from the static Touches and Application afterwards.
 */
#include "Engine/System/Window.h"

#include <SDL2/SDL.h>

#include <set>

#include "Engine/System/Application.h"
#include "Engine/System/Touches.h"
#include "Tests/TestWorld.h"

/// What the system tells the window, as a player at a desk causes it.
class WindowTest : public testing::Test {
protected:
    void Tell(const SDL_Event& event) {
        // SDL_PushEvent wants a pointer to an event that is not const.
        SDL_Event copy = event;
        SDL_PushEvent(&copy);
        // Listen empties the queue into the game; the frame after it brings the touches into view.
        window.Listen(*world.operator->());
        world.Frame();
    }
    void TellMouse(Uint32 type, int x, int y) {
        SDL_Event event{};
        event.type = type;
        // SDL keeps motion and button events in different members of a union. A motion carries the
        // mask of the buttons held, a button event the one button that changed.
        if (type == SDL_MOUSEMOTION) {
            event.motion.state = SDL_BUTTON_LMASK;
            event.motion.x = x;
            event.motion.y = y;
        } else {
            event.button.button = SDL_BUTTON_LEFT;
            event.button.x = x;
            event.button.y = y;
        }
        Tell(event);
    }
    void TellKey(Uint32 type, SDL_Keycode key) {
        SDL_Event event{};
        event.type = type;
        event.key.keysym.sym = key;
        Tell(event);
    }
    void TellWindow(SDL_WindowEventID what) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = Uint8(what);
        Tell(event);
    }

    TestWorld world;
    Window window{{90, 160, false}};
};

TEST_F(WindowTest, MouseAndKeysAreFingers) {
    TellMouse(SDL_MOUSEBUTTONDOWN, 45, 120);
    TellMouse(SDL_MOUSEMOTION, 60, 40);
    TellKey(SDL_KEYDOWN, SDLK_2);
    ASSERT_EQ(Touches::All().size(), 2u);
    // SDL counts y downwards from the top, so 40 in a window 160 high becomes 160 - 40 = 120.
    EXPECT_EQ(Touches::All()[0].position, Vector2(60, 120)) << "from the lower left corner";
    EXPECT_EQ(Touches::All()[1].finger, 1);

    TellKey(SDL_KEYUP, SDLK_2);
    TellMouse(SDL_MOUSEBUTTONUP, 60, 40);
    // A touch that has ended is still listed for one frame, so one more must pass before the list
    // is empty.
    world.Frame();
    EXPECT_TRUE(Touches::All().empty());
}

TEST_F(WindowTest, LosingFocusPausesTheGameAndLetsGoOfEverything) {
    TellWindow(SDL_WINDOWEVENT_FOCUS_GAINED);
    EXPECT_FALSE(Application::IsPaused());
    TellMouse(SDL_MOUSEBUTTONDOWN, 45, 120);
    TellWindow(SDL_WINDOWEVENT_FOCUS_LOST);
    // Two reasons to pause arrive, but the single gain of focus below must be enough to wake the
    // game.
    TellWindow(SDL_WINDOWEVENT_MINIMIZED);
    EXPECT_TRUE(Application::IsPaused());
    TellWindow(SDL_WINDOWEVENT_FOCUS_GAINED);
    EXPECT_FALSE(Application::IsPaused());
    world.Frame();
    EXPECT_TRUE(Touches::All().empty());

    SDL_Event close{};
    close.type = SDL_QUIT;
    Tell(close);
    // Closing the window only records the wish.
    EXPECT_TRUE(Application::WantsToQuit());
}

TEST_F(WindowTest, APausedGameIsDrawnAgainWhenSomethingHadCoveredIt) {
    std::set<std::int64_t> pictures;    // the interface is painted once for each number
    // Gathers frame numbers, so drawing twice under the same number counts once. Each redraw of
    // the paused game therefore needs a new number.
    world->draw = [&] { pictures.insert(Time::Frame()); };
    TellWindow(SDL_WINDOWEVENT_FOCUS_LOST);
    EXPECT_EQ(pictures.size(), 0u);
    TellWindow(SDL_WINDOWEVENT_EXPOSED);
    EXPECT_EQ(pictures.size(), 1u);
    TellWindow(SDL_WINDOWEVENT_SIZE_CHANGED);
    EXPECT_EQ(pictures.size(), 2u);
}
