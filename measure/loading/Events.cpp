#include "database/levels/LevelData.h"

#include <benchmark/benchmark.h>

#include <nlohmann/json.hpp>

using namespace Vask;

namespace {

/// Returns 2,400 events, as many as all levels have together, in the form in which level files store them: each is a JSON text with
/// all of the event's fields. All kinds of events are among them.
const std::vector<EventDataContainer>& StoredEvents() {
    static const std::vector<EventDataContainer> events = [] {
        std::vector<EventDataContainer> made(2400);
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

void Events(benchmark::State& state) {
    std::vector<EventDataContainer> events = StoredEvents();
    for (auto _ : state)
        for (EventDataContainer& event : events) event.OnAfterDeserialize();
}

/// Only lets the JSON library read the texts, and makes no events.
void EventsAsJson(benchmark::State& state) {
    for (auto _ : state)
        for (const EventDataContainer& event : StoredEvents())
            benchmark::DoNotOptimize(nlohmann::ordered_json::parse(event.eventData_serialized));
}

BENCHMARK(Events)->Name("reading the 2,400 events of all levels")->Unit(benchmark::kSecond);
BENCHMARK(EventsAsJson)
    ->Name("reading the 2,400 events of all levels: only the JSON, with nlohmann-json")->Unit(benchmark::kSecond);

} // namespace
