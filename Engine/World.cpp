/*
 * Sets up one run of the game, steps it frame by frame and shuts it down. Frame moves the clocks
 * first, then input, scene, physics, sequences and tweens, then draws, and destroys last. Pausing
 * and quitting are passed to the scene and the preferences, and the destructor quits if nobody
 * did.
 */
#include "Engine/World.h"

#include <algorithm>
#include <cmath>

#include "Engine/Animation/Animator.h"
#include "Engine/Audio/Voices.h"
#include "Engine/Core/PerWorld.h"
#include "Engine/Core/Random.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Interface/Layout.h"
#include "Engine/Interface/Pointers.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Scene/ContentFiles.h"
#include "Engine/Scene/SceneLife.h"
#include "Engine/System/Application.h"
#include "Engine/System/Preferences.h"
#include "Engine/System/Touches.h"
#include "Engine/Time/Time.h"
#include "Engine/Time/Tween.h"

namespace {

constexpr float LongestFrame = 0.1f;    // after a hitch the game goes on where it was
constexpr double SlowStep = 1.0 / 7;

PerWorld<double> lastSlowStep;

}    // namespace

World::World(const Options& options) {
    // Must come first: a later reset would wipe the simulated date set below.
    PerWorldBase::ResetAll();
    if (!options.dataFolder.empty()) Application::SetDataFolder(options.dataFolder);
    Application::DataFolder();    // where nothing can be saved, it fails now and not as the world ends
    Random::SetSeed(options.seed);
    if (options.date) Time::SimulateDate(*options.date);
    ContentFiles::Start();
}

World::~World() {
    Quit();
    SceneLife::Close();
    ContentFiles::Close();
    PerWorldBase::ResetAll();
}

void World::Frame(float seconds) {
    if (Application::IsPaused()) return;
    Time::Advance(std::min(seconds, LongestFrame));
    Touches::Step();
    Voices::Step();
    Pointers::Step();

    SceneLife::Start();

    // At scale 0 physics stands still, while the rest of the frame goes on.
    if (Time::Delta() > 0) {
        SceneLife::PhysicsTick();
        Sequences::Step(Segment::Physics);
        Physics::Step();
    }

    SceneLife::Tick();
    Sequences::Step(Segment::Frame);
    Sequences::Step(Segment::RealTime);
    // Counts game time and runs at most once a frame, without catching up. At 60 frames a second,
    // 1/7 s makes it every ninth frame.
    if (Time::Now() - *lastSlowStep >= SlowStep) {
        *lastSlowStep = Time::Now();
        Sequences::Step(Segment::Slow);
    }
    // After the ticks and sequences, so a tween made there shows its start in this frame. Ends
    // release waiting sequences, hence the steps for released ones follow.
    Tweens::Step();
    Sequences::StepReleased(Segment::Frame);
    Sequences::StepReleased(Segment::RealTime);
    Animator::StepAll();
    ParticleSystem::StepAll();

    Sequences::Step(Segment::Late);
    SceneLife::LateTick();

    Show();

    Sequences::StepFrameEnd();
    // After drawing, so objects marked in this frame are still in the picture.
    SceneLife::DestroyMarked();
    SceneLife::Bury();
}

void World::DrawAgain() {
    // Counts a frame but adds no time, and works while paused, when Frame returns at once.
    Time::Advance(0);    // what is painted once a frame is painted anew
    Show();
}

void World::Show() {
    Layout::Step();
    Renderer::UpdateVisibility();
    if (draw) draw();
}

void World::Run(double seconds) {
    // Rounds up, so 3.2 frames make 4; the small subtraction keeps 3.0000001 at 3.
    for (int left = int(std::ceil(seconds / FrameTime - 1e-6)); left > 0; --left) Frame();
}

void World::SetPaused(bool isPaused) {
    // Repeated calls end here, and so does any pause after quitting.
    if (isPaused == Application::IsPaused() || Application::IsQuitting()) return;
    Voices::SetPaused(isPaused);
    // Told while the game counts as playing, before a pause as after one.
    if (isPaused) {
        Touches::CancelAll();
        SceneLife::Pause(true);
        Application::SetPaused(true);
        Preferences::Flush();
    } else {
        Application::SetPaused(false);
        SceneLife::Pause(false);
    }
}

void World::Quit() {
    if (Application::IsQuitting()) return;
    // Told before the flag is set, and before saving, so preferences changed in answer are saved,
    // too.
    SceneLife::Quit();
    Application::SetQuitting();
    Preferences::Flush();
}
