/*
 * Measures what it costs to move characters over an island full of colliders, walking, standing
 * and in a crowd. Each benchmark builds its own Island, and PutSomebody drops characters onto it
 * before the timed loop starts. Positions come from one sequence that belongs to the island, so
 * another call of Next anywhere shifts what follows it, and times are then no longer comparable
 * with earlier ones.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "Engine/World.h"
#include "Tests/Engine/Physics/Scenery.h"

namespace {

// Five units a second at 60 frames a second, about 0.083 in each frame.
constexpr float Press = 5.0f / 60;

/// An island of tiles with rocks, stairs and a patch of uneven ground: about 200 colliders.
class Island {
public:
    Island() : _world({.dataFolder = std::filesystem::temp_directory_path() / "tidewright-benchmark"}) {
        for (int x = 0; x < 12; ++x) {
            for (int z = 0; z < 12; ++z) PutBox({5 * x - 27.5f, -0.5f, 5 * z - 27.5f}, {5, 1, 5});
        }
        // One wall turned by 90 degrees each time. Its middle is at 30.2 and it is 0.4 thick, so
        // the inner face meets the edge of the tiles at 30.
        for (int side = 0; side < 4; ++side)
            PutBox(Math::FromEuler({0, 90.0f * side, 0}) * Vector3(30.2f, 1, 0), {0.4f, 3, 61}, {0, 90.0f * side, 0});
        for (int i = 0; i < 40; ++i) {
            PutBox({Next(28), Next(0.4f), Next(28)}, {1 + Next(0.7f), 1 + Next(0.7f), 1 + Next(0.7f)},
                   {Next(20), Next(180), 0});
        }
        // Eight stairs of 0.25 that lead up to 2 towards negative z. Each is a block from the
        // ground up.
        for (int i = 0; i < 8; ++i) PutBox({-10, 0.125f * (i + 1), -10 - 0.4f * i}, {3, 0.25f * (i + 1), 0.4f});
        PutHills();
    }

    CharacterController& PutSomebody() {
        auto& character = PutCharacter({Next(25), 4, Next(25)});
        // A hundred moves go down 8.3 units, more than the drop from 4, so the character has
        // landed before anything is timed.
        for (int i = 0; i < 100; ++i) character.Move({0, -Press, 0});
        return character;
    }

private:
    float Next(float reach) {    // a fixed sequence: every run has the same island
        // The product overflows, which is well defined for unsigned numbers and part of the
        // sequence.
        _seed = _seed * 1664525 + 1013904223;
        // The upper 24 bits, divided by 2^23, give 0 up to just below 2, so the result runs from
        // -reach to just below reach.
        return (float(_seed >> 8) / float(1 << 23) - 1) * reach;
    }
    void PutHills() {
        constexpr int Count = 20;
        std::vector<Vector3> corners;
        std::vector<std::uint32_t> triangles;
        for (int x = 0; x <= Count; ++x) {
            for (int z = 0; z <= Count; ++z) {
                corners.push_back({0.5f * x, 0.3f * (std::sin(0.9f * x) * std::cos(0.7f * z) + 1), 0.5f * z});
                // The last row and column have corners but start no square of their own.
                if (x == Count || z == Count) continue;
                const auto at = std::uint32_t(x * (Count + 1) + z);
                // Two triangles for each square. With 21 corners in a row the first square gives
                // 0, 1, 22 and 0, 22, 21.
                triangles.insert(triangles.end(), {at, at + 1, at + Count + 2, at, at + Count + 2, at + Count + 1});
            }
        }
        PutObject("Hills", {5, 0, 5}).Add<MeshCollider>().SetMesh(std::move(corners), std::move(triangles));
    }

    World _world;
    // Has its value before the constructor's body runs, where the first rocks are drawn.
    std::uint32_t _seed = 7;
};

/// Does not change with the code: tells how fast the machine is at the moment.
void Arithmetic(benchmark::State& state) {
    for (auto _ : state) {
        float sum = 0;
        for (int i = 1; i <= 1000; ++i) sum += std::sqrt(float(i)) / float(i + 1);
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(Arithmetic);

void CharacterWalks(benchmark::State& state) {
    Island island;
    auto& character = island.PutSomebody();
    int frame = 0;
    for (auto _ : state) {
        const float turn = float(frame++ / 60) * 2.4f;    // another way every second
        character.Move({std::sin(turn) * Press, -Press, std::cos(turn) * Press});
    }
}
BENCHMARK(CharacterWalks);

void CharacterStands(benchmark::State& state) {
    Island island;
    auto& character = island.PutSomebody();
    for (auto _ : state) character.Move({0, -Press, 0});
}
BENCHMARK(CharacterStands);

/// One frame of 30 characters that press towards the same place, physics step included.
void CrowdOf30(benchmark::State& state) {
    Island island;
    std::vector<CharacterController*> crowd;
    for (int i = 0; i < 30; ++i) crowd.push_back(&island.PutSomebody());
    for (auto _ : state) {
        for (CharacterController* character : crowd) {
            // Goes at most Press towards the middle and stops there, so nobody overshoots it and
            // turns back.
            const Vector3 way = Math::MoveTowards(Vector3(0), -Math::Flat(character->sceneObject().Position()), Press);
            character->Move(way - Math::Up * Press);
        }
        Physics::Step();
    }
}
BENCHMARK(CrowdOf30);

}    // namespace
