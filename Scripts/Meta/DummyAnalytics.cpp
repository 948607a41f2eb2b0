/*
 * Puts analytics events into the log as readable calls. Each method hands its own name and
 * arguments to one template, which has CallText join them and adds the prefix. Nothing is stored,
 * so the methods can be called in any order.
 */
#include "Scripts/Meta/DummyAnalytics.h"

#include "Engine/Core/Log.h"
#include "Scripts/Meta/CallText.h"

COMPONENT(DummyAnalytics)

namespace {

// CardUpgraded with "CARD.Axe" and 2 gives the prefix and then "Fake CardUpgraded(CARD.Axe, 2)".
template <class... Arguments>
void Write(const char* event, const Arguments&... arguments) {
    // The brackets make a std::string first, so the prefix may be a plain character pointer.
    Log::Info(Analytics::LogPrefix + ("Fake " + CallText::Make(event, arguments...)));
}

}    // namespace

void DummyAnalytics::TutorialStepStarted(int stepIndex) { Write("TutorialStepStarted", stepIndex); }
void DummyAnalytics::TutorialStepCompleted() { Write("TutorialStepCompleted"); }
// The index is logged as it comes, so the first level shows as 0 here.
void DummyAnalytics::LevelStarted(int levelIndex) { Write("LevelStarted", levelIndex); }
void DummyAnalytics::LevelCompleted(int levelIndex) { Write("LevelCompleted", levelIndex); }
void DummyAnalytics::LevelReturned(int levelIndex) { Write("LevelReturned", levelIndex); }
void DummyAnalytics::GameCompleted() { Write("GameCompleted"); }
void DummyAnalytics::LevelChestOpened(int levelIndex, const std::string& id) {
    Write("LevelChestOpened", levelIndex, id);
}
void DummyAnalytics::CrewmateUnlocked(const std::string& crewmateName) { Write("CrewmateUnlocked", crewmateName); }
void DummyAnalytics::CardUpgraded(const std::string& id, int rank) { Write("CardUpgraded", id, rank); }
void DummyAnalytics::TownHallOrderCompleted() { Write("TownHallOrderCompleted"); }
void DummyAnalytics::IAPSuggested(const std::string& id, float price) { Write("IAPSuggested", id, price); }
void DummyAnalytics::IAPStarted(const std::string& id, float price) { Write("IAPStarted", id, price); }
void DummyAnalytics::ShopChestOpened(const std::string& id) { Write("ShopChestOpened", id); }
void DummyAnalytics::AdRewardedSuggested(const std::string& placement) { Write("AdRewardedSuggested", placement); }
