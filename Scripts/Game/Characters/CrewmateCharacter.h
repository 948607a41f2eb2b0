#pragma once
#include "Plugins/TavrikTech/Interaction/SimpleInteractor.h"
#include "Plugins/TavrikTech/Utils/GetOrAdd.h"
#include "Scripts/Game/Items/Inventory.h"

class ActionRange;
class CardData;
class CharacterAnimation;
class CharacterControllerNavigator;
class CharacterFX;
class CharacterHeadTracker;
class CrewmateAI;
class CrewmateData;
class ParagliderCharacter;
class StaminaCharacter;
class SwimCharacter;
class UICrewmateMessage;

/// The body of a crewmate, also of the one that the player moves. Its object is named like the crewmate.
class CrewmateCharacter : public SimpleInteractor, public IInventoryProvider {
public:
    /// What it works at. While it does, it holds the tool for it and swings again and again.
    enum class Action { None, Mining, WoodCutting, TreeShaking, Build, Factoring };

    const Ref<CrewmateData>& Data() const { return _data; }
    CrewmateInventory& Inventory() { return _inventory; }

    /// Where what it collects goes: to the player if the player moves it.
    ::Inventory& GetInventory() override;
    SceneObject& CollectTransform() override { return *_inventoryCollectTransform; }

    // Its parts.

    const Ref<CharacterControllerNavigator>& Navigator();
    const Ref<::CharacterAnimation>& CharacterAnimation();
    const Ref<::CharacterHeadTracker>& CharacterHeadTracker();
    const Ref<CharacterFX>& FX();
    const Ref<CrewmateAI>& AI();
    const Ref<::StaminaCharacter>& StaminaCharacter();
    const Ref<::SwimCharacter>& SwimCharacter();
    const Ref<::ParagliderCharacter>& ParagliderCharacter();
    const Ref<::ActionRange>& ActionRange() const { return _actionRange; }
    /// What it says.
    const Ref<UICrewmateMessage>& UIMessage() const { return _uiMessage; }
    const Ref<SceneObject>& CameraTrackingTransform() const { return _cameraTrackingTransform; }

    // How it moves. A lower speed counts at once, a higher one within a moment.

    float MoveSpeed() const { return _moveSpeed; }
    void SetMoveSpeed(float speed);
    float MoveSpeedMultiplier() const { return _moveSpeedMultiplier; }
    void SetMoveSpeedMultiplier(float multiplier);
    float TurnSpeed() const { return _turnSpeed; }
    void SetTurnSpeed(float speed);
    float TurnSpeedMultiplier() const { return _turnSpeedMultiplier; }
    void SetTurnSpeedMultiplier(float multiplier);
    /// After water and air: the multiplier that counts on the ground.
    void RestoreMoveSpeedMultiplier();

    /// Somebody else directs it: no lift carries it on, and it does nothing by itself. True if it did until now.
    bool TakeOver();
    /// After it has walked through others: it keeps its distance again,
    /// and stays on land unless the player swims with it.
    void RestoreLayer();

    bool CanBePushed() const { return _canBePushed; }
    void SetCanBePushed(bool canBePushed) { _canBePushed = canBePushed; }
    /// What it keeps facing, whichever way it goes.
    Ref<SceneObject> StrafingTarget;
    /// In each frame of its work, so that it touches what it works at: it comes as near as if it stood at `place`, or up
    /// to what is in between.
    void StepUpTo(Vector3 work, Vector3 place);
    /// The last safe ground that the player led it over.
    Vector3 RespawnPosition() const { return _respawnPosition; }

    // How it works.

    Action CurrentAction() const { return _currentAction; }
    void SetCurrentAction(Action action);
    /// The tool hits. Each swing does this once.
    Event<CrewmateCharacter&> ActionAnimationHit;
    /// The hammer comes down, as one sees it.
    Event<CrewmateCharacter&> Struck;
    void Strike() { Struck.Raise(*this); }
    Event<CrewmateCharacter&> CurrentActionChanged;
    /// In the hand now; may be empty.
    const Ref<SceneObject>& CurrentTool() const { return _currentTool; }

