#include "database/Database.h"
#include "database/EventData.h"
#include "database/WeaponData.h"
#include "engine/content/FieldData.h"
#include "engine/object/ClassInfo.h"

#include <benchmark/benchmark.h>

#include <nlohmann/json.hpp>

using namespace Vask;

namespace {

/// The events of 40 levels as they stand in content: all kinds in turn, with their defaults written out.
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

/// Only the reading of the texts, by the JSON library.
void load_level_events_reference(benchmark::State& state) {
    for (auto _ : state)
        for (const EventDataContainer& event : StoredEvents())
            benchmark::DoNotOptimize(nlohmann::ordered_json::parse(event.eventData_serialized));
}

BENCHMARK(load_level_events)->Unit(benchmark::kMillisecond);
BENCHMARK(load_level_events_reference)->Unit(benchmark::kMillisecond);

/// With 20 times as many records a look-up must not take longer.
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
