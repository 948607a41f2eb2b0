/*
 * Gives a random line of what the crew says for the kind of message asked for.
 */
#include "Scripts/Game/Characters/CrewmateMessages.h"

#include "Plugins/TavrikTech/Extenders/ListExtender.h"

ASSET(CrewmateMessages)

const std::string& CrewmateMessages::RandomSelect(Type type) const {
    // In the order of Type, whose value is the index.
    const std::vector<std::string>* const lines[TypeCount] = {&Hungry, &Build, &Store,  &Supply,
                                                              &Rest,   &Eat,   &Unlock, &NewIsland};
    return ListExtender::GetRandom(*lines[int(type)]);
}
