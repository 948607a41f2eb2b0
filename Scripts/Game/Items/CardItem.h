#pragma once
#include "Engine/Core/Curve.h"
#include "Engine/Scene/Component.h"

class BoxCollider;
class CardData;
class SpriteRenderer;

/// A card that lies in the world. It bounces when it is switched on; then the player can pick it up, and is shown it,
/// but does not get it by that.
class CardItem : public Component {
    FIELDS(Component, _bounceCurveY, _bounceCurveXZ, _cardData)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void OnZoneEnter(Collider& other) override;

private:
    Sequence OnActivatedSequence();
    Sequence OnZoneEnterSequence(Ref<Collider> other);

    // Over a second, from where it lies.
    Curve _bounceCurveY;    // only the first half of it
    Curve _bounceCurveXZ;
    Ref<CardData> _cardData;

    Vector3 _initPos{0};
    Ref<BoxCollider> _boxCollider;
    Ref<SpriteRenderer> _spriteRenderer;
};
