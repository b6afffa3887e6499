#include "database/Database.h"
#include "database/levels/FlightPathData.h"
#include "database/levels/LevelData.h"
#include "database/units/AircraftData.h"
#include "database/units/WeaponData.h"
#include "engine/base/Text.h"
#include "engine/content/Bundle.h"
#include "engine/content/BundleFile.h"
#include "engine/content/FieldData.h"
#include "engine/object/ClassInfo.h"

#include <benchmark/benchmark.h>

#include <nlohmann/json.hpp>

using namespace Vask;

namespace {

/// Returns 12,000 events, as many as 40 levels have, in the form in which level files store them: each is a JSON text with all of
/// the event's fields. All kinds of events are among them.
const std::vector<EventDataContainer>& StoredEvents() {
    static const std::vector<EventDataContainer> events = [] {
        std::vector<EventDataContainer> made(40 * 300);
        for (std::size_t i = 0; i < made.size(); ++i) {
            made[i].eventData_serialized = "{}";
            made[i].selectedEventDataType = int(i % 71);
            made[i].OnAfterDeserialize();
            made[i].OnBeforeSerialize();
            made[i].eventData = nullptr;
        }
        return made;
    }();
    return events;
}

void load_level_events(benchmark::State& state) {
    std::vector<EventDataContainer> events = StoredEvents();
    for (auto _ : state)
        for (EventDataContainer& event : events) event.OnAfterDeserialize();
}

/// For comparison: only lets the JSON library read the texts.
void load_level_events_reference(benchmark::State& state) {
    for (auto _ : state)
        for (const EventDataContainer& event : StoredEvents())
            benchmark::DoNotOptimize(nlohmann::ordered_json::parse(event.eventData_serialized));
}

BENCHMARK(load_level_events)->Unit(benchmark::kMillisecond);
BENCHMARK(load_level_events_reference)->Unit(benchmark::kMillisecond);

/// Returns the bytes of a bundle with as many records as a whole game: 40 levels with 300 formations and
/// events each, and 560 other records.
const std::string& FullGame() {
    static const std::string file = [] {
        LevelData level;
        level.blocks.resize(10);
        for (std::size_t i = 0; i < 300; ++i) {
            LevelBlockElement element;
            if (i % 2) {
                element.spawnUnit = std::make_shared<SpawnUnitData>();
                element.spawnUnit->SetupDefaultFormationCanvas();
            } else {
                element.event = std::make_shared<EventDataContainer>(StoredEvents()[i]);
            }
            level.blocks[i % 10].elements.push_back(element);
        }
        FlightPathData path;
        path.startPoint[0].variant.resize(1);
        path.startPoint[0].variant[0].flightData.resize(10);
        for (FlightPoint& point : path.startPoint[0].variant[0].flightData) {
            point.toNextPathPoint.resize(50);
            point.toNextPathPointDistance.resize(50);
        }
        engine::BundleWriter writer;
        auto add = [&](const DatabaseItem& record, int count) {
            const std::string_view type = engine::ClassInfo::Of(typeid(record)).name;
            for (int i = 0; i < count; ++i)
                writer.Add(engine::ToText("Database/", type, "/", i), "", type, engine::WriteFields(record), "");
        };
        add(level, 40);
        add(path, 160);
        add(AircraftData(), 200);
        add(WeaponData(), 200);
        return writer.Finish();
    }();
    return file;
}

void load_full_game(benchmark::State& state) {
    for (auto _ : state) {
        engine::Bundle* bundle = engine::Bundle::OpenBytes(FullGame(), "game");
        benchmark::DoNotOptimize(bundle->LoadAll<DatabaseItem>());
        state.PauseTiming();
        bundle->Close(true);
        state.ResumeTiming();
    }
}

/// For comparison: only reads the records' data from the bundle, and makes no records.
void load_full_game_reference(benchmark::State& state) {
    for (auto _ : state) {
        std::unique_ptr<engine::BundleFile> file = engine::BundleFile::OpenBytes(FullGame(), "game");
        for (const engine::BundleEntry& entry : file->Entries()) benchmark::DoNotOptimize(file->Read(entry));
    }
}

BENCHMARK(load_full_game)->Unit(benchmark::kMillisecond);
BENCHMARK(load_full_game_reference)->Unit(benchmark::kMillisecond);

/// Measures how long it takes to find one of `records` records. Finding one of 12,000 must not take longer than one of 600.
void FindRecord(benchmark::State& state, int records) {
    std::vector<std::unique_ptr<WeaponData>> weapons;
    auto list = std::make_shared<RecordList>();
    for (int i = 0; i < records; ++i) list->Add(weapons.emplace_back(std::make_unique<WeaponData>()).get());
    Database::Add(engine::ClassInfo::Of<WeaponData>(), list);
    std::size_t next = 0;
    for (auto _ : state) benchmark::DoNotOptimize(Database::FindItem<WeaponData>(weapons[next++ % 100]->DBItemID));
    Database::UnloadDatabase();
}

void find_record_of_many(benchmark::State& state) { FindRecord(state, 12000); }
void find_record_of_many_reference(benchmark::State& state) { FindRecord(state, 600); }

BENCHMARK(find_record_of_many);
BENCHMARK(find_record_of_many_reference);

} // namespace
