/*
 * Each call of the service becomes one log line marked as not sent. All of them go through one
 * template, which keeps nothing and gives no result, so callers cannot tell that nothing left the
 * game.
 */
#include "Scripts/Meta/PublisherService.h"

#include "Engine/Core/Log.h"
#include "Scripts/Meta/CallText.h"

namespace {

// The name is passed by hand and must be kept equal to the function that calls.
template <class... Arguments>
void KeepHere(const char* call, const Arguments&... arguments) {
    Log::Info("PUBLISHER ► Not sent: " + CallText::Make(call, arguments...));
}

}    // namespace

namespace PublisherService {

void LevelStarted(int level) { KeepHere("LevelStarted", level); }
void LevelCompleted() { KeepHere("LevelCompleted"); }
void TutorialStepStarted(int step) { KeepHere("TutorialStepStarted", step); }
void TutorialStepCompleted() { KeepHere("TutorialStepCompleted"); }
void DesignEvent(const std::string& name, float value) { KeepHere("DesignEvent", name, value); }
// Empty texts keep their places: without transaction and payload the line ends in ", , , False)"
// after the price.
void InAppPurchase(const std::string& product, const std::string& currency, double unitPrice,
                   const std::string& transaction, const std::string& payload, bool isRestored) {
    KeepHere("InAppPurchase", product, currency, unitPrice, transaction, payload, isRestored);
}
void RewardedAdSuggested(const std::string& placement) { KeepHere("RewardedAdSuggested", placement); }
void PlainDesignEvent(const std::string& name) { KeepHere("PlainDesignEvent", name); }

}    // namespace PublisherService
