#pragma once
#include "Engine/Scene/Component.h"

class btCollisionObject;
class btCollisionShape;
class btTransform;
class RigidBody;

/// The surface of a collider in the world, for those who build on it. Clockwise triangles are seen from outside.
struct ColliderGeometry {
    std::vector<Vector3> vertices;
    std::vector<std::uint32_t> indices;
    bool isConvex = true;    // closed and without dents; otherwise a bare surface
};

/// A shape that others bump into, or that reports who stands in it if it is a trigger.
///
/// Triggers see character controllers, other triggers and the colliders of rigid bodies. Both sides hear of it, on the
/// objects that carry the two colliders.
class Collider : public Component {
public:
    ~Collider() override;

    bool IsTrigger() const { return isTrigger; }
    void SetIsTrigger(bool value);
    Vector3 Center() const { return center; }
    void SetCenter(Vector3 value);

    /// The box around it, right at any time: in creation steps, switched off, and for templates.
    Bounds WorldBounds() const;
    /// The point itself if it lies inside; mesh colliders that are not convex answer for their box.
    Vector3 ClosestPoint(Vector3 point) const;
    ColliderGeometry WorldGeometry() const;
    /// The body that it belongs to, on its own object or above.
    Ref<RigidBody> FindBody() const;

    FIELDS(Component, isTrigger, center)
    OPERATIONS(SetIsTrigger)

protected:
    friend class CharacterMove;
    friend class PhysicsWorld;
    Collider();

    void OnActivated() override;
    void OnDeactivated() override;
    void OnDestroyed() override;
    void OnMoved() override;

    /// Its size has changed.
    void Reshape();
    virtual std::unique_ptr<btCollisionShape> MakeShape(Vector3 scale) const = 0;

private:
    struct Contact {
        Collider* other;
        bool isTold = false;    // its own object has heard of it
    };

    /// For the present scale.
    btCollisionShape& Shape() const;
    /// Where the shape stands now.
    btTransform Place() const;

    bool isTrigger = false;
    Vector3 center{0};

    mutable std::unique_ptr<btCollisionShape> _shape;
    mutable Vector3 _shapeScale{0};

    // Kept by the physics world while the collider is active.
    std::unique_ptr<btCollisionObject> _object;
    Ref<RigidBody> _body;
    std::vector<Contact> _contacts;    // of triggers
    bool _isPlaced = true, _isChecked = true;
};
