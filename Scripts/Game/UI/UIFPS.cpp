/*
 * Averages the frame rate over each interval and writes it into the Text on the same object,
 * coloured by how good it is. Outside debug builds the whole object is switched off at the start.
 */
#include "Scripts/Game/UI/UIFPS.h"

#include <cstdio>

#include "Engine/Core/Numbers.h"
#include "Engine/Interface/Text.h"
#include "Engine/System/Application.h"
#include "Engine/Time/Time.h"

COMPONENT(UIFPS, {.needs = {&Text::Class()}})

namespace {

constexpr float TooFew = 10, Few = 30;
const Color Red{1, 0, 0}, Yellow{1, 235 / 255.0f, 4 / 255.0f}, White{1, 1, 1};

}    // namespace

void UIFPS::OnStarted() {
    _timeleft = UpdateInterval;
    _fpsText = Get<Text>();
    if (!Application::IsDebugBuild()) sceneObject().SetActive(false);
}

void UIFPS::Tick() {
    _timeleft -= Time::Delta();
    // The scale takes the game's speed out again: at double speed, a frame of 0.02 real seconds
    // has a delta of 0.04, and 2 / 0.04 gives 50.
    _accum += Time::Scale() / Time::Delta();
    ++_frames;
    if (_timeleft > 0) return;
    // It is no number after a pause, in which no time went by.
    if (const float rate = _accum / float(_frames); !std::isnan(rate)) Show(rate);
    _timeleft = UpdateInterval;
    _accum = 0;
    _frames = 0;
}

void UIFPS::Show(float rate) {
    char text[32];
    std::snprintf(text, sizeof(text), "FPS: %02d", Numbers::ToInt(double(rate) + 0.5));
    _fpsText->SetText(text);
    // Exactly 10 is yellow already, and exactly 30 white.
    _fpsText->SetColor(rate < TooFew ? Red : rate < Few ? Yellow : White);
}
