#pragma once
#include "Engine/Core/Event.h"
#include "Engine/System/Application.h"
#include "Engine/Time/Sequence.h"
#include "Plugins/TavrikTech/Utils/Singleton.h"

/// Where the game gets its advertisements. The mould [ADS] says which service has them.
class Ads : public Singleton<Ads> {
public:
    static constexpr SingletonOptionsAttribute SingletonOptions{"ADS", true};
    static constexpr const char* LogPrefix = "ADS ► ";

    /// Tell whether all went well.
    Event<bool> InterstitialShown, RewardedVideoShown;

    virtual bool CanShowInterstitial() const = 0;
    virtual bool CanShowRewardedVideo() const = 0;
    /// Does one cover the screen?
    virtual bool IsAdShowing() const = 0;

    // The placement names where in the game the player watches. The answer comes when the screen is free again.
    virtual Answer<bool> ShowInterstitial(const std::string& placement) = 0;
    /// True: the player has earned the reward.
    virtual Answer<bool> ShowRewardedVideo(const std::string& placement) = 0;

    /// How the service is doing, in several lines.
    virtual std::string GetDebugStatus() const = 0;

    /// What players read where there is no film to watch.
    static const char* ReasonForNone() { return Application::IsOnline() ? "Loading..." : "No internet"; }

    FIELDS(Singleton<Ads>)
};
