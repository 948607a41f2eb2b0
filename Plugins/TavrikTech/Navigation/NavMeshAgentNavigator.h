#pragma once
#include "Plugins/TavrikTech/Navigation/DummyNavigator.h"
#include "Plugins/TavrikTech/Navigation/NavigatorPath.h"

/// Glides over the walkable ground without a body of its own: nothing bumps into it, and it cannot fall. Where it uses
/// pathfinding, it follows its target until the next order, even if that one rests for a while.
class NavMeshAgentNavigator : public DummyNavigator {
public:
    using Navigator::LookAt;
    using Navigator::MoveTo;
    using Navigator::WarpTo;

    void MoveTo(const Ref<SceneObject>& target, bool usesPathfinding) override;
    void WarpTo(Vector3 position, const Quaternion& rotation, bool samplePosition) override;
    void LookAt(const Ref<SceneObject>& target, bool autoStop) override;
    void Stop() override;

    Ref<SceneObject> Target() const override { return _target; }
    Vector3 TargetPosition() const override { return _target ? _target->Position() : Position(); }
    bool IsMoving() const override { return _order == Order::Move && !_hasArrived; }
    bool IsTurning() const override { return _order == Order::Turn; }
    float PathLength() const override { return _path.Length(Position()); }
    NavigationPathStatus PathStatus() const override { return _path.Status(); }
    float ActualSpeed() const override { return _actualSpeed; }

    FIELDS(DummyNavigator)

protected:
    void Tick() override;

private:
    enum class Order { None, Move, Turn };
    void Walk();
    /// True once it faces there.
    bool TurnTo(Vector3 way);

    Order _order = Order::None;
    bool _autoStop = false, _hasArrived = false;
    Ref<SceneObject> _target;
    NavigatorPath _path;
    float _actualSpeed = 0;
};
