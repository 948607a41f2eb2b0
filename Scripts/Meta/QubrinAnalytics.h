#pragma once
#include "Scripts/Meta/Analytics.h"

/// Tells the publisher what players do, and each minute how long they have played in all. Put it into the mould
/// [ANALYTICS] to use it.
class QubrinAnalytics : public Analytics {
public:
    void TutorialStepStarted(int stepIndex) override;
    void TutorialStepCompleted() override;
    void LevelStarted(int levelIndex) override;
    void LevelCompleted(int levelIndex) override;
    void LevelReturned(int levelIndex) override;
    void GameCompleted() override;
    void LevelChestOpened(int levelIndex, const std::string& id) override;
    void CrewmateUnlocked(const std::string& crewmateName) override;
    void CardUpgraded(const std::string& id, int rank) override;
    void TownHallOrderCompleted() override;
    void IAPSuggested(const std::string& id, float price) override;
    void IAPStarted(const std::string& id, float price) override;
    void ShopChestOpened(const std::string& id) override;
    void AdRewardedSuggested(const std::string& placement) override;

    FIELDS(Analytics)

protected:
    void Tick() override;

private:
    /// The seconds that were told last, in this run or an earlier one.
    std::int64_t SentPlayTime() const;
    void SetSentPlayTime(std::int64_t seconds);
    /// With the time played until now as its value.
    void Send(const std::string& name) const;

    std::int64_t _lastPlayTime = 0;
};
