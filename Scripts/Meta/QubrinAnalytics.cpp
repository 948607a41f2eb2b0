/*
 * Translates game events into the publisher's calls. Some have a call of their own; the rest
 * become design events whose names are parts joined by colons, sent with the total play time as
 * their value. Apart from these, Tick reports the play time itself and remembers in the
 * preferences what it told last.
 */
#include "Scripts/Meta/QubrinAnalytics.h"

#include "Engine/Core/Numbers.h"
#include "Engine/System/Preferences.h"
#include "Scripts/Meta/PublisherService.h"

COMPONENT(QubrinAnalytics)

namespace {

constexpr const char* SentPlayTimeKey = "SentPlayTime";
// In seconds, as the total play time is.
constexpr int PlayTimeInterval = 60;

// Index 0 is level "1".
std::string LevelNumber(int levelIndex) { return std::to_string(levelIndex + 1); }

}    // namespace

void QubrinAnalytics::TutorialStepStarted(int stepIndex) { PublisherService::TutorialStepStarted(stepIndex + 1); }
void QubrinAnalytics::TutorialStepCompleted() { PublisherService::TutorialStepCompleted(); }
void QubrinAnalytics::LevelStarted(int levelIndex) { PublisherService::LevelStarted(levelIndex + 1); }
// The publisher's call takes no level, so the index is dropped.
void QubrinAnalytics::LevelCompleted(int) { PublisherService::LevelCompleted(); }
void QubrinAnalytics::LevelReturned(int levelIndex) { Send("Levels:Returned:" + LevelNumber(levelIndex)); }
void QubrinAnalytics::GameCompleted() { Send("GameCompleted"); }
// Index 4 and id "X" give "Levels:ChestOpened:5:X".
void QubrinAnalytics::LevelChestOpened(int levelIndex, const std::string& id) {
    Send("Levels:ChestOpened:" + LevelNumber(levelIndex) + ":" + id);
}
void QubrinAnalytics::CrewmateUnlocked(const std::string& crewmateName) { Send("Crewmate:Unlocked:" + crewmateName); }
void QubrinAnalytics::CardUpgraded(const std::string& id, int rank) {
    Send("Card:Upgraded:" + id + ":" + std::to_string(rank));
}
void QubrinAnalytics::TownHallOrderCompleted() { Send("TownHall:Completed"); }
void QubrinAnalytics::IAPSuggested(const std::string& id, float price) {
    PublisherService::DesignEvent("IAPSuggested:" + id, price);
}
void QubrinAnalytics::IAPStarted(const std::string& id, float price) {
    PublisherService::InAppPurchase(id, "USD", double(price));
}
void QubrinAnalytics::ShopChestOpened(const std::string& id) { Send("Shop:ChestOpened:" + id); }
void QubrinAnalytics::AdRewardedSuggested(const std::string& placement) {
    PublisherService::RewardedAdSuggested(placement);
}

void QubrinAnalytics::Send(const std::string& name) const {
    PublisherService::DesignEvent(name, float(GetTotalGameplayTime()));
}

// Measures from the last report, not from full minutes: after 60, a total of 125 is told as 125,
// and the next report waits for 185. A long gap gives one event, not one for each minute missed.
void QubrinAnalytics::Tick() {
    const std::int64_t total = GetTotalGameplayTime();
    if (total < SentPlayTime() + PlayTimeInterval) return;
    // Without this the same report would go out again at each tick.
    SetSentPlayTime(total);
    PublisherService::PlainDesignEvent("PlaytimeReached:" + Numbers::ToText(total));
}

std::int64_t QubrinAnalytics::SentPlayTime() const {
    // Zero means that this run has not reported yet, and the stored value counts.
    if (_lastPlayTime > 0) return _lastPlayTime;
    // A missing or unreadable value counts as 0.
    return Numbers::ToWhole(Preferences::GetText(SentPlayTimeKey)).value_or(0);
}

void QubrinAnalytics::SetSentPlayTime(std::int64_t seconds) {
    _lastPlayTime = seconds;
    Preferences::SetText(SentPlayTimeKey, Numbers::ToText(seconds));
}