    /// Works out the following from ranks, ratings and the crew's energy, and the speeds besides.
    void UpdateStats();
    float ActionSpeedMultiplier() const { return _actionSpeedMultiplier; }
    float ActualMiningPower() const { return _miningPower; }
    float ActualWoodCuttingPower() const { return _woodCuttingPower; }
    float ActualGatheringPower() const { return _gatheringPower; }
    float ActualBuildPower() const { return _buildPower; }
    float ActualFactoryPower() const { return _factoryPower; }
    /// What a hit takes from a tree or a rock.
    float GetCurrentActionPower() const;

    /// Vanishes and appears at another place. About half a second.
    SequenceHandle WarpToWithFade(Vector3 position, const Quaternion& rotation, bool samplePosition);
    /// For a body that waits on an island to be rescued: goes, and returns true,
    /// if its crewmate is in the crew already.
    bool CheckAlreadyUnlocked();

    FIELDS(SimpleInteractor, _actionRange, _axe, _pickaxe, _hammer, _uiMessage, _cameraTrackingTransform,
           _inventoryCollectTransform, _axeCardData, _pickaxeCardData, _swimCardData, _paragliderCardData)
    OPERATIONS(Strike)

protected:
    void OnCreated() override;
    void OnDestroyed() override;
    void Tick() override;
    void LateTick() override;
    void OnControllerHit(const ControllerHit& hit) override;

private:
    struct Work;
    static const Work& WorkOf(Action action);

    void UpdateMoveSpeed();
    void UpdateTurnSpeed();
    Sequence ActionLoopSequence(const Work& work, float speed);
    /// How much of it there is before it touches something or somebody.
    float FreeWay(Vector3 direction, float length);
    void UpdateTool();
    Sequence WarpToWithFadeSequence(Vector3 position, Quaternion rotation, bool samplePosition);
    void SampleRespawnPosition();
    void Push(CrewmateCharacter& other, const ControllerHit& hit);
    void BounceOff(const ControllerHit& hit);

    Ref<::ActionRange> _actionRange;
    Ref<SceneObject> _axe, _pickaxe, _hammer;
    Ref<UICrewmateMessage> _uiMessage;
    Ref<SceneObject> _cameraTrackingTransform, _inventoryCollectTransform;
    Ref<CardData> _axeCardData, _pickaxeCardData, _swimCardData, _paragliderCardData;

    GetOrAdd<CharacterControllerNavigator> _navigator;
    ::GetInChildren<::CharacterAnimation> _characterAnimation;
    ::GetInChildren<CharacterFX> _fx;
    GetOrAdd<::CharacterHeadTracker> _characterHeadTracker;
    GetOrAdd<CrewmateAI> _ai;
    GetOrAdd<::StaminaCharacter> _staminaCharacter;
    GetOrAdd<::SwimCharacter> _swimCharacter;
    GetOrAdd<::ParagliderCharacter> _paragliderCharacter;

    Ref<CrewmateData> _data;
    CrewmateInventory _inventory{*this};

    float _moveSpeed = 0, _moveSpeedMultiplier = 1, _smoothVelocityMoveSpeed = 0;
    float _turnSpeed = 0, _turnSpeedMultiplier = 1;
    bool _canBePushed = true;
    Vector3 _respawnPosition{0};
    double _latestRespawnSampleTime = -Math::Infinity;
    std::int64_t _latestBounceFrame = -1;

    Action _currentAction = Action::None;
    SequenceHandle _actionLoop;
    Ref<SceneObject> _currentTool;

    float _actionSpeedMultiplier = 1;
    float _miningPower = 1, _woodCuttingPower = 1, _gatheringPower = 1, _buildPower = 1, _factoryPower = 1;
};
ENUM(CrewmateCharacter::Action, None, Mining, WoodCutting, TreeShaking, Build, Factoring)
