#include "Scripts/Game/UI/WorldSpace/UIEtaProgress.h"

#include "Engine/Interface/Image.h"
#include "Engine/Interface/Text.h"

COMPONENT(UIEtaProgress)
COMPONENT(UIEtaDuration)

void UIEtaProgress::SetPercent(float percent) {
    _progressIcon->SetFillAmount(percent);
    if (AutomaticRefreshTxt) _progressTxt->SetText(std::to_string(Numbers::RoundToInt(percent * 100)) + "%");
}

const std::string& UIEtaProgress::ProgressTxt() const { return _progressTxt->Written(); }

void UIEtaProgress::SetProgressTxt(const std::string& text) {
    _progressTxt->SetText(text);
    AutomaticRefreshTxt = false;
}

void UIEtaDuration::SetDuration(int timeInSeconds) {
    const int seconds = timeInSeconds % 60, minutes = timeInSeconds / 60 % 60, hours = timeInSeconds / 3600 % 24;
    const auto twoDigits = [](int value) { return (value < 10 ? "0" : "") + std::to_string(value); };
    if (hours >= 1) {
        SetProgressTxt(std::to_string(hours) + "h " + twoDigits(minutes) + "m");
    } else {
        SetProgressTxt((minutes >= 1 ? twoDigits(minutes) + "m " : "") + twoDigits(seconds) + "s");
    }
}
