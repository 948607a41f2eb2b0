#pragma once
#include "Engine/Time/Sequence.h"

class GameLevel;

/// What the crew can walk to. Whatever has once been reachable stays so.
namespace Reachability {

/// Looks at each piece that was out of reach, a few of them in a frame.
Sequence Update(Ref<GameLevel> island);

}    // namespace Reachability
