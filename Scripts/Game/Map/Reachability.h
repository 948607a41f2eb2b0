#pragma once
#include "Engine/Time/Sequence.h"

class CrewmateCharacter;
class GameLevel;

/// What the crew can walk to. Whatever has once been reachable stays so.
namespace Reachability {

/// Looks at each piece that was out of reach, a few of them in a frame.
Sequence Update(Ref<GameLevel> island);
/// Can it walk to the fire where the others eat?
bool IsFree(CrewmateCharacter& crewmate, const GameLevel& island);
/// While they do not carve, ways lead through those who stand about.
void SetCrewCarves(const GameLevel& island, bool carves);

}    // namespace Reachability
