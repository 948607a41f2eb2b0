#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Scene/Component.h"

class ActionRangeTarget;

/// How far the hands of a body reach: the trigger beside it knows what can be worked at from here.
class ActionRange : public Component {
public:
    Event<ActionRange&, ActionRangeTarget&> TargetEntered, TargetExited;

    const std::vector<Ref<ActionRangeTarget>>& Targets() const { return _targets; }

    FIELDS(Component)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;

private:
    friend class ActionRangeTarget;
    void RegisterTarget(ActionRangeTarget& target);
    void UnregisterTarget(ActionRangeTarget& target);

    Ref<Collider> _collider;
    std::vector<Ref<ActionRangeTarget>> _targets;    // as they came
};

/// What hands can work at, for as long as its collider touches an ActionRange.
class ActionRangeTarget : public Component {
public:
    const std::vector<Ref<ActionRange>>& EnteredActionRanges() const { return _enteredActionRanges; }

    FIELDS(Component)

protected:
    void OnZoneEnter(Collider& other) override;
    void OnZoneExit(Collider& other) override;
    void OnDeactivated() override;

private:
    friend class ActionRange;
    void Leave(const Ref<ActionRange>& range);

    std::vector<Ref<ActionRange>> _enteredActionRanges;
};
