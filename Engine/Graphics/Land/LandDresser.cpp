/*
 * Strews rocks, bushes and plants over a finished land form. The constructor runs all passes in
 * turn: things of the map claim their circles first, then each pass tests random or jittered
 * places against the form's grids and hands what passes to Put, which gathers it by kind for
 * Kinds(). Boulders and hedges claim circles too, so that later passes keep clear of them. Random
 * numbers come from one running counter, so one draw more or less changes all that follow.
 */
#include "Engine/Graphics/Land/LandDresser.h"

#include <algorithm>
#include <cmath>
#include <glm/glm.hpp>

#include "Engine/Graphics/Noise.h"

// Both references are kept, and ShadeAt still reads the form later, so the form has to outlive the
// dresser.
LandDresser::LandDresser(const LandMap& map, const LandForm& form) : _map(map), _form(form) {
    map.EachTile([&](glm::ivec2 tile, const LandMark& mark) {
        if (mark.room > 0) _taken.push_back({Vector2(tile) * LandMap::Tile, mark.room});
    });
    AddStacks(map);
    AddBoulders(map);
    AddShoreRocks();
    AddHedges();
    AddGroundCover();
}

// Each claimed circle takes up to a third of the light, and several multiply. A radius counts as 1
// at most: then the shade is full up to 0.5 from the middle and gone at 2.
float LandDresser::ShadeAt(Vector2 place) const {
    float shade = 1;
    for (const LandRock& thing : _taken) {
        const float away = glm::distance(place, thing.place), radius = std::min(thing.radius, 1.0f);
        if (away < radius * 2) shade *= 1 - 0.33f * (1 - glm::smoothstep(radius * 0.5f, radius * 2, away));
    }
    // Cliffs keep away half of it.
    for (const LandForm::Level& level : _form.levels) {
        const float away = -level.shore.At(place);
        // Counts only outside a raised level: at 0.8 from its brim 0.6 of the light is left, at
        // 3.6 all of it.
        if (level.height > 0 && away > 0.5f) shade *= 1 - 0.4f * (1 - glm::smoothstep(0.8f, 3.6f, away));
    }
    return shade;
}

float LandDresser::Chance() { return Noise::Hash(_seed++ * 2654435761u); }

Vector2 LandDresser::AnyPlace() {
    const LandGrid& grid = _form.bare;
    const float x = Chance(), y = Chance();
    return grid.corner + Vector2(x, y) * (grid.Far() - grid.corner);
}

float LandDresser::RoomAt(Vector2 place) const {
    float room = 9;
    for (const LandRock& thing : _taken) room = std::min(room, glm::distance(place, thing.place) - thing.radius);
    return std::min(room, RoomBelowCliffs(place));
}

float LandDresser::RoomBelowCliffs(Vector2 place) const {
    float room = 9;
    for (const LandForm::Level& level : _form.levels) {
        const float in = level.shore.At(place);
        // On top a thing needs 0.3 to the brim, at the foot 1.5: a place 1 outside gets 1 - 1.5 =
        // -0.5, which every caller refuses.
        if (level.height > 0) room = std::min(room, in > 0 ? in - 0.3f : -in - 1.5f);
    }
    return room;
}

void LandDresser::Put(const std::string& usual, Vector3 place, float size, const std::string& tint) {
    const LandForm::Level& highest = _form.levels.back();
    const bool isSummit = highest.height > 0 && highest.shore.At(Vector2(place.x, place.z)) > 0;
    const std::string& kind = _map.Dressing(usual, isSummit);
    if (kind.empty()) return;
    Scatter& scatter = _kinds[kind];
    // The mesh is looked up when a kind is first put down. Whether it is solid follows the usual
    // name, not the one the map chose for it.
    if (!scatter.mesh) {
        scatter.kind = kind;
        scatter.isSolid = usual == "Boulder" || usual == "Hummock";
        scatter.FindMesh();
    }
    scatter.places.push_back({place, Chance() * 2 * Math::Pi, size, Color8::Of(*Color::FromText(tint))});
}

