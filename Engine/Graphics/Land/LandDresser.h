#pragma once
#include <map>

#include "Engine/Graphics/Land/LandBuild.h"

/// What grows and lies about, never where things of the map stand.
class LandDresser {
public:
    LandDresser(const LandMap& map, const LandForm& form);

    const std::vector<LandRock>& Stacks() const { return _stacks; }
    /// Where things keep the sky from the ground.
    float ShadeAt(Vector2 place) const;
    std::map<std::string, Scatter>& Kinds() { return _kinds; }

private:
    float Chance();
    Vector2 AnyPlace();
    /// How far it is to the nearest thing.
    float RoomAt(Vector2 place) const;
    /// The foot of a cliff stands out from its brim.
    float RoomBelowCliffs(Vector2 place) const;
    Vector3 OnGround(Vector2 place, float height = 0) const { return {place.x, _form.Height(place) + height, place.y}; }

    void Put(const std::string& usual, Vector3 place, float size, const std::string& tint = "White");
    /// Rocks at sea, around the island.
    void AddStacks(const LandMap& map);
    /// Where four tiles meet they are least in the way.
    void AddBoulders(const LandMap& map);
    void AddShoreRocks();
    /// Low bushes in rows along the brim, here and there.
    void AddHedges();
    void AddGroundCover();
    /// Grass in tight clumps, and a shell now and then.
    void AddToSand(Vector2 place);
    /// In clumps, at the feet of things, and along paths and shores.
    void AddPlant(Vector2 place, float shore, float bare, float room);

    const LandMap& _map;
    const LandForm& _form;
    std::vector<LandRock> _taken, _stacks;
    std::map<std::string, Scatter> _kinds;
    std::uint32_t _seed = 1;
};
