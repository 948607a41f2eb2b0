#pragma once
#include "Engine/Scene/Component.h"
#include "Plugins/TavrikTech/Navigation/INavigatorDriver.h"

class CrewmateCharacter;
class ItemData;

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

    FIELDS(Component)

protected:
    void OnActivated() override;

private:
    Sequence UnlockSequence();

    Ref<CrewmateCharacter> _character;
    Ref<ItemData> _targetItemData;
};
