/*
 * Compares two ways to turn stored bytes back into the same `Wave` records: an engine bundle, and
 * MessagePack with nlohmann-json. Both measurements write the data from `MakeWaves` before their
 * timed loops, so no writing is counted. `FIELDS` describes the types to the engine, and `to_json`
 * and `from_json` describe `Spawn` to the library, so a new field of `Spawn` belongs in all three.
 */
#include "engine/content/Bundle.h"
#include "engine/content/BundleFile.h"
#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"

#include <benchmark/benchmark.h>

#include <nlohmann/json.hpp>

using namespace engine;

namespace {

ENUM(Formation, LINE, WEDGE, CIRCLE)

struct Spawn {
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

// The same for the JSON library.
void to_json(nlohmann::json& json, const Spawn& spawn) {
    json = {{"delay", spawn.delay}, {"count", spawn.count}, {"isElite", spawn.isElite}, {"formation", spawn.formation},
            {"x", spawn.place.x}, {"y", spawn.place.y}, {"unit", spawn.unit}};
}
// `at` throws if a key is missing, so the keys here must be exactly those that `to_json` writes,
// including `place` split into x and y.
void from_json(const nlohmann::json& json, Spawn& spawn) {
    json.at("delay").get_to(spawn.delay);
    json.at("count").get_to(spawn.count);
    json.at("isElite").get_to(spawn.isElite);
    json.at("formation").get_to(spawn.formation);
    json.at("x").get_to(spawn.place.x);
    json.at("y").get_to(spawn.place.y);
    json.at("unit").get_to(spawn.unit);
}

// The names of both benchmarks state these two numbers, and have to change with them.
constexpr int records = 600, spawnsEach = 300;

std::vector<Wave> MakeWaves() {
    std::vector<Wave> waves(records);
    for (int i = 0; i < records; ++i) {
        waves[i].title = "wave " + std::to_string(i);
        waves[i].spawns.resize(spawnsEach);
        // The values vary with i and j. Part 7 of wave 2 has delay 0.7, count 7, is elite because
        // 7 % 7 is 0, has formation 7 % 3 = 1 and stands at (1, 3).
        for (int j = 0; j < spawnsEach; ++j)
            waves[i].spawns[j] = {j * 0.1f, j, j % 7 == 0, Formation(j % 3), {i * 0.5f, 3}, "9c236887-b7f3-48a0-9f1e-268127527278"};
    }
    return waves;
}

/// Loads 600 records, with 300 nested ones each, from an open bundle.
void Records(benchmark::State& state) {
    BundleWriter writer;
    int number = 0;
    // The running number gives each record a path of its own, from "Waves/0" to "Waves/599".
    for (const Wave& wave : MakeWaves()) writer.Add("Waves/" + std::to_string(number++), "", "Wave", WriteFields(wave), "");
    const std::string file = writer.Finish();
    for (auto _ : state) {
        // Opening and closing are not timed, but happen in each pass, so that `LoadAll` gets a
        // newly opened bundle every time.
        state.PauseTiming();
        Bundle* bundle = Bundle::OpenBytes(file, "waves");
        state.ResumeTiming();
        benchmark::DoNotOptimize(bundle->LoadAll<Wave>());
        state.PauseTiming();
        bundle->Close(true);
        state.ResumeTiming();
    }
}

/// Reads the same from MessagePack, which also stores the names and types of all fields.
void RecordsAsMessagePack(benchmark::State& state) {
    std::vector<std::vector<std::uint8_t>> files;
    for (const Wave& wave : MakeWaves()) files.push_back(nlohmann::json::to_msgpack({{"title", wave.title}, {"spawns", wave.spawns}}));
    for (auto _ : state) {
        std::vector<Wave> waves(records);
        for (std::size_t i = 0; i < waves.size(); ++i) {
            // The library first builds a whole JSON tree, from which the records are then filled.
            // Both steps are timed.
            const nlohmann::json json = nlohmann::json::from_msgpack(files[i]);
            json.at("title").get_to(waves[i].title);
            json.at("spawns").get_to(waves[i].spawns);
        }
        benchmark::DoNotOptimize(waves.data());
    }
}

BENCHMARK(Records)->Name("reading 600 records with 300 parts each")->Unit(benchmark::kSecond);
BENCHMARK(RecordsAsMessagePack)
    ->Name("reading 600 records with 300 parts each: as MessagePack, with nlohmann-json")->Unit(benchmark::kSecond);

} // namespace
