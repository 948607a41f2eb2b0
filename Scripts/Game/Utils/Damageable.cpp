#include "Scripts/Game/Utils/Damageable.h"

COMPONENT(Damageable)

void Damageable::ApplyDamage(int damage, Vector3 position) {
    HP = Numbers::ToInt(std::max(double(HP) - damage, 0.0));
    _onHit.Raise(*this, position);
    if (HP == 0) _onDie.Raise(*this, position);    // whoever heard of the hit may have healed it
}
