/*
 * Takes a pack through showing, buying and hiding, each a sequence started through _change. Buy
 * ends by disabling the component, which leads through OnDeactivated to HideSequence, and that
 * switches the object off.
 */
#include "Scripts/Game/UI/UIPack.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/InterfaceTweens.h"
#include "Engine/Scene/SceneTweens.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Items/PlayerInventory.h"

COMPONENT(UIPack)

namespace {

constexpr float ChangeTime = 0.5f;
constexpr float CrossDelay = 0.3f;    // after the pack begins to grow
constexpr float ThanksTime = 4;

}    // namespace

void UIPack::OnActivated() {
    _modal.emplace();
    _stars->SetActive(false);
    _fade->SetAlpha(0);
    _pack->SetLocalScale(0);
    _thanks->SetLocalScale(0);
    _cross->SetActive(false);
    _change.Start(ShowSequence(), this);
}

void UIPack::OnDeactivated() {
    _cross->SetActive(false);
    _change.Start(HideSequence(), this);    // nothing happens if its object is off already
    _modal.reset();
}

Sequence UIPack::ShowSequence() {
    co_await FadeTo(_fade, 1, ChangeTime);
    ScaleTo(_pack, 1, ChangeTime);
    co_await Seconds(CrossDelay);
    _cross->SetActive(true);
    _stars->SetActive(true);
}

void UIPack::Buy() {
    // Handed over before the animation, so closing early costs the player nothing.
    for (const Ref<ICardProvider>& card : _cards) Belongings().AddCards(card->Card(), 1);
    _change.Start(BuySequence(), this);
}

Sequence UIPack::BuySequence() {
    co_await NextFrame();
    co_await ScaleTo(_pack, 0, ChangeTime);
    ScaleTo(_thanks, 1, ChangeTime);
    co_await Seconds(ThanksTime);
    // Only the component goes off here. The object has to stay on for HideSequence to play.
    SetEnabled(false);
}

/// However it ends, the player can go on.
Sequence UIPack::HideSequence() {
    // A Modal of its own, since OnDeactivated resets _modal right after starting this. It lasts as
    // long as the sequence does.
    const Modal modal;
    ScaleTo(_pack, 0, ChangeTime);
    co_await ScaleTo(_thanks, 0, ChangeTime);
    _fade->SetAlpha(0);
    sceneObject().SetActive(false);
}