void LandDresser::AddStacks(const LandMap& map) {
    const Vector2 half = Vector2(map.Columns(), map.Rows()) * LandMap::Tile * 0.5f;
    // Tiles have their middles at whole numbers, hence the half: with Left 0 and 5 columns the
    // middle is 0 + 2.5 - 0.5 = 2. Rows count down from Top.
    const Vector2 center((float(map.Left()) + float(map.Columns()) / 2 - 0.5f) * LandMap::Tile,
                         (float(map.Top()) - float(map.Rows()) / 2 + 0.5f) * LandMap::Tile);
    for (int i = 0; i < 9; ++i) {
        const float angle = (float(i) + 0.5f * Chance()) * 2 * Math::Pi / 9, size = 0.75f + 0.4f * Chance();
        const Vector2 place = center + Vector2(std::cos(angle), std::sin(angle)) * (half + 1.0f + 5 * Chance());
        if (_form.Shore(place) > -5 || _form.beach.At(place) > 0) continue;
        Put("Stack", {place.x, LandShape::WaterHeight + 0.1f, place.y}, size);
        _stacks.push_back({place, 1.5f * size});
    }
}

void LandDresser::AddBoulders(const LandMap& map) {
    map.EachTile([&](glm::ivec2 tile, const LandMark&) {
        const Vector2 jitter(Chance() - 0.5f, Chance() - 0.5f);
        const Vector2 place = (Vector2(tile) + 0.5f) * LandMap::Tile + 1.6f * jitter;
        if (_form.Shore(place) < 1.2f || _form.bare.At(place) < 0.9f || RoomAt(place) < 0.8f) return;
        const float kind = Chance();
        if (kind > 0.85f) return;
        Put(kind < 0.45f ? "Boulder" : "Hummock", OnGround(place, -0.02f), 0.8f + 0.35f * Chance());
        _taken.push_back({place, 0.7f});
        // The ferns are not tested again: 0.85 from a place that is 1.2 inside the shore still
        // leaves about 0.35 of land.
        for (int i = 0; i < 3; ++i) {
            const float angle = Chance() * 2 * Math::Pi;
            const Vector2 beside = place + Vector2(std::cos(angle), std::sin(angle)) * 0.85f;
            Put("Fern", OnGround(beside), 0.45f + 0.3f * Chance());
        }
    });
}

void LandDresser::AddShoreRocks() {
    std::vector<Vector2> rocks;
    for (int i = 0; i < 40000; ++i) {
        const Vector2 place = AnyPlace();
        const float shore = _form.Shore(place), sand = _form.beach.At(place);
        if (shore > -0.1f || shore < -1.1f || sand > 0.9f) continue;
        const bool isCorner = sand > 0.12f && sand < 0.75f;    // where a beach meets the cliff
        if (!isCorner && Noise::Hills(place / 3.5f, 51) < 0.3f) continue;
        const float apart = isCorner ? 0.9f : 1.15f;
        const bool isFree =
            std::none_of(rocks.begin(), rocks.end(), [&](Vector2 rock) { return glm::distance(rock, place) < apart; });
        if (!isFree || RoomAt(place) < 0.8f) continue;
        rocks.push_back(place);
        // Squared, so that small rocks are the rule: a draw of 0.5 gives 0.45 + 0.19 = 0.64, a
        // draw of 1 gives 1.2.
        const float chance = Chance(), size = 0.45f + 0.75f * chance * chance + (isCorner ? 0.25f : 0);
        Put(Chance() < 0.6f ? "ShoreRock" : "SeaRock",
            {place.x, LandShape::WaterHeight + (isCorner ? 0.25f : 0) + 0.1f * Chance(), place.y}, size);
    }
}

void LandDresser::AddHedges() {
    std::vector<Vector2> bushes;
    for (int i = 0; i < 20000; ++i) {
        const Vector2 place = AnyPlace();
        const float shore = _form.Shore(place);
        if (shore < 0.45f || shore > 1.3f || _form.beach.At(place) > 0.15f || _form.bare.At(place) < 1.1f) continue;
        if (Noise::Hills(place / 4.0f, 52) < 0.08f || RoomAt(place) < 0.7f) continue;
        const bool isFree = std::none_of(bushes.begin(), bushes.end(),
                                         [&](Vector2 bush) { return glm::distance(bush, place) < 1.05f; });
        if (!isFree) continue;
        bushes.push_back(place);
        Put("Hummock", OnGround(place, -0.03f), 0.6f + 0.5f * Chance());
    }
    // Claimed only now: a circle of 0.6 and the 0.7 of room asked for above would keep bushes 1.3
    // apart, where 1.05 is wanted.
    for (const Vector2 bush : bushes) _taken.push_back({bush, 0.6f});
}

