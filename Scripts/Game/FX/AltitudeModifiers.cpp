/*
 * Zones shift a part of whatever enters them and put it back on leaving; objects without
 * AltitudeModifiable pass unaffected.
 */
#include "Scripts/Game/FX/AltitudeModifiers.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Scene/SceneTweens.h"

COMPONENT(AltitudeModifiable)
COMPONENT(AltitudeModifierArea)

namespace {

constexpr float MoveTime = 0.1f;

}    // namespace

void AltitudeModifiable::OnCreated() { _startY = _target->LocalPosition().y; }

void AltitudeModifiable::AddOffset(float value) {
    // Counted from the start height: at 1, an offset of 0.5 and then one of 0.2 lead to 1.2, not
    // 1.7.
    MoveLocalAxisTo(_target, 1, _startY + value, MoveTime).SetEase(Ease::InCubic);
}

void AltitudeModifiable::RemoveOffset() { MoveLocalAxisTo(_target, 1, _startY, MoveTime).SetEase(Ease::OutCubic); }

void AltitudeModifierArea::OnZoneEnter(Collider& other) {
    if (const auto visitor = other.Get<AltitudeModifiable>()) visitor->AddOffset(_altitudeModifier);
}

void AltitudeModifierArea::OnZoneExit(Collider& other) {
    if (const auto visitor = other.Get<AltitudeModifiable>()) visitor->RemoveOffset();
}
