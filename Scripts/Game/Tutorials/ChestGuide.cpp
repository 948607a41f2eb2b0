#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/Navigation.h"
#include "Scripts/Game/AidArrow.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Interactable/ChestInteractable.h"
#include "Scripts/Game/Items/CardData.h"
#include "Scripts/Game/Map/GameLevel.h"

namespace {

constexpr double Interval = 0.2;
constexpr float Near = 3;
constexpr float Reached = 1;    // a corner; the nearest may lie round the player's own feet
constexpr float Ahead = 10;     // farther than where the arrow leaves the player's side

}    // namespace

/// Leads those who come back to an island to the chests that are still closed: at last over water or through the air to
/// the one beyond, if they have learned how.
class ChestGuide : public Component {
    FIELDS(Component, _beyond, _edge, _card)

protected:
    void OnStarted() override {
        if (!GameLevel::Current()->IsCompleted()) Destroy(this);
    }
    void Tick() override {
        if (Time::Now() < _nextLook) return;
        _nextLook = Time::Now() + Interval;
        const Ref<ChestInteractable> chest = FindChest();
        if (chest) sceneObject().SetPosition(chest == _beyond ? WayBeyond() : WayTo(chest->TriggerPosition()));
        Game::Instance().AidArrow()->SetCurrentTarget(chest ? Ref(sceneObject()) : nullptr);
    }
    void OnDeactivated() override {
        if (Game::HasInstance()) Game::Instance().AidArrow()->SetCurrentTarget(nullptr);
    }

private:
    Ref<ChestInteractable> FindChest() const {
        const auto& chests = GameLevel::Current()->Pieces<ChestInteractable>();
        const auto found = std::ranges::find_if(
            chests, [this](const auto& chest) { return chest != _beyond && !chest->AlreadyOpen(); });
        if (found != chests.end()) return *found;
        const bool canCross = Game::Instance().Player()->Inventory().GetCardRank(_card) > 0;
        return canCross && !_beyond->AlreadyOpen() ? _beyond : nullptr;
    }

    /// On foot to the edge. From there, and from wherever no way leads back to it, straight on.
    Vector3 WayBeyond() {
        const bool isAtEdge = glm::distance(Body().Position(), _edge) < Near;
        const Vector3 next = WayTo(_edge);
        if (isAtEdge) {
            _isCrossing = true;
        } else if (Body().IsGrounded() && _path.status == NavigationPathStatus::Complete) {
            _isCrossing = false;
        }
        return _isCrossing ? FarAhead(_beyond->sceneObject().Position()) : next;
    }
    /// The next corner that the player has not passed. Who stands on a lift has passed its foot.
    Vector3 WayTo(Vector3 goal) {
        Navigation::Instance().CalculatePath(Body(), goal, _path);
        const Vector3 place = Body().Position();
        const auto& corners = _path.corners;
        for (std::size_t i = 1; i < corners.size(); ++i) {
            const bool isBehind = i + 1 < corners.size() && glm::dot(corners[i] - place, corners[i + 1] - place) < 0;
            if (!isBehind && glm::distance(corners[i], place) > Reached) return FarAhead(corners[i]);
        }
        return FarAhead(goal);
    }
    static Vector3 FarAhead(Vector3 place) {
        return Body().Position() + glm::normalize(Math::Flat(place - Body().Position())) * Ahead;
    }
    static const CharacterControllerNavigator& Body() { return *Game::Instance().Player()->Character()->Navigator(); }

    Ref<ChestInteractable> _beyond;
    Vector3 _edge{0};       // where one swims or flies off
    Ref<CardData> _card;    // which teaches it

    double _nextLook = 0;
    bool _isCrossing = false;
    NavigationPath _path;
};
COMPONENT(ChestGuide)