void LandDresser::AddGroundCover() {
    const Vector2 size = _form.bare.Far() - _form.bare.corner;
    // Seven tries for each square unit of the grid, sea included, so the growth is equally thick
    // on maps of any size.
    for (int tries = int(size.x * size.y * 7); tries > 0; --tries) {
        const Vector2 place = AnyPlace();
        const float shore = _form.Shore(place);
        if (shore < 0.25f) continue;
        const float bare = _form.bare.At(place), chance = Chance();
        if (_form.beach.At(place) > 0.42f && shore < 4) {
            if (chance < 0.03f) Put("Pebble", OnGround(place), 0.5f + Chance(), "Cream");
            continue;
        }
        if (bare < 0.12f) {
            if (chance < 0.05f && bare > -0.45f) Put("Pebble", OnGround(place), 0.4f + 0.7f * Chance(), "Sand");
            // The form fills trodden only for maps with sands, and AddToSand reads it.
            if (_map.Sands() > 0) AddToSand(place);
            continue;
        }
        const float room = RoomAt(place);
        if (room > 0) AddPlant(place, shore, bare, room);
    }
}

void LandDresser::AddToSand(Vector2 place) {
    if (RoomAt(place) < 0.5f || _form.trodden.At(place) < 1.6f) return;
    if (Chance() < 0.008f) Put("Pebble", OnGround(place), 1 + 0.8f * Chance(), Chance() < 0.5f ? "Cream" : "#F7A48F");
    if (Noise::Hills(place / 1.9f, 46) < 0.38f || Chance() > 0.4f) return;
    Put("DuneGrass", OnGround(place, -0.01f), 0.7f + 0.7f * Chance());
}

void LandDresser::AddPlant(Vector2 place, float shore, float bare, float room) {
    // The little turf that there is among sands grows thick, but not through the planks that lie there.
    const bool isOasis = _map.Sands() > 0;
    if (isOasis && _form.trodden.At(place) < 1.15f) return;
    // Each of the three runs from 1 close by to 0 further off: edge by the shore, hug beside
    // things, rim along bare ground.
    const float edge = 1 - glm::smoothstep(0.3f, 1.2f, shore), hug = 1 - glm::smoothstep(0.05f, 0.6f, room);
    const float rim = 1 - glm::smoothstep(0.15f, 0.55f, bare);
    if ((edge > 0.1f || room < 0.5f) && bare > 0.8f && Chance() < 0.035f) {
        Put("Fern", OnGround(place), 0.5f + 0.4f * Chance());
        return;
    }
    if (bare > 0.5f && bare < 2.5f && Chance() < 0.0015f) {
        Put("Mushrooms", OnGround(place), 0.8f + 0.5f * Chance());
        return;
    }
    if (Noise::Hills(place / 3.6f, 41) > (isOasis ? -0.1f : 0.2f) && Chance() < 0.11f) {
        const float field = Noise::Hills(place / 8.0f, 43);    // each meadow has its colour
        // Flowers() needs three entries, since each of these may be picked.
        const std::size_t color = field > 0.05f ? 0 : field > -0.25f ? 1 : 2;
        Put("Flower", OnGround(place), 0.95f + 0.5f * Chance(), _map.Flowers()[color]);
        return;
    }
    // Hills stand in rows, and straight lines of clover would show that.
    const Vector2 astray =
        Vector2(0.8f * place.x - 0.6f * place.y, 0.6f * place.x + 0.8f * place.y) +
        0.8f * Vector2(Noise::Hills(place / 1.3f, 47), Noise::Hills(place / 1.3f, 48));
    // The turn above keeps lengths, as 0.8 * 0.8 + 0.6 * 0.6 = 1, and the noise then bends the
    // lines. Wide and narrow clumps are added up.
    const float clumps = Noise::Hills(astray / 2.6f, 31) * 0.8f + Noise::Hills(astray / 0.9f, 32) * 0.6f;
    // In open turf without sands 0.12 means 6 plants in 100 tries, before clumps count; right
    // beside a thing it is 0.87, so about 43. At less than 0 nothing grows.
    const float wanted = (isOasis ? 0.5f : 0.12f) + clumps + 0.75f * hug + 0.45f * rim + 0.25f * edge;
    if (Chance() > wanted * 0.5f) return;
    if (Noise::Hills(astray / 2.3f, 45) > 0.25f && rim < 0.3f) {
        Put("Clover", OnGround(place), 1 + 0.6f * Chance());
    } else {
        Put(Chance() < 0.5f ? "Tuft" : "SmallTuft", OnGround(place, -0.01f), 0.55f + 0.65f * Chance());
    }
}
