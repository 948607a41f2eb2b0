/*
 * Keeps the HUD in step with the game and carries out what screens ask of the whole picture.
 * Inventory and level events push gold, items and buttons to their widgets, while the energy bar
 * is compared with the crew on each tick. Hiding and pausing go through claims: callers keep a
 * Hold, and the handlers here apply the change, taking a hold on the joystick in their turn. The
 * screen fade and the cinematic bars have a tween each, killed before the next one begins.
 */
#include "Scripts/Game/UI/GameUI.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Control.h"
#include "Engine/Interface/InterfaceTweens.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Camera/TargetCamera.h"
#include "Plugins/TavrikTech/Pooling/Pool.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/HUB.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/PlayerInventory.h"
#include "Scripts/Game/Layer.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Scripts/Game/UI/UICanvas.h"
#include "Scripts/Game/UI/UIEnergyBar.h"
#include "Scripts/Game/UI/UIGold.h"
#include "Scripts/Game/UI/UIItems.h"
#include "Scripts/Game/UI/UIPlayerInput.h"
#include "Scripts/Game/UI/WorldSpace/UITextPopup.h"

COMPONENT(GameUI)

namespace {

constexpr float OpeningTime = 0.5f, CinematicTime = 0.5f;
constexpr int TextPopupCount = 10;

}    // namespace

void GameUI::OnAwake() {
    Pool::Instance().Preload(*_textPopupWorldspaceTemplate, TextPopupCount, true);
    // Opaque first, so that the fade below has something to uncover.
    SetFadeScreenAlpha(1);
    FadeScreen(false, OpeningTime);
}

// What the HUD tells.

/// The game starts after its interface, which so hears of everything that is loaded.
void GameUI::OnStarted() {
    PlayerInventory& inventory = Belongings();
    inventory.GoldChanged.Add(this, &GameUI::OnGoldChanged);
    inventory.ItemsChanged.Add(this, &GameUI::OnItemsChanged);
    inventory.ItemsReplaced.Add(this, &GameUI::OnItemsReplaced);
    GameLevel::Loaded->Add(this, &GameUI::OnLevelLoaded);
}

void GameUI::Tick() {
    if (!Game::Instance().IsInitialized()) return;
    const Crew& crew = TheCrew();
    // The maximum is brought up to date before the value. Both setters are called only on a
    // difference, although this runs every tick.
    if (const float stages = float(crew.EnergyMaxStage()); stages != _energyBar->Max()) _energyBar->SetMax(stages);
    _energyBar->sceneObject().SetActive(crew.EnergyEnabled());
    if (crew.Energy() != _energyBar->Value()) _energyBar->SetValue(crew.Energy());
}

void GameUI::OnLevelLoaded(GameLevel& level) {
    const bool isHome = level.Type() == GameLevelType::HUB;
    _items->DisplayWarehouse(isHome);
    _uiGold->SetDisplayPlusButton(isHome);
    UpdateButtons();
}

void GameUI::UpdateButtons() {
    // There must be a current level by now: its type decides which buttons belong to this island.
    const bool isHome = GameLevel::Current()->Type() == GameLevelType::HUB;
    const CutsceneProgression& seen = Game::Instance().CutsceneProgression();
    const auto show = [](const Ref<Button>& button, bool isShown) { button->sceneObject().SetActive(isShown); };
    show(_crewButton, Game::Instance().HUB()->IsUnlocked() || seen.Cutscene03StrongMan);
    show(_worldMapButton, seen.CutsceneHUBEnd);
    show(_hubReturnButton, !isHome && seen.CutsceneHUBEnd);
    show(_shopButton, isHome && seen.CutsceneHUBShop);
    show(_townHallButton, isHome && seen.CutsceneHUBTownHall);
    UpdateCardDeckButtonVisibility();
}

void GameUI::OnGoldChanged(bool isInstant) {
    const PlayerInventory& inventory = Belongings();
    _uiGold->sceneObject().SetActive(inventory.AlreadyGainedGold());
    _uiGold->Refresh(inventory.Gold(), isInstant);
}

