#pragma once
#include "Engine/Core/Log.h"
#include "Plugins/TavrikTech/Utils/Singleton.h"

class AidArrow;
class AudioSource;
class Crew;
class GameLevel;
class GamePlayer;
class HUB;
class Settings;
class Shop;
struct CutsceneProgression;
struct GameProfile;
struct LevelProfile;
struct TutorialProgression;

/// The running game: it loads the player's profile, holds it, and saves it; it leads from island to island, and to
/// everything else that there is only one of.
class Game : public Singleton<Game> {
public:
    static constexpr SingletonOptionsAttribute SingletonOptions{"GAME", true};

    const Ref<GamePlayer>& Player() const { return _player; }
    const Ref<::Crew>& Crew() const { return _crew; }
    const Ref<::HUB>& HUB() const { return _hub; }
    const Ref<::Shop>& Shop() const { return _shop; }
    const Ref<::Settings>& Settings() const { return _settings; }
    const Ref<::AidArrow>& AidArrow() const { return _aidArrow; }

    // Parts of the profile. They are saved with it.

    GameProfile& Profile() const { return *_profile; }
    ::CutsceneProgression& CutsceneProgression() const;
    ::TutorialProgression& TutorialProgression() const;
    int UnlockedExpeditionLevelCount() const;
    void SetUnlockedExpeditionLevelCount(int count);
    bool SurveyDone() const;
    void SetSurveyDone(bool isDone);

    /// The template of the island that the player is on, or on the way to. Empty if the profile names none.
    Ref<GameLevel> CurrentLevel() const;
    /// Leads there, behind a faded screen unless it is the first. Nothing happens for none and for the same one.
    void SetCurrentLevel(const Ref<GameLevel>& level);

    /// Has the profile been loaded?
    bool IsInitialized() const { return _isInitialized; }
    /// False while the application is paused, and from the moment it ends.
    static bool IsPlaying();

    // Both ask as soon as the player has a quiet moment.
    void TryShowAppRatingRequest();
    void TryShowSurveyPopup();

    /// As if the game had been closed for this long.
    void FastForwardTime(std::int64_t seconds);
    void Quit(bool dontSave);

    /// Errors, warnings and information.
    static void Log(std::string_view message, LogType type = LogType::Log);

    FIELDS(Singleton<Game>, _player, _crew, _hub, _shop, _aidArrow, _profile)
    OPERATIONS(TryShowAppRatingRequest, TryShowSurveyPopup, FastForwardTime, Quit)

protected:
    void OnAwake() override;
    void OnStarted() override;
    void Tick() override;
    void OnPause(bool isPaused) override;
    void OnQuit() override;

private:
    void LoadProfile();
    void ReadProfile();
    void LoadLevel();
    bool WasAtSea() const;
    void KeepProfile();
    void SaveProfile();
    void FastForwardData();
    /// A game that is half loaded must neither go on nor be saved.
    void GiveUp(const std::string& problem);
    Sequence GiveUpSequence();

    Sequence CurrentLevelSequence(Ref<GameLevel> level, std::shared_ptr<LevelProfile> profile);
    void WarpPlayerToSpawnPosition(const GameLevel& level);
    Sequence RecenterCameraSequence();

    Sequence AppRatingRequestSequence();
    Sequence SurveyPopupSequence();
    Sequence WaitForQuietMoment();

    Ref<GamePlayer> _player;
    Ref<::Crew> _crew;
    Ref<::HUB> _hub;
    Ref<::Shop> _shop;
    Ref<::AidArrow> _aidArrow;
    std::shared_ptr<GameProfile> _profile;    // as authored, what a new player begins with

    Ref<::Settings> _settings;
    Ref<AudioSource> _audioSource;
    bool _isInitialized = false, _dontSave = false;
    double _lastSaveTime = 0;
    SequenceHandle _appRatingRequest, _surveyPopup;
};
