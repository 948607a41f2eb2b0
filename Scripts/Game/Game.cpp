/*
 * Runs a session around one shared profile. At the start the profile is read, its parts are handed
 * to player, hub, crew and shop, and the level is loaded; only then is _isInitialized set, without
 * which pausing, quitting and catching up do nothing. From there a timer and each pause save the
 * profile with a date, and a resume turns the time since that date into progress. Later changes of
 * island run as a sequence. A load that throws ends in GiveUp, which sets _dontSave and so blocks
 * further saves.
 */
#include "Scripts/Game/Game.h"

#include "Engine/Audio/AudioSource.h"
#include "Engine/System/Application.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/AidArrow.h"
#include "Scripts/Game/Camera/GameCamera.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Cutscenes/Cutscene.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/HUB.h"
#include "Scripts/Game/Items/PoolableObject.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/Settings.h"
#include "Scripts/Game/Shop.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UIAppRatingRequestPopup.h"
#include "Scripts/Game/UI/UIInteractableButtons.h"
#include "Scripts/Game/UI/UISurveyPopup.h"
#include "Scripts/Meta/Analytics.h"

COMPONENT(Game)

namespace {

constexpr const char* LogPrefix = "GAME ► ";
constexpr int TargetFrameRate = 300;
constexpr double AutoSaveDelayInSeconds = 60;
constexpr int SurveyShowInterval = 3600;
constexpr int ShortestAbsence = 10;    // seconds; below it nothing is caught up on
constexpr double FailureTime = 3;      // from a failed load to the end
constexpr float FadeTime = 0.3f, FadeInDelay = 0.2f;
constexpr float QuietTime = 2;

/// Seconds of play until the player is asked again, after so many refusals.
float TimeToNextRatingRequest(int refusals) {
    // The count includes the latest refusal: the first gives 3600, the third 7200, the fifth
    // 14400, the ninth 21600.
    if (refusals <= 2) return 3600;
    if (refusals <= 4) return 7200;
    return refusals <= 8 ? 14400 : 21600;
}

}    // namespace

void Game::OnAwake() {
    _settings = Get<::Settings>();
    _audioSource = Get<AudioSource>();
    Application::SetTargetFrameRate(TargetFrameRate);
    // Tick and the accessors use _profile without a check, so it has to exist from here on, even
    // if no file is found.
    if (!_profile) _profile = std::make_shared<GameProfile>();
}

void Game::OnStarted() {
    Analytics::Instance().Initialize();
    LoadProfile();
}

void Game::Tick() {
    // Before the first refusal the iteration is 0 and nothing is counted down, so the first
    // request does not come from here.
    if (_profile->AppRatingRequestIteration >= 1) {
        // Infinity less a delta stays infinity, which keeps a player who agreed from being asked
        // again by this countdown.
        _profile->AppRatingRequestTimeLeft -= Time::RealDelta();
        if (_profile->AppRatingRequestTimeLeft <= 0) TryShowAppRatingRequest();
    }
    // Ticks is 0 until a survey has been closed once, so this only repeats a survey and does not
    // start the first.
    if (!SurveyDone() && _profile->SurveyLastShowTime.Ticks > 0 &&
        _profile->SurveyLastShowTime.ElapsedSeconds() >= SurveyShowInterval) {
        TryShowSurveyPopup();
    }
    if (Time::Now() >= _lastSaveTime + AutoSaveDelayInSeconds) {
        // Set before saving: if the save throws, the next try comes after 60 seconds and not in
        // the next tick.
        _lastSaveTime = Time::Now();
        SaveProfile();
    }
}

void Game::OnPause(bool isPaused) {
    if (!_isInitialized) return;
    if (isPaused) {
        Log("Application paused");
        SaveProfile();
    } else {
        Log("Application resumed");
        // Uses the date that SaveProfile has stamped at the pause.
        FastForwardData();
    }
}

void Game::OnQuit() {
    if (!_isInitialized) return;
    Log("Application quit");
    if (!Application::IsPaused()) {
        SaveProfile();
    } else if (!_dontSave) {
        // As the pause has left it: the time since then is still to be caught up on. The disk may have been full.
        GameProfile::SaveFile(*_profile);
    }
}

bool Game::IsPlaying() { return Application::IsPlaying(); }

