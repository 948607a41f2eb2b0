/*
 * Two buttons ask the advertising service for a film, and each result goes to the log. Both start
 * disabled, and only a press on the refresh button reads anew what is available.
 */
#include "Scripts/Meta/AdsTest.h"

#include "Engine/Core/Log.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/Text.h"
#include "Scripts/Meta/Ads.h"

COMPONENT(AdsTest)

namespace {

// Both are taken by value, because the sequence outlives the click that started it.
Sequence ReportSequence(std::string kind, Answer<bool> answer) {
    // For a rewarded video false means that no reward was earned, and that is logged as an error,
    // too.
    const bool isShown = co_await answer;
    Log::Info(kind + (isShown ? " shown correctly" : " shown with errors"));
}

}    // namespace

void AdsTest::OnStarted() {
    _rewardedVideoButton->clicked.Add(this, [] {
        ::Run(ReportSequence("RewardedVideo", Ads::Instance().ShowRewardedVideo("")), nullptr);
    });
    _interstitialButton->clicked.Add(this, [] {
        ::Run(ReportSequence("Interstitial", Ads::Instance().ShowInterstitial("")), nullptr);
    });
    _refreshButton->clicked.Add(this, &AdsTest::Refresh);
    _rewardedVideoButton->SetInteractable(false);
    _interstitialButton->SetInteractable(false);
}

void AdsTest::Refresh() {
    const Ads& ads = Ads::Instance();
    _rewardedVideoButton->SetInteractable(ads.CanShowRewardedVideo());
    _interstitialButton->SetInteractable(ads.CanShowInterstitial());
    _statusText->SetText(ads.GetDebugStatus());
}
