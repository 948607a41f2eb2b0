#pragma once
#include <array>
#include <optional>

#include "Engine/Navigation/NavigationPath.h"

/// The way that a navigator is on, and how far it has come. Heights make no difference to lengths.
class NavigatorPath {
public:
    static constexpr int MaxCorners = 16;

    NavigationPathStatus Status() const { return _status; }
    /// Those still ahead.
    int CornerCount() const { return std::max(_count - _index, 0); }
    /// The one to walk to now. Null on the last leg: it leads to the target itself, which may have moved since.
    const Vector3* NextCorner() const;
    void CornerReached() { ++_index; }

    float Length(Vector3 from) const;
    /// The point on it after this distance, or null if it ends before.
    std::optional<Vector3> After(Vector3 from, float distance) const;

    /// Does it end where nothing leads on to the target? Then the last corner is its end.
    bool EndsEarly() const { return _endsEarly; }
    Vector3 End(Vector3 target) const { return _endsEarly ? _corners[std::size_t(_count - 1)] : target; }

    void Follow(const NavigationPath& path, Vector3 target);
    void GoStraightTo(Vector3 target);

private:
    NavigationPathStatus _status = NavigationPathStatus::Invalid;
    std::array<Vector3, MaxCorners> _corners{};    // the first is the start
    int _count = 0, _index = 1;
    bool _endsEarly = false;
};
