/*
 * Asks the navigation for complete paths and records the answers. Update puts the island's pieces
 * through Check, spread over several frames, while a hold keeps the crew aside. IsFree puts the
 * same question for one waiting crewmate and the cooking pot. SetCrewCarves switches carving for
 * the player's character, those who wait and the crew together.
 */
#include "Scripts/Game/Map/Reachability.h"

#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/Navigation.h"
#include "Scripts/Game/Characters/Crew.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/CrewmateCharacter.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/Interactable/CookingPotInteractable.h"
#include "Scripts/Game/Interactable/ICrewmateAccessible.h"
#include "Scripts/Game/Map/GameLevel.h"

namespace {

constexpr float ReachOfCrew = 5;    // from the walkable ground to what they work at
constexpr int WaysPerFrame = 10;

/// The crew comes from the origin. False if the piece needs no look.
bool Check(ICrewmateAccessible& target) {
    // The cast throws if the target is not a component as well, so whoever implements the
    // interface must be one.
    const Component& piece = dynamic_cast<Component&>(target);
    if (!piece.IsEnabled() || target.IsAccessible()) return false;
    const Navigation& ways = Navigation::Instance();
    NavigationHit ground;
    NavigationPath path;
    // The piece itself may stand off the walkable ground, so the way starts from the nearest
    // ground within reach. A path can also be found that ends short, hence the look at its status.
    if (ways.SamplePosition(piece.sceneObject().Position(), ground, NavigatorSize::Small, false, ReachOfCrew) &&
        ways.CalculatePath(ground.position, Vector3(0), path, NavigatorSize::Small, false) &&
        path.status == NavigationPathStatus::Complete) {
        target.SetIsAccessible();
    }
    // True without a way too: the search has been paid for, and the caller counts searches.
    return true;
}

}    // namespace

Sequence Reachability::Update(Ref<GameLevel> island) {
    // Lives as long as the coroutine, so it also covers the frames between the batches.
    const Hold aside = island->KeepCrewAside();
    co_await NextFrame();
    co_await NextFrame();
    std::vector<Ref<ICrewmateAccessible>> targets;
    for (ICrewmateAccessible* target : island->AllInChildren<ICrewmateAccessible>(true)) targets.emplace_back(*target);
    int ways = 0;
    for (const Ref<ICrewmateAccessible>& target : targets) {
        // A piece may vanish during a pause, so each reference is tested when its turn comes.
        // Pieces that need no look do not count: with 25 searches it pauses after the 10th and the
        // 20th.
        if (target && Check(*target) && ++ways % WaysPerFrame == 0) co_await NextFrame();
    }
}

bool Reachability::IsFree(CrewmateCharacter& crewmate, const GameLevel& island) {
    NavigationPath path;
    // The island must have a cooking pot.
    const Vector3 fire = island.CookingPotInteractable()->EatingNavPositionGroup()->sceneObject().Position();
    return Navigation::Instance().CalculatePath(*crewmate.Navigator(), fire, path) &&
           path.status == NavigationPathStatus::Complete;
}

void Reachability::SetCrewCarves(const GameLevel& island, bool carves) {
    const auto set = [carves](const Ref<CrewmateCharacter>& crewmate) {
        if (crewmate) crewmate->Navigator()->SetCarve(carves);
    };
    const Game& game = Game::Instance();
    set(game.Player()->Character());
    for (const Ref<CrewmateCharacter>& crewmate : island.Pieces<CrewmateCharacter>()) set(crewmate);
    for (const Ref<CrewmateAI>& ai : TheCrew().CrewmateAIs()) {
        if (ai) set(ai->Character());
    }
}