void Game::Quit(bool dontSave) {
    // The flag is never taken back, so Quit(false) after Quit(true) still does not save.
    if (dontSave) _dontSave = true;
    Application::Quit();
}

void Game::Log(std::string_view message, LogType type) {
    if (type == LogType::Exception) throw std::invalid_argument("An exception is thrown, and logged by who catches it");
    // Asserts are dropped, while the remaining types are written with the prefix.
    if (type == LogType::Assert) return;
    ::Log::Write({.text = LogPrefix + std::string(message), .type = type});
}

// The profile.

::CutsceneProgression& Game::CutsceneProgression() const { return *_profile->CutsceneProgression; }
::TutorialProgression& Game::TutorialProgression() const { return *_profile->TutorialProgression; }
int Game::UnlockedExpeditionLevelCount() const { return _profile->UnlockedExpeditionLevelCount; }
void Game::SetUnlockedExpeditionLevelCount(int count) { _profile->UnlockedExpeditionLevelCount = count; }
bool Game::SurveyDone() const { return _profile->SurveyDone; }
void Game::SetSurveyDone(bool isDone) { _profile->SurveyDone = isDone; }

// The order matters. ReadProfile may replace _profile as a whole, so its parts are handed out
// afterwards. LoadLevel may remove guests from the crew, which therefore has its profile by then.
// FastForwardData returns at once unless _isInitialized is set.
void Game::LoadProfile() {
    try {
        Log("Loading Start");
        ReadProfile();
        Log("Loading Player...");
        _player->LoadProfile(_profile->Player);
        Log("Loading HUB...");
        _hub->LoadProfile(_profile->HUB);
        Log("Loading Crew...");
        _crew->LoadProfile(_profile->Crew);
        Log("Loading Shop...");
        _shop->LoadProfile(_profile->Shop);
        Log("Loading GameLevel...");
        LoadLevel();
        Log("Loading Complete");
        KeepProfile();
        _isInitialized = true;
        FastForwardData();
    } catch (const std::exception& error) {
        // This also covers an exception from FastForwardData, when _isInitialized is already true.
        GiveUp(error.what());
        throw;
    }
}

void Game::LoadLevel() {
    if (const Ref<GameLevel> placed = GameLevel::Current()) {    // in the scene, to be tried out
        // The profile refers to the template with the same id, not to the object in the scene. As
        // that object is already the current level, it gets its profile directly, without
        // SetCurrentLevel and its warp.
        _profile->CurrentLevel = GameResources::Instance().GetData<GameLevel>(placed->Id());
        placed->LoadProfile(_profile->GetOrCreateLevelProfile(CurrentLevel()));
    } else if (WasAtSea()) {
        SetCurrentLevel(GameLevel::GetNextHarbour());
        // SetCurrentLevel has already changed the profile, so this asks about the harbour and not
        // about the island left behind.
        if (CurrentLevel()->Type() == GameLevelType::HUB) _crew->RemoveAllGuests();
    } else {
        // A new player's profile may name no level, and then GetNextLevel chooses.
        SetCurrentLevel(CurrentLevel() ? CurrentLevel() : GameLevel::GetNextLevel());
    }
}

/// The game ended on the way to the next island. The one that it left has no ship any more. Later a map leads back
/// there, but by then the cargo has been unloaded.
bool Game::WasAtSea() const {
    const Ref<GameLevel> level = CurrentLevel();
    if (!level || !level->IsCompleted()) return false;
    const auto& cargo = _profile->GetOrCreateLevelProfile(level)->Ship->CurrentCountItemsNeeded;
    // Until CutsceneHUBEnd has been played, a completed island is enough. After that some cargo
    // must be left: {0, 2} gives true, {0, 0} gives false.
    return !CutsceneProgression().CutsceneHUBEnd || std::ranges::any_of(cargo, [](int count) { return count > 0; });
}

void Game::ReadProfile() {
    if (GameProfile::FileExists()) {
        if (auto saved = GameProfile::TryLoadFile()) {
            _profile = std::move(saved);
        } else {
            // The profile from OnAwake stays in use then.
            Log("Save file could not be read. Restarting a new profile.", LogType::Warning);
        }
    }
    // Backwards, because removing a row moves the later ones down: counting upwards would skip the
    // row after it.
    for (int i = _profile->Levels.Count() - 1; i >= 0; --i) {
        const auto& level = _profile->Levels.Item(i)->GameLevel;
        if (level.Data()) continue;
        // Logged before the removal, since level refers into the row.
        Log("GameLevel id '" + level.Id() + "' not found in GameResources.", LogType::Warning);
        _profile->Levels.RemoveAt(i);
    }
    _profile->Version = Application::Version();
}

