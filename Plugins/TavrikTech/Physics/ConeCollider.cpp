/*
 * Builds a wedge from angle, radius and height and gives it to the MeshCollider, once on creation
 * and again whenever Set really changes something. The points are laid out with the thickness
 * along y and the opening towards z; Place then turns them to the chosen direction and adds the
 * center.
 */
#include "Plugins/TavrikTech/Physics/ConeCollider.h"

COMPONENT(ConeCollider, {.needs = {&MeshCollider::Class()}})

void ConeCollider::Set(float angle, float radius) {
    constexpr float Tolerance = 1e-6f;
    if (std::abs(angle - _angle) < Tolerance && std::abs(radius - _radius) < Tolerance) return;
    _angle = angle;
    _radius = radius;
    UpdateMeshCollider();
}

void ConeCollider::UpdateMeshCollider() {
    constexpr float DegreesPerRimPoint = 12.5f;
    if (!_meshCollider) _meshCollider = Get<MeshCollider>();

    // An angle of 30 gives 2.4, so 3 points. At least two are needed, as the yaw below is divided
    // by their number less one.
    const int rimPoints = std::max(2, int(std::ceil(_angle / DegreesPerRimPoint)));
    // The points of one face: its tip and its rim. Point i of the upper face has its partner below
    // at half + i.
    const int half = rimPoints + 1;
    std::vector<Vector3> vertices;
    for (const float y : {_height / 2, -_height / 2}) {
        vertices.push_back(Place({0, y, 0}));
        for (int i = 0; i < rimPoints; ++i) {
            // Spreads the rim evenly about the middle: 30 degrees and 3 points give -15, 0 and 15.
            const float yaw = glm::radians(_angle * (float(i) / float(rimPoints - 1) - 0.5f));
            vertices.push_back(Place({std::sin(yaw) * _radius, y, std::cos(yaw) * _radius}));
        }
    }

    std::vector<std::uint32_t> triangles;
    const auto add = [&](int a, int b, int c) {
        for (const int corner : {a, b, c}) triangles.push_back(std::uint32_t(corner));
    };
    for (int i = 1; i < rimPoints; ++i) {
        add(i + 1, i, 0);
        // Wound the other way round than the upper face, so that it faces the opposite way.
        add(half + i + 1, half, half + i);
    }
    for (int i = 0; i < half; ++i) {
        // Wraps from the last rim point to the tip, so that the loop closes both straight sides as
        // well as the arc.
        const int next = (i + 1) % half;
        add(i, next, next + half);
        add(i, next + half, i + half);
    }
    _meshCollider->SetMesh(std::move(vertices), std::move(triangles));
    _meshCollider->SetConvex(true);
    _meshCollider->SetIsTrigger(true);
}

Vector3 ConeCollider::Place(Vector3 point) const {
    switch (_direction) {
        // Both cases turn the point without mirroring it, so the triangles keep their winding.
        case Direction::XAxis: return _center + Vector3(-point.y, point.x, point.z);
        case Direction::ZAxis: return _center + Vector3(point.x, -point.z, point.y);
        default: return _center + point;
    }
}
