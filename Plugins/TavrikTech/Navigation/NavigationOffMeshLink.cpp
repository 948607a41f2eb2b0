/*
 * Takes navigators across a gap between two points that the mesh does not join by walking. A
 * listener at each end watches who is in its zone and starts a crossing for those whose path leads
 * through that end. OnLinkEnteredSequence then notes the target, halts the navigator, runs the
 * crossing and gives the old order again afterwards. However a crossing ends, it passes through
 * End, which clears _link and calls OnLinkExited at most once for it.
 */
#include "Plugins/TavrikTech/Navigation/NavigationOffMeshLink.h"

#include "Engine/Core/Log.h"
#include "Engine/Navigation/NavigationLink.h"
#include "Engine/Physics/Collider.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Utils/Vector3Utils.h"

COMPONENT(NavigationOffMeshLink)

namespace {
// Compared with squared distances: a corner 0.05 away gives 0.0025, which is below 0.01 and counts
// as this end.
constexpr float SqrEntryDistance = 0.1f * 0.1f;
}

/// Stands at one end and looks for those who want to cross.
class NavigationOffMeshLink::TriggerListenerInternal : public Component {
public:
    Ref<NavigationOffMeshLink> MainScript;
    Ref<SceneObject> Exit;

    FIELDS(Component)

protected:
    void OnZoneEnter(Collider& other) override {
        // The navigator must sit on the same object as the collider; others are not noted.
        if (const auto navigator = other.Get<CharacterControllerNavigator>()) _inside.push_back({other, navigator});
    }
    void OnZoneExit(Collider& other) override {
        std::erase_if(_inside, [&](const Visitor& visitor) { return visitor.collider.Get() == &other; });
    }
    void Tick() override {
        // Has to come before the loop, which uses the navigators without a check.
        std::erase_if(_inside, [](const Visitor& visitor) { return !visitor.collider || !visitor.navigator; });
        if (!MainScript || !MainScript->IsActive()) return;
        // Works on a copy, because a crossing that starts may move bodies in or out of the zone
        // and so change the list.
        for (const Visitor& visitor : std::vector(_inside)) {
            const CharacterControllerNavigator& navigator = *visitor.navigator;
            const bool wantsToCross =
                navigator.UsesPathfinding() && navigator.IsMoving() &&
                Vector3Utils::SqrDistance(navigator.NextMoveCorner(), sceneObject().Position()) < SqrEntryDistance;
            // Those already on this link are passed over, or a second crossing would start on top
            // of the first.
            if (!wantsToCross || navigator._link == MainScript) continue;
            ::Run(MainScript->OnLinkEnteredSequence(visitor.navigator, sceneObject(), Exit), MainScript.Get());
        }
    }

private:
    struct Visitor {
        Ref<Collider> collider;
        Ref<CharacterControllerNavigator> navigator;
    };
    std::vector<Visitor> _inside;
};
using NavigationOffMeshLinkListener = NavigationOffMeshLink::TriggerListenerInternal;
COMPONENT(NavigationOffMeshLinkListener)

void NavigationOffMeshLink::OnCreated() {
    // A NavigationLink must sit on the same object.
    _offMeshLink = Get<NavigationLink>();
    const Ref<SceneObject> start = _offMeshLink->Start(), end = _offMeshLink->End();
    if (!start || !end) {
        Log::Warning("OffMeshLink not connected. Destroying it...", this);
        Destroy(sceneObject());
        return;
    }
    const auto listen = [this](SceneObject& entry, SceneObject& exit) {
        auto& listener = entry.Add<TriggerListenerInternal>();
        listener.MainScript = *this;
        listener.Exit = exit;
    };
    // Once for each direction, so the link can be crossed both ways.
    listen(*start, *end);
    listen(*end, *start);
    Run(OnCreatedSequence(), this);
}

/// The ends may still be put in their places meanwhile.
Sequence NavigationOffMeshLink::OnCreatedSequence() {
    co_await NextFrame();
    co_await NextFrame();
    _offMeshLink->UpdatePositions();
}

Sequence NavigationOffMeshLink::OnLinkEnteredSequence(Ref<CharacterControllerNavigator> navigator,
                                                      Ref<SceneObject> entry, Ref<SceneObject> exit) {
    // A point is remembered as such: the crossing gives orders of its own.
    const bool isPoint = navigator->CurrentTargetType() == NavigatorTargetType::Position;
    // Read before Stop, which may forget the target.
    const Ref<SceneObject> target = navigator->Target();
    const Vector3 targetPosition = navigator->TargetPosition();

    navigator->Stop();
    // Set before the crossing runs, so that the listeners at both ends leave this navigator alone.
    navigator->_link = *this;
    const SequenceHandle way = ::Run(OnLinkEnteredCoroutine(navigator, entry, exit), this, Segment::Late);
    _crossings.push_back({navigator, way});
    while (way.IsRunning() && navigator && !navigator->UsesPathfinding() && IsEnabled()) co_await NextFrame();

    // Asked before End, which stops the way and would make every crossing look finished.
    const bool isAcross = !way.IsRunning();
    // If the crossing was broken off, by a new order with pathfinding or by disabling the link,
    // the old target is not given again. The same holds if LetGo or OnDeactivated has already
    // ended it.
    if (!End({navigator, way}) || !navigator || !isAcross) co_return;
    if (isPoint) {
        navigator->MoveTo(targetPosition, true);
    } else if (target) {
        navigator->MoveTo(target, true);
    }
}

// Takes the crossing by value, since the entry it was read from is erased here. False means that
// somebody else ended it before, and then OnLinkExited is not called again.
bool NavigationOffMeshLink::End(Crossing crossing) {
    crossing.way.Stop();
    if (!std::erase(_crossings, crossing)) return false;
    if (!crossing.navigator) return true;
    // Cleared before OnLinkExited, so whatever runs there finds the navigator free of the link.
    crossing.navigator->_link = nullptr;
    OnLinkExited(*crossing.navigator);
    return true;
}

void NavigationOffMeshLink::LetGo(CharacterControllerNavigator& navigator) {
    // End erases from _crossings, so the loop needs a copy.
    for (const Crossing& crossing : std::vector(_crossings)) {
        if (crossing.navigator.Get() == &navigator) End(crossing);
    }
}

void NavigationOffMeshLink::OnDeactivated() {
    // Ends every crossing at once, so no navigator keeps a _link to a disabled link.
    for (const Crossing& crossing : std::vector(_crossings)) End(crossing);
}
