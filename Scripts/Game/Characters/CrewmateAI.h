#pragma once
#include "Engine/Scene/Component.h"
#include "Plugins/TavrikTech/Navigation/INavigatorDriver.h"

class CrewmateCharacter;
class ItemData;
class NavigationPositionGroup;

/// Lets a crewmate act on its own. Disabled on the body that the player moves.
class CrewmateAI : public Component, public INavigatorDriver {
public:
    const Ref<CrewmateCharacter>& Character();
    /// Busy, and not only on its way.
    bool IsWorking();
    /// What it gathers; may be empty. Nothing else lets it work.
    const Ref<ItemData>& TargetItemData() const { return _targetItemData; }
    void SetTargetItemData(const Ref<ItemData>& item) { _targetItemData = item; }
    /// Puts the body where it wants to be: at once, or behind a fade.
    void WarpToDestination(bool isInstant);
    /// It has been rescued, and gets up.
    void OnUnlock();

    /// The cooking pot has called it: it comes, and eats until the crew has had enough.
    bool NeedToEat() const { return _needToEat; }
    void SetNeedToEat(bool needToEat) { _needToEat = needToEat; }
    bool IsEating() const { return _eating.IsRunning(); }
    SceneObject& HeadTransform() const { return *_headTransform; }

    FIELDS(Component, _headTransform)

protected:
    void OnActivated() override;
    void Tick() override;
    void OnDeactivated() override;

private:
    Sequence UnlockSequence();
    Sequence EatingSequence();
    void LeaveTable();

    Ref<SceneObject> _headTransform;

    Ref<CrewmateCharacter> _character;
    Ref<ItemData> _targetItemData;
    bool _needToEat = false;
    SequenceHandle _eating;
    Ref<NavigationPositionGroup> _table;    // where it has a place
};
