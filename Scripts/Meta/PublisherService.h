#pragma once
#include <string>

/// The publisher's analytics. They cannot be reached from here, so all that would be sent ends in the log.
namespace PublisherService {

// Levels and steps count from 1.
void LevelStarted(int level);
void LevelCompleted();
void TutorialStepStarted(int step);
void TutorialStepCompleted();
void DesignEvent(const std::string& name, float value);
void InAppPurchase(const std::string& product, const std::string& currency, double unitPrice,
                   const std::string& transaction = "", const std::string& payload = "", bool isRestored = false);
void RewardedAdSuggested(const std::string& placement);

/// Goes to the service that the publisher's own is built on, which takes events without a value.
void PlainDesignEvent(const std::string& name);

}    // namespace PublisherService
