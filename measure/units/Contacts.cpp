// Measures the game's search for colliders that touch. For comparison, the reference tries every pair.

#include "../Allocations.h"
#include "PlainContacts.h"

#include "engine/base/Random.h"

#include <benchmark/benchmark.h>

using namespace Vask;

namespace {

/// Shots of one side and aircraft of the other, scattered over the battle area.
struct Battle {
    std::vector<std::unique_ptr<Collider>> shots, aircraft;

    // The fixed seed gives both searches the same battle for the same counts, so their "contacts"
    // counters can be compared.
    Battle(std::int64_t shotCount, std::int64_t aircraftCount) {
        engine::Random random(1);
        const auto add = [&](auto& list, ColliderType type, std::int64_t count, float radius) {
            for (std::int64_t i = 0; i < count; ++i)
                list.push_back(std::make_unique<Collider>(type, true, Vec2(random.Float(-14, 14), random.Float(-8, 8)), radius));
        };
        add(shots, ColliderType::PROJECTILE, shotCount, 0.1f);
        add(aircraft, ColliderType::AIRCRAFT, aircraftCount, 0.4f);
    }
};

// `Search` needs a default constructor, `Add` with a collider and its faction, and a `Find` whose
// result has a size.
template<class Search>
void Run(benchmark::State& state) {
    const Battle battle(state.range(0), state.range(1));
    Search search;
    std::size_t found = 0;
    const auto frame = [&] {
        for (const auto& shot : battle.shots) search.Add(*shot, FACTION::PLAYER);
        for (const auto& aircraft : battle.aircraft) search.Add(*aircraft, FACTION::AXIS);
        found = search.Find().size();
    };
    // One search runs before the count begins, so that memory which is allocated only at the first
    // use does not show up in "allocations".
    frame();
    const std::size_t before = Allocations();
    for (auto _ : state) frame();
    state.counters["contacts"] = double(found);
    // This is the sum over all iterations, not a value for each frame.
    state.counters["allocations"] = double(Allocations() - before);
}

void contacts(benchmark::State& state) { Run<ContactFinder>(state); }
void contacts_reference(benchmark::State& state) { Run<PlainContacts>(state); }

// The first number is shots, the second aircraft: {300, 7} makes 2,100 pairs, {2000, 2000} makes 4
// million.
void Sizes(benchmark::internal::Benchmark* measurement) { measurement->Args({2000, 2000})->Args({300, 7})->Args({7, 300})->Args({200, 200}); }

BENCHMARK(contacts)->Apply(Sizes);
BENCHMARK(contacts_reference)->Apply(Sizes);

} // namespace
