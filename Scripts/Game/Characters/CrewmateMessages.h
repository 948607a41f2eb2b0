/*
 * Holds a list of lines for each kind of message and hands one out at random.
 */
#pragma once
#include "Engine/Scene/Asset.h"

/// What the crew says while it works.
class CrewmateMessages : public Asset {
public:
    enum class Type { Hungry, Build, Store, Supply, Rest, Eat, Unlock, NewIsland };
    // Sizes the table in RandomSelect, so it grows along with Type.
    static constexpr int TypeCount = 8;

    const std::string& RandomSelect(Type type) const;

    FIELDS(Asset, Hungry, Build, Store, Supply, Rest, Eat, Unlock, NewIsland)

private:
    std::vector<std::string> Hungry, Build, Store, Supply, Rest, Eat, Unlock, NewIsland;
};
ENUM(CrewmateMessages::Type, Hungry, Build, Store, Supply, Rest, Eat, Unlock, NewIsland)
