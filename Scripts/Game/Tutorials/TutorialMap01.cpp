/*
 * Ranks the goals of this island for the inherited Tick. ShowGoal stops at the first that applies:
 * leaving and energy come before the lessons, and the remaining buildings come last. Where a goal
 * costs something, the arrow goes to what is still short, judged anew at each look by what the
 * player carries, so it moves on, or back after spending, without any stored step.
 */
#include "Scripts/Game/Interactable/BuildingInteractable.h"
#include "Scripts/Game/Interactable/Factory.h"
#include "Scripts/Game/Interactable/ItemDropOnHitInteractable.h"
#include "Scripts/Game/Interactable/UnlockableTileInteractable.h"
#include "Scripts/Game/Items/ItemData.h"
#include "Scripts/Game/Items/PlayerInventory.h"
#include "Scripts/Game/Tutorials/Tutorial.h"

/// On the first island: how to gather, to make tools, to open land and to build.
class TutorialMap01 : public Tutorial {
public:
    TutorialMap01() : Tutorial(1) {}

    FIELDS(Tutorial, _bridgeTile, _bridgeBuildingInteractable, _woodStorageBuildingInteractable, _workbench,
           _treeInteractables, _rockInteractables, _woodData, _rockData, _toolData)

protected:
    bool ShowGoal() override {
        return CheckLeaveIsland() || CheckEnergy() || ShowFirst(_rockInteractables, _isRockCut) ||
               ShowFirst(_treeInteractables, _isTreeCut) || ShowWayToOpen(_bridgeTile) || ShowWayToBridge() ||
               ShowWayToOpen(_woodStorageBuildingInteractable) || CheckStoragesBuild() || CheckCookingPotBuild() ||
               CheckShipBuild();
    }

private:
    using Nodes = std::vector<Ref<ItemDropOnHitInteractable>>;

    static int Carried(const Ref<ItemData>& item) { return Belongings().Items().GetDataCount(item); }

    /// Until it has been emptied once.
    static bool ShowFirst(const Nodes& nodes, bool& isDone) {
        // The list needs at least one node. The flag stays set, so the lesson does not return if
        // the node is full again later.
        if (nodes[0]->IsEmpty()) isDone = true;
        return !isDone && PointAt(nodes[0]->sceneObject());
    }
    /// While all are empty, the arrow stays where it is.
    static bool ShowFull(const Nodes& nodes) {
        // The first in the list that is not empty is taken, not the nearest. With none, the result
        // is still true, which keeps ShowGoal from going on to later goals and Tick from clearing
        // the arrow.
        const auto full = std::ranges::find_if(nodes, [](const auto& node) { return !node->IsEmpty(); });
        return full == nodes.end() || PointAt((*full)->sceneObject());
    }

    bool ShowWayToOpen(const Ref<UnlockableTileInteractable>& tile) const {
        // A tile that is not assigned counts as done, so the chain goes on.
        if (!tile || tile->IsUnlocked()) return false;
        // A tool is made of one of each.
        const int missing = tile->ToolCost() - Carried(_toolData);
        // With a cost of 3 and 1 tool carried, 2 are missing. Carrying 1 wood leads to the trees,
        // 2 wood and 1 rock to the rocks, and 2 of each to the workbench.
        if (missing <= 0) return PointAt(tile->sceneObject());
        if (Carried(_woodData) < missing) return ShowFull(_treeInteractables);
        if (Carried(_rockData) < missing) return ShowFull(_rockInteractables);
        return PointAt(_workbench->sceneObject());
    }
    bool ShowWayToBridge() const {
        const Ref<BuildingInteractable>& bridge = _bridgeBuildingInteractable;
        if (!bridge || bridge->IsBuild()) return false;
        // Only wood is compared here; with enough of it, the arrow turns to the site.
        if (Carried(_woodData) < bridge->GetItemCount(_woodData)) return ShowFull(_treeInteractables);
        return PointAt(bridge->sceneObject());
    }

    Ref<UnlockableTileInteractable> _bridgeTile;
    Ref<BuildingInteractable> _bridgeBuildingInteractable;
    Ref<UnlockableTileInteractable> _woodStorageBuildingInteractable;    // the tile before it
    Ref<Factory> _workbench;
    Nodes _treeInteractables, _rockInteractables;    // the first is shown first
    Ref<ItemData> _woodData, _rockData, _toolData;

    // ShowFirst sets these through its reference parameter, and nothing sets them back.
    bool _isTreeCut = false, _isRockCut = false;
};
COMPONENT(TutorialMap01)