/// Only once it has proved good. A full disk keeps nobody from playing.
void Game::KeepProfile() {
    try {
        GameProfile::KeepFile();
    } catch (const std::runtime_error& error) {
        Log(std::string("The save file has no copy: ") + error.what(), LogType::Warning);
    }
}

void Game::SaveProfile() {
    if (_dontSave) return;
    Log("Saving...");
    _player->Inventory().SettleAll();
    int crewTimeAway = 0;    // it waits for the next start if this one ends so soon
    if (const Ref<GameLevel> level = GameLevel::Current()) {
        level->SaveProfile();
        crewTimeAway = level->CrewTimeAway();
    }
    // The date has to be stamped before the file is written, as the next start counts the absence
    // from it.
    _profile->SaveDate.SaveNow(crewTimeAway);
    GameProfile::SaveFile(*_profile);
}

void Game::GiveUp(const std::string& problem) {
    // Set first, so that neither the timer nor a quit during the next seconds writes the file.
    _dontSave = true;
    Log("An error occured during LoadProfile, exiting...\n" + problem, LogType::Error);
    // Game time stands still from here, which is why the sequence below runs in real time. In game
    // time its wait would not end.
    Time::SetScale(0);
    ::Run(GiveUpSequence(), this, Segment::RealTime);
    GameUI::Instance().SetFadeScreenAlpha(1);
}

Sequence Game::GiveUpSequence() {
    co_await Seconds(FailureTime);
    Application::Quit(1);
}

// While the player was away.

void Game::FastForwardData() {
    if (!_isInitialized) return;
    const int elapsed = _profile->SaveDate.ElapsedSeconds();
    // Cleared even if the absence turns out too short, so that no absence is counted twice. After
    // 9 seconds nothing happens and the 9 are forgotten; 10 are caught up on.
    _profile->SaveDate.Clear();
    if (elapsed < ShortestAbsence) return;

    Log("Fast forwarding start");
    Log("Fast forwarding GameLevel...");
    GameLevel::Current()->FastForwardData();
    if (GameLevel::Current()->Type() == GameLevelType::Expedition) {
        Log("Fast forwarding CrewmateAI...");
        // The crew gets the seconds from here, whereas the level and the shop are called without
        // them.
        GameLevel::Current()->FastForwardCrew(elapsed);
    }
    Log("Fast forwarding Shop...");
    _shop->TryReset();
    Log("Fast forwarding complete");
}

// Stamps level and profile with a date in the past and then catches up as after a real absence:
// 3600 dates both an hour back. The offset must be 0 again before the next ordinary save.
void Game::FastForwardTime(std::int64_t seconds) {
    if (!_isInitialized) return;
    *SaveDate::SecondsOffsetOnSave = -seconds;
    GameLevel::Current()->SaveProfile();
    _profile->SaveDate.SaveNow();
    *SaveDate::SecondsOffsetOnSave = 0;
    FastForwardData();
}

// From island to island.

Ref<GameLevel> Game::CurrentLevel() const { return _profile->CurrentLevel.Data(); }

void Game::SetCurrentLevel(const Ref<GameLevel>& level) {
    if (!level) return;
    const bool isFirst = !GameLevel::Current();
    // At the start LoadLevel passes the very level that the profile names. So the same level
    // counts as a repetition only when one is loaded.
    if (!isFirst && CurrentLevel() == level) return;

    // CurrentLevel() changes at once, but GameLevel::Current() only when the new island is loaded,
    // which in the sequence is some frames later.
    _profile->CurrentLevel = level;
    auto profile = _profile->GetOrCreateLevelProfile(level);
    if (isFirst) {
        WarpPlayerToSpawnPosition(*level);
        // Loaded directly, so that an exception reaches the catch in LoadProfile. The sequence
        // needs a catch of its own.
        GameLevel::Load(*level, std::move(profile));
    } else {
        ::Run(CurrentLevelSequence(level, std::move(profile)), this);
    }
}

