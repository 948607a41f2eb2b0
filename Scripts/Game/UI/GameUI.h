#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Time/Tween.h"
#include "Plugins/TavrikTech/Utils/Singleton.h"

class Button;
class CanvasGroup;
class GameLevel;
class Graphic;
class ItemData;
class UIAppRatingRequestPopup;
class UICanvas;
class UIEnergyBar;
class UIGold;
class UIItems;
class UIPlayerInput;
class UISurveyPopup;

/// All that lies over the world: the way to every screen, and what concerns the whole picture.
class GameUI : public Singleton<GameUI> {
public:
    /// Shows a new player how to walk.
    const Ref<SceneObject>& MovementTutorial() const { return _movementTutorial; }
    const Ref<UIPlayerInput>& PlayerInput() const { return _playerInput; }
    const Ref<UIItems>& Items() const { return _items; }
    const Ref<::UIGold>& UIGold() const { return _uiGold; }
    const Ref<UIEnergyBar>& EnergyBar() const { return _energyBar; }
    const Ref<Button>& CrewButton() const { return _crewButton; }
    const Ref<Button>& CardDeckButton() const { return _cardDeckButton; }
    const Ref<UIAppRatingRequestPopup>& AppRatingRequestPopup() const { return _appRatingRequestPopup; }
    const Ref<UISurveyPopup>& SurveyPopup() const { return _surveyPopup; }

    /// What the player sees while playing: buttons, counters, the joystick. Screens take its place.
    bool IsHUDHidden() const;
    void SetIsHUDHidden(bool isHidden);

    /// Cards are of no use before somebody has joined the crew.
    void UpdateCardDeckButtonVisibility();

    /// The joystick is gone meanwhile.
    bool IsTimePaused() const;
    void SetIsTimePaused(bool isPaused);

    /// Covers the whole screen (1 is opaque) or uncovers it. Whoever waits for a fade goes on when the next one begins.
    Tween FadeScreen(bool isIn, float duration);
    Tween FadeScreen(float alpha, float duration);
    float FadeScreenAlpha() const;
    void SetFadeScreenAlpha(float alpha);

    /// For scenes: no HUD, no joystick, black bars.
    bool InCinematicMode() const { return _inCinematicMode; }
    void SetCinematicMode(bool isOn, bool isInstant);
    static inline PerWorld<Event<GameUI&>> InCinematicModeChanged;

    FIELDS(Singleton<GameUI>, _fade, _movementTutorial, _playerInput, _items, _uiGold, _hudCanvas, _appRatingRequestPopup,
           _energyBar, _crewButton, _cardDeckButton, _cinematicCanvasGroup, _surveyPopup)
    OPERATIONS(SetIsHUDHidden, SetIsTimePaused, SetCinematicMode)

protected:
    void OnAwake() override;
    void OnStarted() override;
    void Tick() override;

private:
    void OnLevelLoaded(GameLevel& level);
    void OnGoldChanged(bool isInstant);
    void OnItemsChanged(const Ref<ItemData>& item, int difference);
    void OnItemsReplaced();

    Ref<Graphic> _fade;
    Ref<SceneObject> _movementTutorial;
    Ref<UIPlayerInput> _playerInput;
    Ref<UIItems> _items;
    Ref<::UIGold> _uiGold;
    Ref<UICanvas> _hudCanvas;
    Ref<UIAppRatingRequestPopup> _appRatingRequestPopup;
    Ref<UIEnergyBar> _energyBar;
    Ref<Button> _crewButton, _cardDeckButton;
    Ref<CanvasGroup> _cinematicCanvasGroup;
    Ref<UISurveyPopup> _surveyPopup;

    Tween _fading;
    float _originalTimeScale = 1;
    bool _inCinematicMode = false;
};
