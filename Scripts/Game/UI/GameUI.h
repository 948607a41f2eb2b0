#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Time/Tween.h"
#include "Plugins/TavrikTech/Utils/ByType.h"
#include "Plugins/TavrikTech/Utils/Claim.h"
#include "Plugins/TavrikTech/Utils/Singleton.h"
#include "Scripts/Game/UI/Modal.h"

class Button;
class CanvasGroup;
class GameLevel;
class Graphic;
class ItemData;
class UICanvas;
class UIEnergyBar;
class UIGold;
class UIItems;
class UIPlayerInput;
class UITextPopup;

/// All that lies over the world: the way to every screen, and what concerns the whole picture.
class GameUI : public Singleton<GameUI> {
public:
    /// Where words stand in the world, and what they are copies of. See TextNotice.
    const Ref<SceneObject>& WorldSpaceTransform() const { return _worldSpaceTransform; }
    const Ref<UITextPopup>& TextPopupWorldspaceTemplate() const { return _textPopupWorldspaceTemplate; }
    /// Shows a new player how to walk.
    const Ref<SceneObject>& MovementTutorial() const { return _movementTutorial; }
    const Ref<UIPlayerInput>& PlayerInput() const { return _playerInput; }
    const Ref<UIItems>& Items() const { return _items; }
    const Ref<::UIGold>& UIGold() const { return _uiGold; }
    const Ref<UIEnergyBar>& EnergyBar() const { return _energyBar; }
    const Ref<Button>& CrewButton() const { return _crewButton; }
    const Ref<Button>& CardDeckButton() const { return _cardDeckButton; }
    const Ref<Button>& WorldMapButton() const { return _worldMapButton; }
    const Ref<Button>& ShopButton() const { return _shopButton; }
    const Ref<Button>& TownHallButton() const { return _townHallButton; }

    /// A screen or dialog that lies in Content/Moulds/[GAME-UI], open or not.
    template <class T>
    T& Screen() {
        Ref<T>& screen = _screens.Of<T>();
        if (!screen) screen = GetInChildren<T>(true);
        return *screen;
    }

    // What screens and scenes hold, each for as long as it needs. The switches are for those who cannot keep a hold:
    // wired events and commands.

    /// What the player sees while playing: buttons, counters, the joystick. Screens take its place.
    Hold HideHUD() { return _hudHidden.Take(); }
    bool IsHUDHidden() const { return _hudHidden.IsHeld(); }
    void SetIsHUDHidden(bool isHidden);
    /// Boards and words in the world, save what somebody says.
    Hold HideBoards() { return _boardsHidden.Take(); }
    /// That too, with the boards.
    Hold HideSpeech() { return _speechHidden.Take(); }
    /// Whichever finger is on the joystick loses it.
    Hold DisableJoystick() { return _joystickDisabled.Take(); }
    /// The joystick is gone meanwhile.
    Hold PauseTime() { return _timePaused.Take(); }
    bool IsTimePaused() const { return _timePaused.IsHeld(); }
    void SetIsTimePaused(bool isPaused);

    /// The HUD offers what the player has been introduced to, and what there is on this island.
    void UpdateButtons();
    /// Cards are of no use before somebody has joined the crew.
    void UpdateCardDeckButtonVisibility();

    /// Covers the whole screen (1 is opaque) or uncovers it. Whoever waits for a fade goes on when the next one begins.
    Tween FadeScreen(bool isIn, float duration);
    Tween FadeScreen(float alpha, float duration);
    float FadeScreenAlpha() const;
    void SetFadeScreenAlpha(float alpha);

    /// For scenes: no HUD, no joystick, black bars.
    bool InCinematicMode() const { return _inCinematicMode; }
    void SetCinematicMode(bool isOn, bool isInstant);
    static inline PerWorld<Event<GameUI&>> InCinematicModeChanged;

    FIELDS(Singleton<GameUI>, _worldSpaceTransform, _fade, _movementTutorial, _playerInput, _items, _uiGold, _hudCanvas,
           _textPopupWorldspaceTemplate, _energyBar, _crewButton, _cardDeckButton, _worldMapButton, _hubReturnButton,
           _shopButton, _townHallButton, _cinematicCanvasGroup)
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
    void OnHUDHidden(bool isHidden);
    void OnBoardsHidden(bool);
    void OnJoystickDisabled(bool isDisabled);
    void OnTimePaused(bool isPaused);

    Ref<SceneObject> _worldSpaceTransform;
    Ref<Graphic> _fade;
    Ref<SceneObject> _movementTutorial;
    Ref<UIPlayerInput> _playerInput;
    Ref<UIItems> _items;
    Ref<::UIGold> _uiGold;
    Ref<UICanvas> _hudCanvas;
    Ref<UITextPopup> _textPopupWorldspaceTemplate;
    Ref<UIEnergyBar> _energyBar;
    Ref<Button> _crewButton, _cardDeckButton, _worldMapButton, _hubReturnButton, _shopButton, _townHallButton;
    Ref<CanvasGroup> _cinematicCanvasGroup;

    Tween _fading, _cinematicFading;
    ByType<Ref> _screens;
    Claim _hudHidden{*this, &GameUI::OnHUDHidden};
    Claim _boardsHidden{*this, &GameUI::OnBoardsHidden}, _speechHidden{*this, &GameUI::OnBoardsHidden};
    Claim _joystickDisabled{*this, &GameUI::OnJoystickDisabled};
    Claim _timePaused{*this, &GameUI::OnTimePaused};
    // Those of the switches, and what a hidden HUD, a pause and a scene hold in their turn.
    Hold _hudSwitch, _timeSwitch, _joystickWhileHidden, _joystickWhilePaused;
    std::optional<Modal> _scene;
    float _originalTimeScale = 1;
    bool _inCinematicMode = false;
};
