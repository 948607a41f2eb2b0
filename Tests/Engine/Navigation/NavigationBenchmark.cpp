#include <benchmark/benchmark.h>

#include <filesystem>

#include "Engine/World.h"
#include "Tests/Engine/Navigation/Ground.h"

// Compare the others with the first: it tells how fast the machine is at the moment.
static void FixedArithmetic(benchmark::State& state) {
    for (auto _ : state) {
        float sum = 1;
        for (int i = 0; i < 100'000; ++i) sum = sum * 0.999f + float(i & 7);
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(FixedArithmetic)->Unit(benchmark::kMicrosecond);

namespace {

/// 60 by 60 units of land with 60 rocks, and a hundred bodies that stand on it and carve.
struct Island {
    World world{{.dataFolder = (std::filesystem::temp_directory_path() / "navigation-benchmark").string()}};
    std::vector<NavigationSource> sources;
    std::vector<NavigationObstacle*> bodies;
    NavigationFilter filter;
    NavigationPath path;

    Island() {
        for (int i = 0; i < 144; ++i)
            sources.push_back(Floor(float(i % 12) * 5 - 27.5f, float(i / 12) * 5 - 27.5f, 5, 5));
        for (int i = 0; i < 60; ++i) {
            const Vector3 place = SomePlace();
            sources.push_back(Wall(place.x, place.z, Random::Range(0.4f, 3.0f), Random::Range(0.4f, 3.0f)));
        }
        Build();
        for (int i = 0; i < 100; ++i) bodies.push_back(&Stander(SomePlace()));
        FindPath();
    }
    static Vector3 SomePlace() { return {Random::Range(-28.0f, 28.0f), 0, Random::Range(-28.0f, 28.0f)}; }

    void Build() { NavigationMesh::Build({}, sources, BoxAround(sources)); }
    void FindPath() { NavigationMesh::FindPath(SomePlace(), SomePlace(), filter, path); }
    void MoveBody(std::size_t index) { bodies[index % bodies.size()]->sceneObject().SetPosition(SomePlace()); }
    /// Makes the mesh take over all changes, and little else.
    void Update() {
        NavigationHit hit;
        NavigationMesh::Sample({0, 500, 0}, 0, filter, hit);
    }
};

}    // namespace

static void BuildIsland(benchmark::State& state) {
    Island island;
    for (auto _ : state) {
        island.Build();
        island.Update();
    }
}
BENCHMARK(BuildIsland)->Unit(benchmark::kMillisecond);

static void OneObstacleSwitches(benchmark::State& state) {
    Island island;
    bool isOn = true;
    std::size_t next = 0;
    for (auto _ : state) {
        island.bodies[next++ / 2 % island.bodies.size()]->SetEnabled(isOn = !isOn);
        island.Update();
    }
}
BENCHMARK(OneObstacleSwitches)->Unit(benchmark::kMicrosecond);

static void OnePath(benchmark::State& state) {
    Island island;
    for (auto _ : state) island.FindPath();
}
BENCHMARK(OnePath)->Unit(benchmark::kMicrosecond);

/// Everybody asks for a path five times a second, and four of them stop somewhere else.
static void FrameOfAHundredBodies(benchmark::State& state) {
    Island island;
    std::size_t next = 0;
    for (auto _ : state) {
        for (int i = 0; i < 4; ++i) island.MoveBody(next++);
        for (int i = 0; i < 8; ++i) island.FindPath();
        island.world.Frame();
    }
}
BENCHMARK(FrameOfAHundredBodies)->Unit(benchmark::kMicrosecond);
