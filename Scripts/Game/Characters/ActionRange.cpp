/*
 * Keeps two lists in step: a range knows its targets, and a target knows the ranges it is in.
 * Contact is noticed on the target's side, which then registers with the range. Leaving, or
 * deactivating either side, clears both entries and raises TargetExited.
 */
#include "Scripts/Game/Characters/ActionRange.h"

#include "Engine/Physics/Collider.h"

COMPONENT(ActionRange)
COMPONENT(ActionRangeTarget)

void ActionRange::OnCreated() {
    _collider = Get<Collider>();
    // Brings the collider in line for a range that starts disabled.
    _collider->SetEnabled(IsEnabled());
}

void ActionRange::OnActivated() { _collider->SetEnabled(true); }

void ActionRange::OnDeactivated() {
    // Leave erases the target from _targets by way of UnregisterTarget, so each turn shortens the
    // list. This ends only because every living target listed here lists this range, too.
    while (!_targets.empty()) {
        const Ref<ActionRangeTarget> target = _targets.back();
        if (target) {
            target->Leave(*this);
        } else {
            _targets.pop_back();
        }
    }
    _collider->SetEnabled(false);
}

void ActionRange::RegisterTarget(ActionRangeTarget& target) {
    _targets.emplace_back(target);
    TargetEntered.Raise(*this, target);
}

void ActionRange::UnregisterTarget(ActionRangeTarget& target) {
    std::erase(_targets, Ref(target));
    TargetExited.Raise(*this, target);
}

void ActionRangeTarget::OnZoneEnter(Collider& other) {
    const Ref<ActionRange> range = other.Get<ActionRange>();
    // A repeated enter must not list the range twice.
    if (!range || std::count(_enteredActionRanges.begin(), _enteredActionRanges.end(), range) > 0) return;
    _enteredActionRanges.push_back(range);
    range->RegisterTarget(*this);
}

void ActionRangeTarget::OnZoneExit(Collider& other) {
    if (const Ref<ActionRange> range = other.Get<ActionRange>()) Leave(range);
}

void ActionRangeTarget::OnDeactivated() {
    // A copy, since handlers of TargetExited run inside the loop and may change the list.
    for (const Ref<ActionRange>& range : std::vector(_enteredActionRanges)) {
        if (range) range->UnregisterTarget(*this);
    }
    _enteredActionRanges.clear();
}

void ActionRangeTarget::Leave(const Ref<ActionRange>& range) {
    // An exit may still arrive after a deactivation has ended the contact; it is not told twice.
    if (std::count(_enteredActionRanges.begin(), _enteredActionRanges.end(), range) == 0) return;
    range->UnregisterTarget(*this);
    std::erase(_enteredActionRanges, range);
}