void GameUI::OnItemsChanged(const Ref<ItemData>& item, int difference) {
    if (difference > 0) {
        _items->Add(item, difference);
    } else {
        // Passed without its sign: a difference of -3 removes 3. One of 0 comes here too and
        // removes 0.
        _items->Remove(item, -difference);
    }
}

void GameUI::OnItemsReplaced() {
    // The old list goes even if no inventory is bound; only the refilling depends on that.
    _items->Clear();
    const PlayerInventory& inventory = Belongings();
    if (!inventory.IsBound()) return;
    for (int i = 0; i < inventory.Items().Count(); ++i) {
        const DataCount<ItemData> item = inventory.Items().Item(i);
        _items->Add(item.Data(), item.Count());
    }
}

void GameUI::UpdateCardDeckButtonVisibility() {
    _cardDeckButton->sceneObject().SetActive(Game::Instance().CutsceneProgression().Cutscene01LilyUnlock);
}

// What concerns the whole picture.

void GameUI::SetIsHUDHidden(bool isHidden) { _hudSwitch = isHidden ? HideHUD() : nullptr; }

void GameUI::OnHUDHidden(bool isHidden) {
    _hudCanvas->SetEnabled(!isHidden);
    _joystickWhileHidden = isHidden ? DisableJoystick() : nullptr;
}

void GameUI::OnBoardsHidden(bool) {
    // Two claims call this, so the argument tells of only one of them and both are asked afresh.
    // Hidden speech wins over hidden boards, as its mask of 0 selects no layer at all.
    TargetCamera::Instance().UICamera().SetMask(_speechHidden.IsHeld()   ? 0
                                                : _boardsHidden.IsHeld() ? Layer::MaskUICinematic()
                                                                         : Layer::MaskUIAll());
}

void GameUI::OnJoystickDisabled(bool isDisabled) { _playerInput->SetEnabled(!isDisabled); }

// One hold stands for the switch, however often it is turned on, so a single false gives it back.
void GameUI::SetIsTimePaused(bool isPaused) { _timeSwitch = isPaused ? PauseTime() : nullptr; }

void GameUI::OnTimePaused(bool isPaused) {
    // Remembered on the way into the pause only: a scale of 0.5 becomes 0 and returns to 0.5
    // afterwards.
    if (isPaused) _originalTimeScale = Time::Scale();
    Time::SetScale(isPaused ? 0 : _originalTimeScale);
    _joystickWhilePaused = isPaused ? DisableJoystick() : nullptr;
}

Tween GameUI::FadeScreen(bool isIn, float duration) {
    return FadeScreen(isIn ? 1.0f : 0.0f, duration).SetEase(isIn ? Ease::OutSine : Ease::InQuart);
}

Tween GameUI::FadeScreen(float alpha, float duration) {
    _fading.Kill();
    return _fading = FadeTo(_fade, alpha, duration);
}

float GameUI::FadeScreenAlpha() const { return _fade->Color().a; }

void GameUI::SetFadeScreenAlpha(float alpha) {
    // A fade still running would overwrite this alpha.
    _fading.Kill();
    _fade->SetAlpha(alpha);
}

void GameUI::SetCinematicMode(bool isOn, bool isInstant) {
    if (isOn == _inCinematicMode) return;
    if (isOn) {
        // The Modal takes the HUD, the boards and the player's steps, and the joystick follows
        // through the hidden HUD. Resetting it gives them back.
        _scene.emplace();
    } else {
        _scene.reset();
    }
    _cinematicFading.Kill();
    _cinematicFading = FadeTo(_cinematicCanvasGroup, isOn ? 1 : 0, isInstant ? 0 : CinematicTime);
    _inCinematicMode = isOn;
    // Raised last, so that listeners who ask InCinematicMode get the new state.
    InCinematicModeChanged->Raise(*this);
}
