#pragma once
#include "Engine/Audio/AudioClip.h"
#include "Engine/Time/Sequence.h"
#include "Plugins/TavrikTech/Interaction/Interactable.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Interactable/ICrewmateAccessible.h"

class ActionRangeTarget;
class PoolableParticleFX;

/// A tree, rock or bush that yields items. Whoever stands at it works at it, hit by hit, until it is empty; then it
/// grows back. It remembers nothing: each visit finds it full.
class ItemDropOnHitInteractable : public Interactable, public ICrewmateAccessible {
public:
    const Ref<::ItemData>& ItemData() const { return _item; }
    /// So many in all, from full to empty.
    float MaxDrop() const { return float(_maxDrop); }
    /// Seconds after the last hit until it begins to grow back.
    int RefillTime() const { return _refillTime; }
    bool IsEmpty() const { return _isEmpty; }

    /// The first of those that show.
    Ref<SceneObject> HeadTrackingTarget() const override;

    /// Crewmates work only at what they look for: say so when one has changed its mind.
    using Interactable::NotifyCanInteractChanged;

    FIELDS(Interactable, _actionRangeTarget, _headTrackingTargets, _item, _action, _characterMoveSpeedMultiplier,
           _forceLookAt, _healthPoint, _maxDrop, _refillTime, _steps, _endStep, _hitFX, _endFX, _particleYOffset,
           _itemDropYOffset, _itemDropPower, _actionSFXClips)

protected:
    bool CanInteract(IInteractor& interactor) override;
    void OnBeginInteract(IInteractor& interactor) override;
    void OnEndInteract(IInteractor& interactor) override;

    void OnCreated() override;
    void OnActivated() override;

private:
    /// Somebody who stands at it.
    struct Worker {
        Ref<CrewmateCharacter> body;
        int targets = 0;    // resource nodes within its reach
        bool showsItem = false;
        SequenceHandle lookAt;
    };

    /// Whose body this is, or a part of it; null for everybody else.
    Worker* FindWorker(const Component& part);
    void ActionTargetEntered(ActionRange& sender, ActionRangeTarget& target);
    void ActionTargetExited(ActionRange& sender, ActionRangeTarget& target);
    void SetWorks(CrewmateCharacter& body, bool works) const;
    Sequence LookAtSequence(Ref<CrewmateCharacter> body);

    void CharacterActionAnimationHit(CrewmateCharacter& sender);
    void ApplyHit(CrewmateCharacter& character);
    void OnHit(CrewmateCharacter& character);
    void DropItem(CrewmateCharacter& character) const;

    Sequence EndSequence(Ref<CrewmateCharacter> character);
    void OnFinished(const Ref<CrewmateCharacter>& character);
    Sequence ResetSequence();
    void OnReset();

    void RefreshStep();
    void PlayStep(std::int32_t trigger);
    void PlayFX(const Ref<PoolableParticleFX>& fx);

    Ref<ActionRangeTarget> _actionRangeTarget;
    std::vector<Ref<SceneObject>> _headTrackingTargets;
    Ref<::ItemData> _item;
    CrewmateCharacter::Action _action = CrewmateCharacter::Action::None;
    float _characterMoveSpeedMultiplier = 1;
    bool _forceLookAt = false;
    int _healthPoint = 0;
    int _maxDrop = 0;
    int _refillTime = 20;
    std::vector<Ref<SceneObject>> _steps;    // from untouched to nearly empty
    Ref<SceneObject> _endStep;
    Ref<PoolableParticleFX> _hitFX, _endFX;    // the second may be empty
    float _particleYOffset = 0.5f, _itemDropYOffset = 0.5f, _itemDropPower = 4;
    std::vector<Ref<AudioClip>> _actionSFXClips;

    std::vector<Worker> _workers;
    float _currentHealthPoint = 0;
    float _dropCumul = 0;    // the part of an item that is owed
    bool _isEmpty = false;
    SequenceHandle _reset;
};
