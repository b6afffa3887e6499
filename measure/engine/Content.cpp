/*
 * Measures how long it takes to load 600 waves with 300 spawns each. One measurement loads them as
 * assets from a bundle, the other copies them out of a bare string of bytes. Both get their data
 * from `MakeWaves` and encode it before the clock starts, so only reading is timed.
 */
#include "engine/content/Bundle.h"
#include "engine/content/BundleFile.h"
#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"

#include <benchmark/benchmark.h>

#include <cstring>

using namespace engine;

namespace {

ENUM(Formation, LINE, WEDGE, CIRCLE)

struct Spawn {
    // `load_records_reference` copies everything before `unit` as one block of memory. So `unit`
    // has to stay last, and the members before it must be plain values without pointers to memory
    // of their own.
    float delay = 0;
    std::int32_t count = 1;
    bool isElite = false;
    Formation formation = Formation::LINE;
    Vec2 place;
    std::string unit;
};
struct Wave : Asset {
    std::vector<Spawn> spawns;
    std::string title;
};
FIELDS(Spawn, void, delay, count, isElite, formation, place, unit)
FIELDS(Wave, Asset, spawns, title)

constexpr int records = 600, spawnsEach = 300;

std::vector<Wave> MakeWaves() {
    std::vector<Wave> waves(records);
    for (int i = 0; i < records; ++i) {
        waves[i].title = "wave " + std::to_string(i);
        waves[i].spawns.resize(spawnsEach);
        // With i = 4 and j = 7 this gives a delay of 0.7, a count of 7, an elite, WEDGE and the
        // place (2, 3). The text has 36 characters, too long for the usual in-place storage of
        // strings, so reading it costs an allocation.
        for (int j = 0; j < spawnsEach; ++j)
            waves[i].spawns[j] = {j * 0.1f, j, j % 7 == 0, Formation(j % 3), {i * 0.5f, 3}, "9c236887-b7f3-48a0-9f1e-268127527278"};
    }
    return waves;
}

/// Loads 600 records, with 300 nested ones each, from an open bundle.
void load_records(benchmark::State& state) {
    BundleWriter writer;
    int number = 0;
    for (const Wave& wave : MakeWaves()) writer.Add("Waves/" + std::to_string(number++), "", "Wave", WriteFields(wave), "");
    const std::string file = writer.Finish();
    for (auto _ : state) {
        // Opening and closing the bundle are not timed, only `LoadAll`. Each round opens the bytes
        // afresh, so it cannot profit from the round before.
        state.PauseTiming();
        Bundle* bundle = Bundle::OpenBytes(file, "waves");
        state.ResumeTiming();
        benchmark::DoNotOptimize(bundle->LoadAll<Wave>());
        state.PauseTiming();
        bundle->Close(true);
        state.ResumeTiming();
    }
}
BENCHMARK(load_records)->Unit(benchmark::kMillisecond);

/// For comparison: reads the same records from plain bytes, without names or types of fields.
void load_records_reference(benchmark::State& state) {
    std::string file;
    // Appends memory as it is, with padding and byte order, so the bytes suit only the program
    // that wrote them.
    auto put = [&](const void* from, std::size_t size) { file.append(static_cast<const char*>(from), size); };
    auto putText = [&](const std::string& text) {
        std::uint32_t size = std::uint32_t(text.size());
        put(&size, sizeof size);
        file += text;
    };
    for (const Wave& wave : MakeWaves()) {
        putText(wave.title);
        // The comma keeps both calls inside the loop without braces.
        for (const Spawn& spawn : wave.spawns) put(&spawn, offsetof(Spawn, unit)), putText(spawn.unit);
    }
    for (auto _ : state) {
        const char* at = file.data();
        // Copies from the old position and moves `at` behind it in one go. Nothing in the bytes
        // marks a field, so reads must follow the order of the writes exactly.
        auto take = [&](void* to, std::size_t size) { std::memcpy(to, std::exchange(at, at + size), size); };
        auto takeText = [&](std::string& text) {
            std::uint32_t size = 0;
            take(&size, sizeof size);
            text.assign(std::exchange(at, at + size), size);
        };
        // Lives on the heap so that it can be deleted while the clock is paused. A local vector
        // would be destroyed within the timed part.
        auto* waves = new std::vector<Wave>(records);
        for (Wave& wave : *waves) {
            takeText(wave.title);
            wave.spawns.resize(spawnsEach);
            for (Spawn& spawn : wave.spawns) take(&spawn, offsetof(Spawn, unit)), takeText(spawn.unit);
        }
        benchmark::DoNotOptimize(waves);
        state.PauseTiming();
        delete waves;
        state.ResumeTiming();
    }
}
BENCHMARK(load_records_reference)->Unit(benchmark::kMillisecond);

} // namespace
