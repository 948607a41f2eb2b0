#pragma once
#include "Engine/Physics/Collider.h"

struct Mesh;

class BoxCollider : public Collider {
public:
    Vector3 Size() const { return size; }
    void SetSize(Vector3 value);

    FIELDS(Collider, size)

protected:
    std::unique_ptr<btCollisionShape> MakeShape(Vector3 scale) const override;

private:
    Vector3 size{1};
};

class SphereCollider : public Collider {
public:
    float Radius() const { return radius; }
    void SetRadius(float value);

    FIELDS(Collider, radius)

protected:
    std::unique_ptr<btCollisionShape> MakeShape(Vector3 scale) const override;

private:
    float radius = 0.5f;
};

/// Upright; the height counts the round ends.
class CapsuleCollider : public Collider {
public:
    float Radius() const { return radius; }
    void SetRadius(float value);
    float Height() const { return height; }
    void SetHeight(float value);

    FIELDS(Collider, radius, height)

protected:
    std::unique_ptr<btCollisionShape> MakeShape(Vector3 scale) const override;

private:
    float radius = 0.5f, height = 2;
};

/// Any triangles, or the convex hull around their corners. Only convex ones have an inside, which triggers want, and
/// can be parts of dynamic bodies.
class MeshCollider : public Collider {
public:
    void SetConvex(bool value);
    void SetMesh(std::vector<Vector3> corners, std::vector<std::uint32_t> indices);
    void SetMesh(const Mesh& mesh);

    FIELDS(Collider, convex, vertices, triangles)

protected:
    void OnStarted() override;
    std::unique_ptr<btCollisionShape> MakeShape(Vector3 scale) const override;

private:
    void Check(const std::vector<Vector3>& corners, const std::vector<std::uint32_t>& indices) const;

    bool convex = false;
    std::vector<Vector3> vertices;
    std::vector<std::uint32_t> triangles;    // three corners each
};
