/*
 * Runs a card in the world through two sequences: a bounce on activation, then a jump to the
 * player who touches it, after which the card is displayed and its object destroyed. The collider
 * is the gate between them, as it is on only from the end of the bounce until the first touch.
 */
#include "Scripts/Game/Items/CardItem.h"

#include "Engine/Graphics/SpriteRenderer.h"
#include "Engine/Physics/Colliders.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Utils/AnimationUtils.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/UI/GameUI.h"
#include "Scripts/Game/UI/UICardUnlock.h"

COMPONENT(CardItem, {.needs = {&BoxCollider::Class(), &SpriteRenderer::Class()}})

void CardItem::OnCreated() {
    _initPos = sceneObject().Position();
    _boxCollider = Get<BoxCollider>();
    _spriteRenderer = Get<SpriteRenderer>();
}

void CardItem::OnActivated() {
    // A bounce still running from an earlier activation would move the card too and switch the
    // collider on early.
    StopAll(this);
    _boxCollider->SetEnabled(false);
    _spriteRenderer->SetEnabled(true);
    ::Run(OnActivatedSequence(), this);
}

Sequence CardItem::OnActivatedSequence() {
    for (float time = 0; time <= 1; time += Time::Delta()) {
        const float aside = _bounceCurveXZ.At(time);
        sceneObject().SetPosition(_initPos + Vector3(aside, _bounceCurveY.At(time * 0.5f), aside));
        co_await NextFrame();
    }
    _boxCollider->SetEnabled(true);
}

void CardItem::OnZoneEnter(Collider& other) {
    if (!GamePlayer::IsPlayer(other)) return;
    // Off before the jump starts, so that the moving card does not set off a second pickup.
    _boxCollider->SetEnabled(false);
    ::Run(OnZoneEnterSequence(other), this);
}

Sequence CardItem::OnZoneEnterSequence(Ref<Collider> other) {
    co_await AnimationUtils::JumpTo(sceneObject(), other->sceneObject());
    GameUI::Instance().Screen<UICardUnlock>().DisplayCard(_cardData, true);
    Destroy(sceneObject());
}
