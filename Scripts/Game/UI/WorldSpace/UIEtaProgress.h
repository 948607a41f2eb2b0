#pragma once
#include "Engine/Time/Tween.h"
#include "Scripts/Game/UI/WorldSpace/UIWorldspacePopup.h"

class Image;
class Text;

/// Over a building site: how far it is.
class UIEtaProgress : public UIWorldspacePopup {
public:
    bool AutomaticRefreshTxt = true;    // to the percentage

    /// 1 is done.
    void SetPercent(float percent);
    /// So many seconds later.
    void SpringUp(float delay);

    const std::string& ProgressTxt() const;
    /// From now on in place of the percentage.
    void SetProgressTxt(const std::string& text);

    FIELDS(UIWorldspacePopup, AutomaticRefreshTxt, _progressTxt, _progressIcon)

private:
    Ref<Text> _progressTxt;
    Ref<Image> _progressIcon;

    Tween _springing;
};

/// The same for what builds by itself: how long it still takes.
class UIEtaDuration : public UIEtaProgress {
public:
    /// Less than a day.
    void SetDuration(int timeInSeconds);

    FIELDS(UIEtaProgress)
};
