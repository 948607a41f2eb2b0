/*
 * Splits an interaction by who comes. Others go straight to the base class; for the player a
 * sequence waits until the thumb has steered, lifted and stayed off for ConfirmDuration, passes
 * the begin on, and passes the end on when the thumb is back. _isPlayerHoldInteracting marks a
 * begin that still lacks its end.
 */
#include "Scripts/Game/Interactable/DelegatePlayerHoldInteractable.h"

#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Interaction/IInteractor.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/TargetArrow.h"

COMPONENT(DelegatePlayerHoldInteractable)

void DelegatePlayerHoldInteractable::OnBeginInteract(IInteractor& interactor) {
    if (GamePlayer::IsPlayer(interactor)) {
        _playerConfirm.Start(PlayerSequence(interactor), &interactor.sceneObject());
    } else {
        DelegateInteractable::OnBeginInteract(interactor);
    }
}

Sequence DelegatePlayerHoldInteractable::PlayerSequence(Ref<IInteractor> interactor) {
    const Ref<GamePlayer> player = Game::Instance().Player();
    const Ref<TargetArrow> arrow = player->TargetArrow();
    while (IsEnabled()) {
        // Whoever arrives without steering begins nothing until the thumb has been down and up
        // once.
        co_await Until([&player] { return player->MoveInputHeld(); });
        arrow->SetTarget(_arrowTarget);
        arrow->SetIsHighlighted(false);
        co_await Until([&player] { return !player->MoveInputHeld(); });

        double stillSince = Time::Now();
        // A touch starts the count over. With the default of -1 the loop is skipped, as 0 < -1 is
        // false.
        while (Time::Now() - stillSince < ConfirmDuration) {
            co_await NextFrame();
            if (player->MoveInputHeld()) stillSince = Time::Now();
        }
        if (player->DisableMoveInput()) continue;    // a screen has opened: the thumb left for that
        _isPlayerHoldInteracting = true;    // before: the owner may send the player away at once
        DelegateInteractable::OnBeginInteract(*interactor);
        arrow->SetIsHighlighted(true);

        co_await Until([&player] { return player->MoveInputHeld(); });
        _isPlayerHoldInteracting = false;
        DelegateInteractable::OnEndInteract(*interactor);
        arrow->SetIsHighlighted(false);
    }
}

void DelegatePlayerHoldInteractable::OnEndInteract(IInteractor& interactor) {
    if (!GamePlayer::IsPlayer(interactor)) {
        DelegateInteractable::OnEndInteract(interactor);
        return;
    }
    // Leaving may cut the sequence off between begin and end, so the end that it still owes is
    // passed on here.
    if (std::exchange(_isPlayerHoldInteracting, false)) DelegateInteractable::OnEndInteract(interactor);
    _playerConfirm.Stop();
    Game::Instance().Player()->TargetArrow()->SetTarget(nullptr);
}