// The parameters are taken by value because the sequence outlives the call that starts it:
// references to the caller's locals would dangle after the first wait.
Sequence Game::CurrentLevelSequence(Ref<GameLevel> level, std::shared_ptr<LevelProfile> profile) {
    GameUI& ui = GameUI::Instance();
    _audioSource->Play();
    ui.Screen<UIInteractableButtons>().Hide();
    // Awaited, so that the old island is cleared away only behind the dark screen. In cinematic
    // mode the fade is left out.
    if (!ui.InCinematicMode()) co_await ui.FadeScreen(true, FadeTime);
    PoolableObject::UnspawnAll();
    WarpPlayerToSpawnPosition(*level);
    GameCamera::Instance().SetPlayerTrackingHeight(false);
    co_await NextFrame();
    try {
        GameLevel::Load(*level, profile);
    } catch (const std::exception& error) {
        GiveUp(error.what());
        throw;
    }
    // Not awaited: the sequence ends while the screen is still clearing.
    if (!ui.InCinematicMode()) ui.FadeScreen(false, FadeTime).SetDelay(FadeInDelay);
}

void Game::WarpPlayerToSpawnPosition(const GameLevel& level) {
    CharacterControllerNavigator& navigator = *_player->Character()->Navigator();
    if (const auto& spawn = level.SpawnPosition()) {
        navigator.WarpTo(*spawn, false);
    } else {
        // An island without a spawn position puts the player at the origin.
        navigator.WarpTo(Vector3(0), Math::Unturned, false);
    }
    ::Run(RecenterCameraSequence(), this);
}

/// The camera does not fly from island to island.
Sequence Game::RecenterCameraSequence() {
    // On a change of island the load comes one frame after the warp. The second wait puts the
    // recentering behind it.
    co_await NextFrame();
    co_await NextFrame();
    TargetCamera::Instance().ForceRecenterPosition();
}

// Questions to the player.

void Game::TryShowAppRatingRequest() {
    // Once a request is due, Tick calls this every frame until the answer sets a new time. These
    // checks keep it to one request at a time.
    if (GameUI::Instance().Screen<UIAppRatingRequestPopup>().sceneObject().IsActive() ||
        _appRatingRequest.IsRunning()) {
        return;
    }
    _appRatingRequest.Start(AppRatingRequestSequence(), nullptr);
}

Sequence Game::AppRatingRequestSequence() {
    GameUI& ui = GameUI::Instance();
    co_await Until([&ui] { return ui.FadeScreenAlpha() <= 0.1f; });
    co_await WaitForQuietMoment();
    // Without a page to open the question would be idle. It is due again like after a no.
    UIAppRatingRequestPopup& popup = ui.Screen<UIAppRatingRequestPopup>();
    if (!popup.StoreURL.empty() && co_await popup.Show()) {
        _profile->AppRatingRequestTimeLeft = Math::Infinity;
    } else {
        // Incremented before the call: the third refusal passes 3 and gives 7200 seconds.
        _profile->AppRatingRequestTimeLeft = TimeToNextRatingRequest(++_profile->AppRatingRequestIteration);
    }
}

void Game::TryShowSurveyPopup() {
    // Tick repeats this call too, until the sequence has stamped a new time.
    if (GameUI::Instance().Screen<UISurveyPopup>().IsEnabled() || _surveyPopup.IsRunning()) return;
    _surveyPopup.Start(SurveyPopupSequence(), this);
}

Sequence Game::SurveyPopupSequence() {
    const Ref<UISurveyPopup> popup = GameUI::Instance().Screen<UISurveyPopup>();
    co_await WaitForQuietMoment();
    // Without a URL the popup stays disabled, the next wait is over at once, and the survey is due
    // again after the usual interval.
    popup->SetEnabled(!popup->SurveyURL.empty());
    co_await Until([&popup] { return !popup->IsEnabled(); });
    // Stamped at closing, so the interval does not include the time that the popup was open.
    _profile->SurveyLastShowTime.SaveNow();
}

/// Now, or else when nothing has happened for a while.
Sequence Game::WaitForQuietMoment() {
    if (Cutscene::CanStart()) co_return;
    for (float left = QuietTime; left > 0; left -= Time::Delta()) {
        // A busy frame starts the count again: only 2 seconds in a row without one end the loop.
        if (!Cutscene::CanStart()) left = QuietTime;
        co_await NextFrame();
    }
}
