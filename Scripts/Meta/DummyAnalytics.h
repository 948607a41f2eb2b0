/*
 * An analytics receiver without state of its own, which takes the same events as any other
 * Analytics and can so stand in its place.
 */
#pragma once
#include "Scripts/Meta/Analytics.h"

/// Writes each event into the log, and tells nobody else.
class DummyAnalytics : public Analytics {
public:
    // Steps and levels come as indexes from 0; a receiver that counts from 1 has to add the one
    // itself.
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

    // Adds no fields to those of Analytics.
    FIELDS(Analytics)
};
