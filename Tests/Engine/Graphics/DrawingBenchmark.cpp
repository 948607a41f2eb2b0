#include <benchmark/benchmark.h>

#include <filesystem>

#include "Engine/Graphics/Draw/Drawing.h"
#include "Engine/Scene/Content.h"
#include "Engine/System/Window.h"
#include "Engine/World.h"

namespace {

/// The first island at 540x960, with the milliseconds that each phase takes.
void DrawFernshore(benchmark::State& state) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "DrawFernshore";
    std::filesystem::remove_all(folder);    // or it would go on where the last time ended
    World world({.dataFolder = folder});
    const Window window({540, 960, false});
    Drawing drawing({.measuresPhases = state.range(0) != 0});
    Instantiate(Content::Load<SceneObject>("Start"));
    world.Run(1);    // the picture has faded in
    drawing.Frame();
    drawing.Picture();
    for (auto _ : state) {
        drawing.Frame();
        drawing.Picture();    // waits until it is done
        for (const Drawing::Phase& phase : drawing.LastStats().phases) {
            benchmark::Counter& counter = state.counters[phase.name];
            counter = benchmark::Counter(counter.value + phase.milliseconds, benchmark::Counter::kAvgIterations);
        }
    }
    state.counters["draws"] = drawing.LastStats().draws + drawing.LastStats().shadowDraws;
    state.counters["triangles"] = double(drawing.LastStats().triangles);
}
BENCHMARK(DrawFernshore)->ArgName("phases")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

}    // namespace
