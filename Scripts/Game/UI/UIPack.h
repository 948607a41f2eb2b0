#pragma once
#include "Engine/Scene/Component.h"
#include "Scripts/Game/UI/Modal.h"

class CanvasGroup;
class ICardProvider;

/// A pack of cards, over the shop. Opens when its object is switched on; switching off the component closes it.
class UIPack : public Component {
public:
    /// Hands over the cards and says thank you.
    void Buy();

    FIELDS(Component, _fade, _pack, _thanks, _cross, _stars, _cards)
    OPERATIONS(Buy)

protected:
    void OnActivated() override;
    void OnDeactivated() override;

private:
    Sequence ShowSequence();
    Sequence BuySequence();
    Sequence HideSequence();

    Ref<CanvasGroup> _fade;
    Ref<SceneObject> _pack, _thanks, _cross, _stars;
    std::vector<Ref<ICardProvider>> _cards;

    std::optional<Modal> _modal;
    SequenceHandle _change;
};
