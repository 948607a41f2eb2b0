#pragma once
#include "Plugins/TavrikTech/Utils/Singleton.h"

/// Where the game reports what players do, and how long the player has played in all. The mould [ANALYTICS] says which
/// service hears it.
class Analytics : public Singleton<Analytics> {
public:
    static constexpr SingletonOptionsAttribute SingletonOptions{"ANALYTICS", true};
    static constexpr const char* LogPrefix = "ANALYTICS ► ";
    static constexpr const char* CurrentGameplayTimeKey = "CurrentGameplayTime";

    virtual void TutorialStepStarted(int stepIndex) = 0;
    virtual void TutorialStepCompleted() = 0;
    // Levels count from 0.
    virtual void LevelStarted(int levelIndex) = 0;
    virtual void LevelCompleted(int levelIndex) = 0;
    virtual void LevelReturned(int levelIndex) = 0;
    virtual void GameCompleted() = 0;
    virtual void LevelChestOpened(int levelIndex, const std::string& id) = 0;
    virtual void CrewmateUnlocked(const std::string& crewmateName) = 0;
    virtual void CardUpgraded(const std::string& id, int rank) = 0;
    virtual void TownHallOrderCompleted() = 0;
    virtual void IAPSuggested(const std::string& id, float price) = 0;
    virtual void IAPStarted(const std::string& id, float price) = 0;
    virtual void ShopChestOpened(const std::string& id) = 0;
    virtual void AdRewardedSuggested(const std::string& placement) = 0;

    /// Starts the count of play time.
    void Initialize() { LoadTotalGameplayTime(); }
    /// Seconds, in all runs together, without the pauses that the player came back from.
    std::int64_t GetTotalGameplayTime() const;

    FIELDS(Singleton<Analytics>)

protected:
    void OnPause(bool isPaused) override;
    void OnQuit() override { SaveTotalGameplayTime(); }

private:
    void LoadTotalGameplayTime();
    void SaveTotalGameplayTime();

    std::int64_t _currentGameplayTime = 0, _gameplayResumedTimestamp = 0;
};
