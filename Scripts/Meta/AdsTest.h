#pragma once
#include "Engine/Scene/Component.h"

class Button;
class Text;

/// For testers: shows how the advertising service is doing, and asks it for something to see.
class AdsTest : public Component {
    FIELDS(Component, _rewardedVideoButton, _interstitialButton, _refreshButton, _statusText)

protected:
    void OnStarted() override;

private:
    void Refresh();

    Ref<Button> _rewardedVideoButton, _interstitialButton, _refreshButton;
    Ref<Text> _statusText;
};
