#include "Scripts/Game/Map/Reachability.h"

#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/Navigation.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Interactable/ICrewmateAccessible.h"
#include "Scripts/Game/Map/GameLevel.h"

namespace {

constexpr float ReachOfCrew = 5;    // from the walkable ground to what they work at
constexpr int WaysPerFrame = 10;

void SetCrewCarves(const GameLevel& island, bool carves) {
    const Game& game = Game::Instance();
    game.Player()->Character()->Navigator()->SetCarve(carves);
    for (const Ref<CrewmateCharacter>& crewmate : island.Pieces<CrewmateCharacter>()) {
        crewmate->Navigator()->SetCarve(carves);
    }
    for (const Ref<CrewmateAI>& crewmate : game.Crew()->CrewmateAIs()) {
        crewmate->Character()->Navigator()->SetCarve(carves);
    }
}

/// The crew comes from the origin. False if the piece needs no look.
bool Check(ICrewmateAccessible& target) {
    const Component& piece = dynamic_cast<Component&>(target);
    if (!piece.IsEnabled() || target.IsAccessible()) return false;
    const Navigation& ways = Navigation::Instance();
    NavigationHit ground;
    NavigationPath path;
    if (ways.SamplePosition(piece.sceneObject().Position(), ground, NavigatorSize::Small, false, ReachOfCrew) &&
        ways.CalculatePath(ground.position, Vector3(0), path, NavigatorSize::Small, false) &&
        path.status == NavigationPathStatus::Complete) {
        target.SetIsAccessible();
    }
    return true;
}

}    // namespace

Sequence Reachability::Update(Ref<GameLevel> island) {
    // Nobody who stands about is in the way.
    SetCrewCarves(*island, false);
    co_await NextFrame();
    co_await NextFrame();
    std::vector<Ref<ICrewmateAccessible>> targets;
    for (ICrewmateAccessible* target : island->AllInChildren<ICrewmateAccessible>(true)) targets.emplace_back(*target);
    int ways = 0;
    for (const Ref<ICrewmateAccessible>& target : targets) {
        if (target && Check(*target) && ++ways % WaysPerFrame == 0) co_await NextFrame();
    }
    SetCrewCarves(*island, true);
}
