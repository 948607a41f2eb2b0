/*
 * Measures how long one frame of the game takes without a picture, first with crewmates who only
 * walk, then with a crew at work on a crowded island. Both prepare a World in a folder below the
 * temporary one, load the start scene and let it settle before the timed loop begins. The
 * preparation isn't part of the measured time.
 */
#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

#include "Engine/Core/Random.h"
#include "Engine/Scene/Content.h"
#include "Engine/World.h"
#include "Plugins/TavrikTech/Navigation/CharacterControllerNavigator.h"
#include "Plugins/TavrikTech/Navigation/Navigation.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Tests/Scripts/Game/Map/BusyIsland.h"

namespace {

/// One frame of the first island without its picture, while this many of six crewmates stroll about.
void FernshoreFrame(benchmark::State& state) {
    World world({.dataFolder = std::filesystem::temp_directory_path() / "FernshoreFrame"});
    Instantiate(Content::Load<SceneObject>("Start"));
    world.Run(1);
    std::vector<Ref<CharacterControllerNavigator>> crew;
    for (const Ref<CrewmateData>& crewmate : GameResources::Instance().Crewmates()) {
        // Passes over those who already have a body, and everybody once six are there. Six are
        // spawned even for the run with 0 walkers, so the two results differ by the walking and
        // not by the number of bodies.
        if (crewmate->InstantiatedCharacter() || crew.size() == 6) continue;
        const Vector3 place(float(crew.size()) - 2, 0, -1);
        crew.push_back(
            crewmate->InstantSpawnCharacter(place, {1, 0, 0, 0}, &Game::Instance().sceneObject())->Navigator());
    }
    world.Run(1);
    const auto stroll = [&](CharacterControllerNavigator& walker) {
        // A random point may lie where nobody can stand, so it is moved to a place this walker can
        // reach on foot.
        const Vector3 somewhere(Random::Range(-18.0f, 18.0f), 0, Random::Range(-9.0f, 6.0f));
        walker.MoveTo(Navigation::Instance().SamplePosition(somewhere, walker), true);
    };
    for (auto _ : state) {
        for (int i = 0; i < state.range(0); ++i) {
            // Setting off again happens inside the timed loop, so the search for a way is part of
            // the result. The index goes straight into crew, so the argument must not exceed the
            // number spawned.
            if (!crew[std::size_t(i)]->IsMoving()) stroll(*crew[std::size_t(i)]);
        }
        world.Frame();
    }
}
BENCHMARK(FernshoreFrame)->ArgName("walkers")->Arg(0)->Arg(6)->Unit(benchmark::kMicrosecond);

/// The same on a large island, where six of them gather, carry and craft all the time.
void CrewAtWorkFrame(benchmark::State& state) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "CrewAtWorkFrame";
    // Clears what an earlier run left behind, so that the game starts from nothing.
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder / "content/Islands");
    std::ofstream(folder / "content/Islands/01.json") << BusyIsland();
    World world({.dataFolder = folder});
    // Has to come before Start is loaded, so that the first island is read from this folder.
    Content::AddFolder(folder / "content");
    Instantiate(Content::Load<SceneObject>("Start"));
    world.Run(1);
    int place = 0;
    for (const Ref<CrewmateData>& crewmate : GameResources::Instance().Crewmates()) {
        if (crewmate->InstantiatedCharacter() || place == 6) continue;
        const Vector3 position(float(place++) - 2, 0, -2);
        crewmate->InstantSpawnCharacter(position, {1, 0, 0, 0}, &Game::Instance().sceneObject())->AI()->SetEnabled(true);
    }
    world.Run(10);
    for (auto _ : state) world.Frame();
}
// A fixed number of frames, because the island changes as the crew works and a longer run would
// measure another stretch of it.
BENCHMARK(CrewAtWorkFrame)->Unit(benchmark::kMicrosecond)->Iterations(6000);

}    // namespace
