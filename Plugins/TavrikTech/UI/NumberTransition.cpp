/*
 * Takes its starting number from the text on activation, then counts to a new one in a sequence
 * that rewrites the text every frame. _number holds the value reached so far, which is where the
 * next Change begins.
 */
#include "Plugins/TavrikTech/UI/NumberTransition.h"

#include "Engine/Interface/Text.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Extenders/SingleExtender.h"

COMPONENT(NumberTransition, {.needs = {&Text::Class()}})

void NumberTransition::OnCreated() { _text = Get<Text>(); }

void NumberTransition::OnActivated() {
    std::string shown = _text->Written();
    // "1,250" is read as 1250, and a text that is no number gives 0.
    std::erase(shown, ',');
    _number = float(Numbers::ToNumber(shown).value_or(0));
}

void NumberTransition::OnDeactivated() {
    // Disabling the component alone lets the count run on to its end.
    if (!sceneObject().IsActive()) _counting.Stop();
}

void NumberTransition::Change(float value) {
    if (sceneObject().IsActive()) _counting.Start(CountSequence(value), this);
}

Sequence NumberTransition::CountSequence(float end) {
    const float start = _number;
    const double startTime = Time::Now();
    for (float elapsed = 0;; elapsed = float(Time::Now() - startTime)) {
        _number = Math::Lerp(start, end, SingleExtender::Range(Speed.At(elapsed), 0, 1));
        _text->SetText(Numbers::Grouped(_number));
        // Tested after the text is set, so the step that passes the curve's end is still shown.
        if (elapsed >= Speed.LastTime()) break;
        co_await NextFrame();
    }
}
