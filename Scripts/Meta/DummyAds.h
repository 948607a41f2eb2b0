#pragma once
#include "Scripts/Meta/Ads.h"

/// Has an advertisement whenever there is a network. It takes no time, and only the log shows it.
class DummyAds : public Ads {
public:
    bool CanShowInterstitial() const override { return Application::IsOnline(); }
    bool CanShowRewardedVideo() const override { return Application::IsOnline(); }
    bool IsAdShowing() const override { return false; }
    Answer<bool> ShowInterstitial(const std::string& placement) override;
    Answer<bool> ShowRewardedVideo(const std::string& placement) override;
    std::string GetDebugStatus() const override;

    FIELDS(Ads)
};
