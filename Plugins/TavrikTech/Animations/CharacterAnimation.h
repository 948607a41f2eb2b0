#pragma once
#include <optional>

#include "Engine/Core/Event.h"
#include "Engine/Time/Tween.h"
#include "Plugins/TavrikTech/Animations/CharacterAnimationInfo.h"
#include "Plugins/TavrikTech/FX/VisibilityTrigger.h"

class Animator;
class ClipPlayer;
class ICharacterAnimationTarget;

/// Animates a character: how it walks, by its ICharacterAnimationTarget, and what it does, as it is told. Sits beside
/// the animator, on the body or below it. Rests while nobody sees the model, if a VisibilityTrigger tells it so.
///
///     _animation->Play(CharacterActionAnimation::Light, 0.5f, 0, CharacterAnimation::ActionLayer::Default);
class CharacterAnimation : public Component, public IVisibilityTriggerHandler {
public:
    enum class ActionLayer {
        Default,    // the whole body, or only its upper half while it walks or turns
        Base,       // the whole body
        UpperBody
    };

    /// Keeps the head from looking around as long as it exists.
    class ProceduralAnimationPauser {
    public:
        explicit ProceduralAnimationPauser(CharacterAnimation& animation);
        ProceduralAnimationPauser(ProceduralAnimationPauser&&) = default;
        ProceduralAnimationPauser& operator=(ProceduralAnimationPauser&& other) noexcept;
        ~ProceduralAnimationPauser() { Dispose(); }
        void Dispose();

    private:
        Ref<CharacterAnimation> _characterAnimation;
    };

    /// A clip to play as it is, with the seconds to fade to it.
    struct PlayAnimationInfo {
        Ref<::AnimationClip> AnimationClip;
        float TransitionDuration = 0;
        float NormalizedSpeed = 1;
    };

    /// A foot touches the ground.
    Event<> StepTriggered;

    const Ref<::Animator>& Animator() const { return _animator; }
    const Ref<CharacterAnimationInfo>& AnimationInfo() const { return _characterAnimationInfo; }
    /// Without one, nothing moves.
    void SetAnimationInfo(const Ref<CharacterAnimationInfo>& info);

    // Actions.

    /// So that the action has its effect after `duration` seconds. `comboIndex` counts the blows of an attack.
    void Play(CharacterActionAnimation actionAnimation, float duration, int comboIndex, ActionLayer layer);
    /// Waits with a raised hand, until the next Play or Stop.
    void PlayHold(CharacterActionAnimation actionAnimation, ActionLayer layer);
    /// One after the other, over everything else. The handle runs until the last one has ended.
    SequenceHandle Play(std::vector<PlayAnimationInfo> playAnimationInfos);
    SequenceHandle Play(const Ref<::AnimationClip>& animationClip, float transitionDuration, float normalizedSpeed) {
        return Play({{animationClip, transitionDuration, normalizedSpeed}});
    }
    void PlayHurt();
    void PlaySpawn();
    void Stop(bool isInterruption);

    bool IsHoldingAction() const;
    bool IsPlayingSpawn() const { return _isPlayingSpawn; }
    CharacterActionAnimation LatestActionAnimation() const { return _latestActionAnimation; }
    ActionLayer LatestActionAnimationLayer() const { return _latestActionAnimationLayer; }

    // Movement.

    bool IsSwimming() const { return _isSwimming; }
    void SetIsSwimming(bool isSwimming);
    /// Shown instead of the target's speed.
    const std::optional<float>& MoveSpeedOverride() const { return _moveSpeedOverride; }
    void SetMoveSpeedOverride(std::optional<float> speed) { _moveSpeedOverride = speed; }

    /// Frozen, because nobody looks.
    bool Sleep() const { return _sleep; }
    void OnVisibilityChanged(bool visible) override { SetSleep(!visible); }

    /// Set while an action needs the head, or while somebody holds a pauser.
    bool IsProceduralAnimationsPaused() const { return _isActionPausing || _pauserCount > 0; }
    ProceduralAnimationPauser ProceduralAnimationsPauser() { return ProceduralAnimationPauser(*this); }

    FIELDS(Component, _characterAnimationInfo, _referenceScale)
    OPERATIONS(Step)

protected:
    void OnCreated() override;
    void OnActivated() override;
    void Tick() override;

private:
    friend class CharacterStateMachine;

    void SetSleep(bool isAsleep);
    void Step() { StepTriggered.Raise(); }    // clips call it
    void ShowActionOn(CharacterActionAnimation actionAnimation, ActionLayer layer);
    void UpdateActionLayerWeights();

    Sequence PlayClipListSequence(std::vector<PlayAnimationInfo> clips);

    bool UpdateSlope();
    void UpdateSpeed(float speed);
    void UpdateFlags();
    /// True if it has changed.
    bool UpdateFlag(std::int32_t id, bool& previous, bool value);

    // For the state behaviours of the animator.
    float ActionTimeNormalized() const { return _actionTimeNormalized; }
    void OnActionAnimationEnded() { _isActionPausing = false; }

    Ref<CharacterAnimationInfo> _characterAnimationInfo;
    float _referenceScale = 1;    // at which the speeds of the clips hold

    Ref<::Animator> _animator;
    Ref<ClipPlayer> _clipPlayer;
    SequenceHandle _clipSequence;
    Ref<ICharacterAnimationTarget> _target;
    bool _sleep = false;

    CharacterActionAnimation _latestActionAnimation = CharacterActionAnimation::Light;
    ActionLayer _latestActionAnimationLayer = ActionLayer::Default;
    float _actionTimeNormalized = 1;    // how long the whole action takes, in seconds
    bool _isPlayingSpawn = false, _isActionPausing = false;
    int _pauserCount = 0;

    bool _isSwimming = false;
    Tween _swimTween;
    std::optional<float> _moveSpeedOverride;

    // What the animator knows. Numbers rest once the speed has been the same for a while.
    float _previousSpeed = -Math::Infinity, _previousGroundSlope = 0, _smoothMoveLerpVelocity = 0;
    double _latestSpeedChangedTime = -Math::Infinity;
    bool _previousIsMoving = false, _previousIsTurning = false, _previousIsFalling = true;
};
ENUM(CharacterAnimation::ActionLayer, Default, Base, UpperBody)
