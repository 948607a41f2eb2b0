#pragma once
#include "Engine/Core/WiredEvent.h"
#include "Engine/Scene/Component.h"

/// Takes hits until it has none left. Each time it is switched on it is whole again.
class Damageable : public Component {
public:
    int HP = 0;

    int MaxHP() const { return _maxHP; }
    /// For the next time.
    void SetMaxHP(int maxHP) { _maxHP = maxHP; }

    void ApplyDamage(int damage) { ApplyDamage(damage, sceneObject().Position()); }
    void ApplyDamage(int damage, Vector3 position);

    FIELDS(Component, _maxHP, _onHit, _onDie)

protected:
    void OnActivated() override { HP = _maxHP; }

private:
    int _maxHP = 50;
    WiredEvent<Damageable&, Vector3> _onHit, _onDie;    // and where
};
