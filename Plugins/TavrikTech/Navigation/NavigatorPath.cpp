/*
 * Keeps a copy of a path's corners and the index of the one to walk to next. Follow and
 * GoStraightTo set a new way; the lookups then start from that index, so corners already passed no
 * longer count.
 */
#include "Plugins/TavrikTech/Navigation/NavigatorPath.h"

#include "Plugins/TavrikTech/Utils/Vector3Utils.h"

const Vector3* NavigatorPath::NextCorner() const {
    // With three corners and a way that reaches the target, only corner 1 is given out before the
    // last leg. If the way ends early, corner 2 is walked to as well.
    const int last = _endsEarly ? _count : _count - 1;
    return _index < last ? &_corners[std::size_t(_index)] : nullptr;
}

float NavigatorPath::Length(Vector3 from) const {
    float length = 0;
    for (int i = _index; i < _count; ++i) {
        length += Vector3Utils::DistanceXZ(from, _corners[std::size_t(i)]);
        from = _corners[std::size_t(i)];
    }
    return length;
}

std::optional<Vector3> NavigatorPath::After(Vector3 from, float distance) const {
    for (int i = _index; i < _count; ++i) {
        const Vector3 corner = _corners[std::size_t(i)];
        const float length = Vector3Utils::DistanceXZ(from, corner);
        // With corners 3 and then 4 units further on, a distance of 5 leads to the middle of the
        // second leg. As the leg must be longer than the rest, its length is not zero here.
        if (length > distance) return glm::mix(from, corner, distance / length);
        distance -= length;
        from = corner;
    }
    return {};
}

void NavigatorPath::Follow(const NavigationPath& path, Vector3 target) {
    _status = path.status;
    // The array has a fixed size, so of a longer path just the first MaxCorners are copied.
    _count = std::min(int(path.corners.size()), MaxCorners);
    std::copy_n(path.corners.begin(), _count, _corners.begin());
    _index = 1;
    // From there straight on might be into the sea, or into what stands on the target.
    constexpr float SqrOffGround = 0.2f * 0.2f;
    const Vector3 end = path.corners.empty() ? target : path.corners.back();
    _endsEarly = _status == NavigationPathStatus::Partial || Vector3Utils::SqrDistanceXZ(end, target) > SqrOffGround;
}

void NavigatorPath::GoStraightTo(Vector3 target) {
    // Corner 0 keeps its old value, as the lookups begin at 1.
    _corners[1] = target;
    _count = 2;
    _index = 1;
    _endsEarly = false;
}
