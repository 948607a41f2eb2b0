/*
 * Stands in for real advertisements: both kinds of show check whether one is possible, then share
 * one helper that logs, raises the event and answers before it returns.
 */
#include "Scripts/Meta/DummyAds.h"

#include "Engine/Core/Log.h"

COMPONENT(DummyAds)

namespace {

// Listeners of the event run before the answer is given. If no show is possible, the answer is
// false, with no log line and no event.
Answer<bool> Show(bool isPossible, const std::string& message, const Event<bool>& shown) {
    Answer<bool> answer;
    if (isPossible) {
        Log::Info(Ads::LogPrefix + message);
        shown.Raise(true);
    }
    answer.Give(isPossible);
    return answer;
}

}    // namespace

Answer<bool> DummyAds::ShowInterstitial(const std::string& placement) {
    return Show(CanShowInterstitial(), "Fake IS show " + placement, InterstitialShown);
}

Answer<bool> DummyAds::ShowRewardedVideo(const std::string& placement) {
    return Show(CanShowRewardedVideo(), "Fake RV show " + placement, RewardedVideoShown);
}

std::string DummyAds::GetDebugStatus() const {
    // Indexed by the number of the connection kind, so the order must follow that enumeration.
    constexpr const char* Connections[] = {"None", "Carrier data network", "Local area network"};
    return std::string("Internet reachability: ") + Connections[int(Application::InternetConnection())] +
           "\nInitialized: True\nInterstitial ready: True\nRewarded Video ready: True";
}
