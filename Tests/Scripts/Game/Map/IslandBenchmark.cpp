/*
 * Measures what an island costs with Google Benchmark: one frame of play, one picture, and the
 * whole start from a save to ground that can be walked on. Each run writes a made-up save into a
 * temporary folder and starts a World from it. The first two let a LivelyIsland settle before they
 * measure, while the last times the start itself. The folder is the same for all runs and is
 * emptied each time, so two processes must not run these at once.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "Engine/Graphics/Draw/Drawing.h"
#include "Engine/Graphics/Models/Model.h"
#include "Engine/Scene/Content.h"
#include "Engine/System/Files.h"
#include "Engine/System/Window.h"
#include "Engine/World.h"
#include "Plugins/TavrikTech/Navigation/Navigation.h"
#include "Scripts/Game/Characters/CrewmateAI.h"
#include "Scripts/Game/Characters/GamePlayer.h"
#include "Scripts/Game/Game.h"
#include "Scripts/Game/GameResources.h"
#include "Scripts/Game/Items/CrewmateData.h"
#include "Scripts/Game/Map/GameLevel.h"
#include "Tests/Engine/Allocations.h"

namespace {

constexpr int Home = 0;

/// The game of somebody who has seen all scenes and is on this island now, with a full party.
std::string SavedOn(std::int64_t island) {
    // Writes a default record as text and turns each "false" into "true", so flags added later are
    // set too without being listed here. The search ends because "true" contains no "false".
    const auto allTrue = [](const auto& record) {
        std::string text = WriteRecord(record).ToText();
        for (std::size_t at; (at = text.find("false")) != std::string::npos;) text.replace(at, 5, "true");
        return text;
    };
    std::string crew;
    for (const char* name : {"Kit", "Lily", "Troy", "John", "Andy", "Marvin"}) {
        crew += std::string(crew.empty() ? "" : ",") + R"({ "DataIdReference": { "_dataId": "CREW.)" + name +
                R"(" }, "InParty": true })";
    }
    // Island 3 gives "LEVEL.03" and an unlocked count of 3; home gives "LEVEL.Hub" and a count of
    // 4. The leading zero fits only numbers of one digit.
    const std::string level = island == Home ? "Hub" : "0" + std::to_string(island);
    return R"({ "CurrentLevel": { "_dataId": "LEVEL.)" + level + R"(" }, "UnlockedExpeditionLevelCount": )" +
           std::to_string(island == Home ? 4 : island) +
           R"(, "Crew": { "Energy": 5, "MaxStage": 5, "Crewmates": { "_rows": [)" + crew +
           R"(] } }, "CutsceneProgression": )" + allTrue(CutsceneProgression()) + R"(, "TutorialProgression": )" +
           allTrue(TutorialProgression()) + "}";
}

std::string DataFolder(std::int64_t island) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "IslandBenchmark";
    // Leftovers of an earlier run would mix with the new save, so the folder goes first.
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    Files::Write((folder / GameProfile::FileName).string(), SavedOn(island));
    return folder.string();
}

/// Everything is built, and six are at work; at home, everybody strolls about.
struct LivelyIsland {
    World world;

    // The world must exist before the scene is instantiated, and needs a first run before there is
    // a current level to unlock. The longer run at the end gives the crew time to take up its work
    // before anything is measured.
    explicit LivelyIsland(std::int64_t island) : world({.dataFolder = DataFolder(island)}) {
        Instantiate(Content::Load<SceneObject>("Start"));
        world.Run(1);
        GameLevel::Current()->UnlockAll(true);
        if (island != Home) AddSixth();
        world.Run(30);
    }

    /// The player's own hands are idle.
    void AddSixth() {
        // Spawns the first crewmate who has no body yet where the player stands, and switches the
        // AI on. If all have bodies, nothing happens.
        const Vector3 place = Game::Instance().Player()->Character()->sceneObject().Position();
        for (const Ref<CrewmateData>& crewmate : GameResources::Instance().Crewmates()) {
            if (crewmate->InstantiatedCharacter()) continue;
            crewmate->InstantSpawnCharacter(place, Math::Unturned, &Game::Instance().sceneObject())
                ->AI()
                ->SetEnabled(true);
            return;
        }
    }
    /// Nobody works where no more goes in.
    void EmptyStorages() {
        for (const auto& storage :
             Game::Instance().Profile().GetOrCreateLevelProfile(Game::Instance().CurrentLevel())->Storages) {
            storage->Items.Clear();
        }
    }
};

/// On their way to their work included.
int CountAtWork() {
    const auto& crew = GameResources::Instance().Crewmates();
    // Relies on the order of StateType: a state placed after Factoring counts as work as well.
    // Crewmates without a body are left out.
    return int(std::count_if(crew.begin(), crew.end(), [](const Ref<CrewmateData>& crewmate) {
        const Ref<CrewmateCharacter>& body = crewmate->InstantiatedCharacter();
        return body && body->AI()->State() >= CrewmateAI::StateType::Factoring;
    }));
}

/// A frame without its picture, in two minutes of play. What is kept after each of them must not grow.
void IslandFrame(benchmark::State& state) {
    constexpr int Minute = 3600;
    LivelyIsland island(state.range(0));
    const std::size_t made = Allocations::made;
    // Three readings: before the first frame, after 3600 and after 7200. The index is frame /
    // Minute, so the array has to grow if the fixed 7200 iterations do. Taking the first one here
    // keeps the building of the island out of the sum.
    std::size_t inUse[3] = {made - Allocations::freed};
    int frame = 0, work = 0;
    for (auto _ : state) {
        if (frame % 300 == 0) island.EmptyStorages();
        island.world.Frame();
        work += CountAtWork();
        if (++frame % Minute == 0) inUse[frame / Minute] = Allocations::made - Allocations::freed;
    }
    // kAvgIterations divides by the number of frames: 43200 summed up over 7200 frames shows as 6
    // at work.
    const auto average = [](double sum) { return benchmark::Counter(sum, benchmark::Counter::kAvgIterations); };
    state.counters["at work"] = average(work);
    state.counters["allocations"] = average(double(Allocations::made - made));
    // Each reading becomes a double before the subtraction, because an unsigned difference would
    // wrap to a huge number when memory has shrunk.
    state.counters["kept 1"] = double(inUse[1]) - double(inUse[0]);
    state.counters["kept 2"] = double(inUse[2]) - double(inUse[1]);
}
BENCHMARK(IslandFrame)->ArgName("island")->DenseRange(Home, 4)->Unit(benchmark::kMicrosecond)->Iterations(7200);

/// Pictures from all over the island, 960 high, and the most that one of them needs.
void IslandPicture(benchmark::State& state) {
    constexpr int Rows = 5;
    LivelyIsland island(state.range(0));
    const Window window({int(state.range(1)), 960, false});
    Drawing drawing;
    int next = 0, draws = 0;
    long triangles = 0;
    for (auto _ : state) {
        state.PauseTiming();
        // Walks a grid of five by five, 12 apart: picture 0 is at x -24, z -24, picture 7 at x 0,
        // z -12, picture 24 at x 24, z 24. The 25 iterations visit each point once.
        const Vector3 place = Vector3(next % Rows - Rows / 2, 0, next / Rows - Rows / 2) * 12.0f;
        ++next;
        // A grid point may lie where nobody can stand, so the player goes to a walkable place up
        // to 60 away from it.
        Game::Instance().Player()->Character()->sceneObject().SetPosition(
            Navigation::Instance().SamplePosition(place, NavigatorSize::Small, false, 60));
        island.world.Run(2);    // the camera gets there
        state.ResumeTiming();
        drawing.Frame();
        const Texture picture = drawing.Picture();    // waits until it is done
        const Drawing::Stats& stats = drawing.LastStats();
        draws = std::max(draws, stats.draws + stats.shadowDraws);
        triangles = std::max(triangles, stats.triangles);
    }
    state.counters["draws"] = draws;
    state.counters["triangles"] = double(triangles);
}
BENCHMARK(IslandPicture)
    ->ArgNames({"island", "width"})
    ->ArgsProduct({{0, 1, 2, 3, 4}, {432, 720}})    // a long phone and a tablet
    ->Unit(benchmark::kMillisecond)
    ->Iterations(25);

/// From nothing to a picture of an island that one can walk on.
void IslandStart(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        const std::string folder = DataFolder(state.range(0));
        state.ResumeTiming();
        World world({.dataFolder = folder});
        const Window window({540, 960, false});
        Drawing drawing;
        // Has to be registered before the start scene is instantiated, or the level could load
        // without its models being prepared within the measured time.
        GameLevel::Loaded->Add({nullptr, [](const GameLevel& island) { Model::PrepareAll(island.sceneObject()); }});
        world.draw = [&] { drawing.Frame(); };
        Instantiate(Content::Load<SceneObject>("Start"));
        while (!Navigation::HasInstance() || !Navigation::Instance().IsEnabled()) world.Frame();
        // Waits for the last picture, so that work still under way is part of the time.
        drawing.Picture();
    }
}
BENCHMARK(IslandStart)->ArgName("island")->DenseRange(Home, 4)->Unit(benchmark::kMillisecond)->Iterations(3);

}    // namespace
