#pragma once
#include <optional>
#include <typeindex>
#include <unordered_map>

#include "Engine/Physics/Physics.h"
#include "Engine/Scene/Component.h"

class IGroundBehaviour;

/// What one kind of ground does to one character. See GroundBehaviourHandler.
class IGroundBehaviourHandler {
public:
    virtual ~IGroundBehaviourHandler() = default;
    virtual void Enter(IGroundBehaviour& ground) = 0;
    /// Null if the ground has been destroyed meanwhile.
    virtual void Exit(IGroundBehaviour* ground) = 0;
};

/// A component beside a collider that acts on the characters who stand on it.
class IGroundBehaviour {
public:
    /// The layers of the ground.
    static unsigned Mask();
    /// Each character asks once for each kind of ground, and keeps the answer.
    virtual std::unique_ptr<IGroundBehaviourHandler> CreateHandler(SceneObject& character) = 0;

protected:
    ~IGroundBehaviour() = default;
};

template <class TGround>
class GroundBehaviourHandler : public IGroundBehaviourHandler {
protected:
    virtual void OnEnter(TGround& ground) = 0;
    /// Null if the ground has been destroyed meanwhile.
    virtual void OnExit(TGround* ground) = 0;

private:
    void Enter(IGroundBehaviour& ground) final { OnEnter(dynamic_cast<TGround&>(ground)); }
    void Exit(IGroundBehaviour* ground) final { OnExit(dynamic_cast<TGround*>(ground)); }
};

/// Finds out what a character stands on, and tells it.
class GroundBehaviourDetector : public Component {
public:
    /// Half of it above the feet, half below.
    float RaycastMaxDistance() const { return _raycastMaxDistance; }
    void SetRaycastMaxDistance(float value) { _raycastMaxDistance = value; }
    /// None in the air.
    const std::optional<CastHit>& CurrentGroundHit() const { return _currentGroundHit; }

    FIELDS(Component, _raycastMaxDistance)

protected:
    void Tick() override;
    void OnDeactivated() override;

private:
    struct Contact {
        Ref<IGroundBehaviour> ground;
        IGroundBehaviourHandler* handler;
    };
    void Enter(const SceneObject& ground);
    void Exit();

    float _raycastMaxDistance = 0.2f;

    std::optional<CastHit> _currentGroundHit;
    Ref<Collider> _currentCollider;
    std::vector<Contact> _groundBehaviours;
    std::unordered_map<std::type_index, std::unique_ptr<IGroundBehaviourHandler>> _handlers;
};
