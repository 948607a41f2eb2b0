#pragma once
#include "Engine/Time/Sequence.h"
#include "Plugins/TavrikTech/Interaction/DelegateInteractable.h"

/// What the player uses by stopping in it: it begins once the thumb has left the joystick, and ends when the thumb is
/// back. An arrow shows where. Everybody else uses it at once.
///
/// Its owner sets the rest in its creation:
///
///     _interactable->Set(nullptr, [this](auto&, IInteractor& who) { Open(who); }, nullptr);
///     _interactable->ConfirmDuration = 0.5f;
class DelegatePlayerHoldInteractable : public DelegateInteractable {
public:
    float ConfirmDuration = -1;    // seconds without a touch before it begins

    Vector3 UITargetPosition() const override { return _arrowTarget->Position(); }

    FIELDS(DelegateInteractable, _arrowTarget)

protected:
    void OnBeginInteract(IInteractor& interactor) override;
    void OnEndInteract(IInteractor& interactor) override;

private:
    Sequence PlayerSequence(Ref<IInteractor> interactor);

    Ref<SceneObject> _arrowTarget;

    SequenceHandle _playerConfirm;
    bool _isPlayerHoldInteracting = false;    // it has begun, and not yet ended
};
