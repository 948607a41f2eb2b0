#pragma once
#include <map>

#include "Engine/Scene/Asset.h"

/// What the ground does where a letter of a map stands.
enum class LandKind {
    Sea,
    Ground,
    Beach,
    Cliff,      // nobody walks here
    Needle,     // a rock that rises straight from the sea
    Street,     // paths like to take it
    Square,     // trodden bare
    Plant,      // paths go round it, and it has turf among sands
    Rock,       // paths go round it
    Goal,       // a path leads here
    Station,    // a path leads up to it
    House,      // its door looks south; paths lead up to it, never through it
    Gate,       // closes the way from shore to shore, and a path leads here
    Bridge,     // over the sea, from south to north
    Pier,       // stands in the sea; a path leads down to it
    Berth,      // a ship lies here, and leaves southwards
};
ENUM(LandKind, Sea, Ground, Beach, Cliff, Needle, Street, Square, Plant, Rock, Goal, Station, House, Gate, Bridge, Pier,
     Berth)

/// Is there ground, rather than sea or what stands in it?
inline bool IsLand(LandKind kind) {
    using enum LandKind;
    return kind != Sea && kind != Bridge && kind != Pier && kind != Berth;
}

struct LandMark {
    LandKind kind = LandKind::Ground;
    float room = 0;      // so far from its middle nothing grows
    std::string name;    // of the object that stands here, if there is one

    FIELDS(Record, kind, room, name)
};

/// What the letters of island maps mean.
///
///     { "LandLegend": { "marks": { "~": { "kind": "Sea" }, "T": { "kind": "Plant", "room": 0.9, "name": "Tree" } } } }
class LandLegend : public Asset {
public:
    const std::map<std::string, LandMark>& Marks() const { return marks; }

    FIELDS(Asset, marks)

private:
    std::map<std::string, LandMark> marks;
};
