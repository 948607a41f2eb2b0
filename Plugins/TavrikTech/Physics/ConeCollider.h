#pragma once
#include "Engine/Physics/Colliders.h"

/// A trigger like a slice of cake. Above 180 degrees it also covers what lies between its ends.
class ConeCollider : public Component {
public:
    /// The way its thickness runs.
    enum class Direction { XAxis, YAxis, ZAxis };

    /// The full opening, in degrees.
    float Angle() const { return _angle; }
    void SetAngle(float angle) { Set(angle, _radius); }
    float Radius() const { return _radius; }
    void SetRadius(float radius) { Set(_angle, radius); }
    void Set(float angle, float radius);

    /// Until the next change of its shape.
    bool IsTrigger() const { return _meshCollider->IsTrigger(); }
    void SetIsTrigger(bool isTrigger) { _meshCollider->SetIsTrigger(isTrigger); }

    FIELDS(Component, _center, _angle, _radius, _height, _direction, _meshCollider)

protected:
    void OnCreated() override { UpdateMeshCollider(); }

private:
    void UpdateMeshCollider();
    Vector3 Place(Vector3 point) const;

    Vector3 _center{0};
    float _angle = 30, _radius = 2, _height = 1;
    Direction _direction = Direction::YAxis;
    Ref<MeshCollider> _meshCollider;
};
ENUM(ConeCollider::Direction, XAxis, YAxis, ZAxis)
