/*
 * OverTime turns the time since activation into a part of Duration and hands it to Show. Derived
 * components supply Show and the clock: colour runs on real time, size on game time. Sprite
 * opacity stands apart, as a sequence that reads its curve by the game clock and not from its own
 * start.
 */
#include "Plugins/TavrikTech/FX/OverTime.h"

#include <algorithm>
#include <cmath>

#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/Interface/Image.h"
#include "Engine/Interface/Text.h"
#include "Engine/Time/Time.h"

COMPONENT(OverTime)
COMPONENT(ColorOverTime)
COMPONENT(SizeOverTime)
COMPONENT(SpriteOpacityOverTime, {.needs = {&SpriteRenderer::Class()}})

void OverTime::Tick() {
    const double elapsed = Now() - _startTime;
    if (elapsed > Duration) {
        if (!Loop) return SetEnabled(false);
        // Moves the start on by whole rounds, so the rhythm holds even after a long frame. With a
        // Duration of 5 and 12 elapsed it moves by 10, and the part is 0.4.
        _startTime += Duration * std::floor(elapsed / Duration);
    }
    Show(float(Now() - _startTime) / Duration);
}

void ColorOverTime::OnCreated() {
    _spriteRenderer = Get<SpriteRenderer>();
    if (_spriteRenderer) {
        _startColor = _spriteRenderer->Color();
        return;
    }
    _graphic = Get<Image>();
    if (!_graphic) {
        _graphic = Get<Text>();
        _isText = true;
    }
    // With nothing to colour the component removes itself, and the return keeps the lines below
    // from a null graphic.
    if (!_graphic) return DestroyNow(this);
    _startColor = _graphic->Color();
    if (_isText) _graphic->SetColor({});    // the tint alone colours it
}

void ColorOverTime::SetColor(const Color& color) {
    if (_spriteRenderer) {
        _spriteRenderer->SetColor(color);
    } else if (_graphic && _isText) {
        _graphic->SetTint(color);
    } else if (_graphic) {
        _graphic->SetColor(color);
    }
}

double ColorOverTime::Now() const { return Time::RealNow(); }

void ColorOverTime::Show(float part) {
    // With three colours a part of 0.75 gives place 1.5, halfway between the second and the third.
    const float place = part * float(Gradient.size() - 1);
    // At part 1 the index is the last one, and the next colour is then held to the last as well.
    const std::size_t index = std::min(std::size_t(place), Gradient.size() - 1);
    const Color& next = Gradient[std::min(index + 1, Gradient.size() - 1)];
    SetColor(Color::Mix(Gradient[index], next, place - float(index)));
}

double SizeOverTime::Now() const { return Time::Now(); }

void SpriteOpacityOverTime::OnActivated() {
    if (_opacityOverTime.Keys().empty()) {
        SetEnabled(false);
    } else {
        _opacity.Start(OpacitySequence(), this);
    }
}

Sequence SpriteOpacityOverTime::OpacitySequence() {
    const Ref<SpriteRenderer> sprite = Get<SpriteRenderer>();
    const Color color = sprite->Color();
    const float offset = _startOffsetRatio * _opacityOverTime.LastTime();
    // Runs until OnDeactivated stops it. The colour was read once before the loop, so each step
    // writes that colour back with a new alpha.
    while (true) {
        sprite->SetColor(color.WithAlpha(_opacityOverTime.At(offset + float(Time::Now()))));
        co_await Seconds(0.1);
    }
}
