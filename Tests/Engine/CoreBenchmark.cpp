/*
 * Times the engine's frames, sequences, tweens, copying of objects and reading and writing of
 * records, and sets a bare counterpart beside them, except for the stepping sequences.
 * MeasureFrames lets a world settle, then times its frames and reports allocations per frame,
 * taken from the counts that the replaced global operator new keeps. A benchmark makes its
 * BenchmarkWorld before it creates objects, since the scene calls are static and name no world.
 * Setup stands before the timing loop, so it is not timed.
 */
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>

#include "Engine/Scene/Content.h"
#include "Engine/Scene/SceneTweens.h"
#include "Engine/Time/Time.h"
#include "Engine/World.h"
#include "Tests/Engine/Allocations.h"

// Beside each figure stands the bare loop that does the same work: compare the two of one run, not runs of two days.

namespace Allocations {
std::size_t made = 0, freed = 0;
}

[[gnu::noinline]] void* operator new(std::size_t size) {
    ++Allocations::made;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    if (memory) ++Allocations::freed;
    std::free(memory);
}
// Hands on to the unsized form, so that a sized delete is counted once.
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { operator delete(memory); }

namespace {

/// Frames of a world that has settled.
void MeasureFrames(benchmark::State& state, World& world) {
    // The first frames may allocate for what is set up only once; the count starts after them, and
    // kAvgIterations divides it by the number of timed frames.
    for (int i = 0; i < 3; ++i) world.Frame();
    const std::size_t before = Allocations::made;
    for (auto _ : state) world.Frame();
    state.counters["allocations"] =
        benchmark::Counter(double(Allocations::made - before), benchmark::Counter::kAvgIterations);
}

struct BenchmarkWorld : World {
    BenchmarkWorld() : World({.dataFolder = std::filesystem::temp_directory_path() / "tidewright-benchmark"}) {}
};

class Counter : public Component {
public:
    int count = 0;
    void Tick() override { ++count; }
    Sequence WaitSequence(double seconds) { co_await Seconds(seconds); }
    // Never ends: it counts once and then waits for the next frame, so it costs one resumption a
    // frame.
    Sequence FramesSequence() {
        for (;;) {
            ++count;
            co_await NextFrame();
        }
    }
    FIELDS(Component, count)
};
COMPONENT(Counter)

std::vector<Counter*> Counters(int count) {
    std::vector<Counter*> counters;
    for (int i = 0; i < count; ++i) counters.push_back(&SceneObject::Create("Counter").Add<Counter>());
    return counters;
}

void TickingComponents(benchmark::State& state) {
    BenchmarkWorld world;
    Counters(10'000);
    MeasureFrames(state, world);
}
BENCHMARK(TickingComponents)->Unit(benchmark::kMicrosecond);

struct BareCounter {
    virtual ~BareCounter() = default;
    virtual void Tick() { ++count; }
    int count = 0;
};
struct OtherBareCounter : BareCounter {    // so that the compiler cannot know whom it calls
    void Tick() override { count += 2; }
};

void TickingComponentsBare(benchmark::State& state) {
    std::vector<std::unique_ptr<BareCounter>> counters;
    for (int i = 0; i < 10'000; ++i) {
        // i % 100 is 0 for one in a hundred, so 100 of the 10,000 are of the other type.
        counters.push_back(i % 100 ? std::make_unique<BareCounter>() : std::make_unique<OtherBareCounter>());
    }
    for (auto _ : state) {
        for (const auto& counter : counters) counter->Tick();
        // Makes the compiler treat the counts as read, so that it cannot drop or merge the rounds.
        benchmark::ClobberMemory();
    }
}
BENCHMARK(TickingComponentsBare)->Unit(benchmark::kMicrosecond);

void WaitingSequences(benchmark::State& state) {
    BenchmarkWorld world;
    Counter& counter = *Counters(1)[0];
    // Due after some 30 years and each at another time, the waits never end while frames are
    // measured.
    for (int i = 0; i < 10'000; ++i) Run(counter.WaitSequence(1e9 + i), &counter);
    MeasureFrames(state, world);
}
BENCHMARK(WaitingSequences)->Unit(benchmark::kMicrosecond);

void WaitingSequencesBare(benchmark::State& state) {    // a frame in which nothing waits
    BenchmarkWorld world;
    // WaitingSequences has one ticking counter as well, so the difference between the two is the
    // cost of the waits.
    Counters(1);
    MeasureFrames(state, world);
}
BENCHMARK(WaitingSequencesBare)->Unit(benchmark::kMicrosecond);

void SteppingSequences(benchmark::State& state) {
    BenchmarkWorld world;
    for (Counter* counter : Counters(10'000)) {
        Run(counter->FramesSequence(), counter);
        // Switched off so that the component's own Tick does not add to the time of its sequence.
        counter->SetEnabled(false);
    }
    MeasureFrames(state, world);
}
BENCHMARK(SteppingSequences)->Unit(benchmark::kMicrosecond);

void RunningTweens(benchmark::State& state) {
    BenchmarkWorld world;
    for (int i = 0; i < 1000; ++i) MoveLocalTo(&SceneObject::Create("Thing"), {1, 2, 3}, 1e9f);
    MeasureFrames(state, world);
}
BENCHMARK(RunningTweens)->Unit(benchmark::kMicrosecond);

void RunningTweensBare(benchmark::State& state) {
    BenchmarkWorld world;
    std::vector<SceneObject*> things;
    for (int i = 0; i < 1000; ++i) things.push_back(&SceneObject::Create("Thing"));
    float time = 0;
    for (auto _ : state) {
        time += World::FrameTime;
        // Slows towards the end: halfway through, 1 - 0.5 * 0.5 gives 0.75 of the way.
        const float part = 1 - (1 - time / 1e9f) * (1 - time / 1e9f);
        for (SceneObject* thing : things) thing->SetLocalPosition(Vector3(1, 2, 3) * part);
    }
}
BENCHMARK(RunningTweensBare)->Unit(benchmark::kMicrosecond);

void CopyingATemplate(benchmark::State& state) {
    BenchmarkWorld world;
    SceneObject& root = SceneObject::Create("Template");
    root.SetActive(false);
    // Starting at 1 gives 49 parts, 50 objects with the root.
    for (int i = 1; i < 50; ++i) SceneObject::Create("Part", &root).Add<Counter>();
    for (auto _ : state) {
        // The copy goes at once, so copies do not pile up; the time therefore includes destroying
        // it and one frame.
        DestroyNow(&Instantiate(root));
        world.Frame();
    }
}
BENCHMARK(CopyingATemplate)->Unit(benchmark::kMicrosecond);

struct BarePart {
    std::string name;
    std::vector<std::unique_ptr<BarePart>> children;
    std::unique_ptr<int> component;
    Matrix4 place;
};
void CopyingATemplateBare(benchmark::State& state) {
    BarePart root{"Template", {}, {}, {}};
    for (int i = 1; i < 50; ++i) {
        root.children.push_back(std::make_unique<BarePart>(BarePart{"Part", {}, std::make_unique<int>(i), {}}));
    }
    for (auto _ : state) {
        // A unique_ptr cannot be copied, so the parts and their numbers are allocated afresh one
        // by one, as a real copy would need.
        BarePart copy{root.name, {}, {}, root.place};
        for (const auto& part : root.children) {
            copy.children.push_back(std::make_unique<BarePart>(
                BarePart{part->name, {}, std::make_unique<int>(*part->component), part->place}));
        }
        benchmark::DoNotOptimize(copy);
    }
}
BENCHMARK(CopyingATemplateBare)->Unit(benchmark::kMicrosecond);

struct Row {
    std::string id;
    int count = 0;
    float part = 0;
    FIELDS(Record, id, count, part)
};
struct Save : Record {
    std::vector<Row> rows;
    FIELDS(Record, rows)
};

Save LargeSave() {    // about 200 KB of text
    Save save;
    for (int i = 0; i < 4200; ++i) save.rows.push_back({"ITEM.Wood" + std::to_string(i), i, float(i) / 7});
    return save;
}

void WritingARecord(benchmark::State& state) {
    const Save save = LargeSave();
    std::size_t size = 0;
    for (auto _ : state) size = WriteRecord(save).ToText().size();
    state.counters["bytes"] = double(size);
}
BENCHMARK(WritingARecord)->Unit(benchmark::kMicrosecond);

void WritingARecordBare(benchmark::State& state) {
    const Save save = LargeSave();
    for (auto _ : state) {
        std::string text = "{\"rows\":[";
        for (const Row& row : save.rows) {
            text += "{\"id\":\"" + row.id + "\",\"count\":" + std::to_string(row.count) +
                    ",\"part\":" + Numbers::ToText(row.part) + "},";
        }
        benchmark::DoNotOptimize(text);
    }
}
BENCHMARK(WritingARecordBare)->Unit(benchmark::kMicrosecond);

void ReadingARecord(benchmark::State& state) {
    const std::string text = WriteRecord(LargeSave()).ToText();
    for (auto _ : state) {
        // A fresh Save makes each round start from no rows.
        Save save;
        ReadRecord(save, Data::Parse(text));
        benchmark::DoNotOptimize(save);
    }
}
BENCHMARK(ReadingARecord)->Unit(benchmark::kMicrosecond);

void ReadingARecordBare(benchmark::State& state) {    // the parser alone
    // The text is made before the timing. Taking this figure from that of ReadingARecord leaves
    // the cost of filling the rows.
    const std::string text = WriteRecord(LargeSave()).ToText();
    for (auto _ : state) benchmark::DoNotOptimize(Data::Parse(text));
}
BENCHMARK(ReadingARecordBare)->Unit(benchmark::kMicrosecond);

}    // namespace
