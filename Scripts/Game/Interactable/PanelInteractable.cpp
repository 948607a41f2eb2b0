/*
 * Opens a screen of the interface when the player stops at a house for a moment. The shared base
 * registers the condition and the action once, and each house supplies only Open, which activates
 * either the screen's object or the screen component alone. The shop and the town hall also act
 * when they start: one puts its keeper in place, the other shows a button that goes again with the
 * building.
 */
#include "Scripts/Game/Interactable/PanelInteractable.h"

#include "Engine/Interface/Control.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameProfile.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICardDeck.h"
#include "Scripts/Game/UI/UIShop.h"
#include "Scripts/Game/UI/UITownHall.h"
#include "Scripts/Game/UI/UIWorldMap.h"

COMPONENT(PanelInteractable)
COMPONENT(CardHouseInteractable)
COMPONENT(DockInteractable)
COMPONENT(ShopInteractable)
COMPONENT(TownHallInteractable)

void PanelInteractable::OnCreated() {
    DelegatePlayerHoldInteractable::OnCreated();
    Set([](auto&, IInteractor& who) { return GamePlayer::IsPlayer(who); }, [this](auto&, auto&) { Open(); }, nullptr);
    ConfirmDuration = 0.5f;
}

void CardHouseInteractable::Open() { GameUI::Instance().Screen<UICardDeck>().sceneObject().SetActive(true); }

void DockInteractable::Open() { GameUI::Instance().Screen<UIWorldMap>().sceneObject().SetActive(true); }
void ShopInteractable::Open() { GameUI::Instance().Screen<UIShop>().SetEnabled(true); }
void TownHallInteractable::Open() { GameUI::Instance().Screen<UITownHall>().SetEnabled(true); }

void ShopInteractable::OnStarted() {
    const Ref<CrewmateCharacter>& nate = _nateData->InstantiatedCharacter();
    // The player may be Nate.
    if (!Game::Instance().CutsceneProgression().CutsceneHUBShop || !nate || GamePlayer::IsPlayer(*nate)) return;
    // His AI goes off at once, while the move to the counter waits two frames in
    // OnStartedSequence; left on, it could lead him away again.
    nate->AI()->SetEnabled(false);
    nate->SetCanBePushed(false);
    Run(OnStartedSequence(), this);
}

/// The crew, which has just come, is sent about the harbour first.
Sequence ShopInteractable::OnStartedSequence() {
    co_await NextFrame();
    co_await NextFrame();
    _nateData->InstantiatedCharacter()->Navigator()->WarpTo(*_natePositionTransform, false);
}

void TownHallInteractable::OnStarted() { GameUI::Instance().TownHallButton()->sceneObject().SetActive(true); }

void TownHallInteractable::OnDestroyed() {
    PanelInteractable::OnDestroyed();
    // When the game closes, the interface may be gone before the building, so it is asked for only
    // if it still exists.
    if (GameUI::HasInstance()) GameUI::Instance().TownHallButton()->sceneObject().SetActive(false);
}
