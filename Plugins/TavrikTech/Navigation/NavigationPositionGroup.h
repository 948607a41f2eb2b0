#pragma once
#include <unordered_map>

#include "Engine/Scene/Component.h"

class Navigator;

/// Places where characters wait, work, rest or eat, one for each. Their forward axis is where to look.
class NavigationPositionGroup : public Component {
public:
    enum class DistributionType { Closest, Ordered, Random };

    struct NavigatorInfo {
        Ref<SceneObject> Waypoint;    // empty once the place has been given back
        bool PositionReached = false;
        SequenceHandle MovementCoroutineHandle;
    };
    using INavigatorInfo = std::shared_ptr<const NavigatorInfo>;

    DistributionType Distribution() const { return _distribution; }
    void SetDistribution(DistributionType value) { _distribution = value; }
    const std::vector<Ref<SceneObject>>& Positions() const { return _positions; }
    bool IsFull() const;

    // False, and no info, if the group is full. Whoever has a place already keeps it.
    bool Add(Navigator& navigator, INavigatorInfo& info);
    /// Walks there, and turns to where the place faces.
    bool AddAndMove(Navigator& navigator, INavigatorInfo& info);
    /// Stops the navigator, too. False if it has no place; sent elsewhere while on its way, it has lost it.
    bool Remove(Navigator& navigator);

    FIELDS(Component, _distribution, _positions)

private:
    /// Null if there is no place left.
    std::shared_ptr<NavigatorInfo> FindOrAdd(Navigator& navigator);
    Ref<SceneObject> ChoosePlace(const Navigator& navigator) const;
    Sequence AddAndMoveSequence(Ref<Navigator> navigator, std::shared_ptr<NavigatorInfo> info);

    DistributionType _distribution = DistributionType::Closest;
    std::vector<Ref<SceneObject>> _positions;
    std::unordered_map<Ref<Navigator>, std::shared_ptr<NavigatorInfo>> _navigatorInfosTable;
};
ENUM(NavigationPositionGroup::DistributionType, Closest, Ordered, Random)
