/*
 * Shows progress as a filled icon with a text beside it. The text follows the percentage until
 * SetProgressTxt replaces it and clears AutomaticRefreshTxt; the icon goes on following
 * SetPercent. UIEtaDuration builds on this to show a time instead.
 */
#include "Scripts/Game/UI/WorldSpace/UIEtaProgress.h"

#include "Engine/Interface/Image.h"
#include "Engine/Interface/Text.h"
#include "Engine/Time/Tween.h"

COMPONENT(UIEtaProgress)
COMPONENT(UIEtaDuration)

namespace {
constexpr float SpringTime = 0.25f, SmallScale = 0.7f;
}

void UIEtaProgress::SetPercent(float percent) {
    _progressIcon->SetFillAmount(percent);
    if (AutomaticRefreshTxt) _progressTxt->SetText(std::to_string(Numbers::RoundToInt(percent * 100)) + "%");
}

void UIEtaProgress::SpringUp(float delay) {
    // Reading the scale in the middle of a running spring would take a smaller size for the full
    // one.
    _springing.Complete();    // it has its own size again
    const Vector3 size = sceneObject().LocalScale();
    const auto grow = [this, size](float part) {
        // Part 0 hides it entirely, and growth then starts at 0.7 of its size; OutBack carries it
        // a little beyond 1 before it settles.
        sceneObject().SetLocalScale(part > 0 ? size * std::lerp(SmallScale, 1.0f, part) : Vector3(0));
    };
    _springing = TweenTo<float>(this, {}, grow, 1, SpringTime).From(0.0f).SetDelay(delay).SetEase(Ease::OutBack);
}

const std::string& UIEtaProgress::ProgressTxt() const { return _progressTxt->Written(); }

void UIEtaProgress::SetProgressTxt(const std::string& text) {
    _progressTxt->SetText(text);
    AutomaticRefreshTxt = false;
}

void UIEtaDuration::SetDuration(int timeInSeconds) {
    // 3725 seconds give "1h 02m", 125 give "02m 05s" and 45 give "45s".
    const int seconds = timeInSeconds % 60, minutes = timeInSeconds / 60 % 60, hours = timeInSeconds / 3600 % 24;
    const auto twoDigits = [](int value) { return (value < 10 ? "0" : "") + std::to_string(value); };
    if (hours >= 1) {
        SetProgressTxt(std::to_string(hours) + "h " + twoDigits(minutes) + "m");
    } else {
        SetProgressTxt((minutes >= 1 ? twoDigits(minutes) + "m " : "") + twoDigits(seconds) + "s");
    }
}
