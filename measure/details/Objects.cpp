// Measures what objects cost in each frame: updating components, resuming coroutines, and moving objects that have children.

#include "engine/app/Frame.h"
#include "engine/object/Fields.h"
#include "engine/object/Routines.h"
#include "engine/object/SceneObject.h"
#include "engine/object/Time.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

class Counter : public Component {
public:
    float value = 0;
    float speed = 1.5f;

    void Tick() override { value += speed; }

    // Does the work of `Tick` by way of a coroutine. It waits before the first addition, so
    // starting it leaves `value` unchanged, and it never finishes by itself.
    Routine Count() {
        for (;;) {
            co_await NextFrame();
            value += speed;
        }
    }
};
FIELDS(Counter, Component, value, speed)

class Parked : public Counter {};
FIELDS(Parked, Counter)

std::vector<Counter*> MakeCounters(int count) {
    std::vector<Counter*> counters;
    SceneObject* parent = SceneObject::Make("parent");
    for (int i = 0; i < count; ++i) counters.push_back(SceneObject::Make("counter", parent)->Add<Counter>());
    return counters;
}

void Park(int count) {
    SceneObject* parent = SceneObject::Make("parked");
    // The parent is made inactive before it has children, so the components are added below an
    // inactive object from the start.
    parent->SetActive(false);
    for (int i = 0; i < count; ++i) SceneObject::Make("counter", parent)->Add<Parked>();
}

void Ticks(benchmark::State& state, int parked) {
    Frame::Reset();
    MakeCounters(10'000);
    Park(parked);
    // One frame before the clock starts takes the work that new components cause only once.
    Frame::Step();
    for (auto _ : state) Frame::Step();
    Frame::Reset();
}

// Calls `Tick` through the base class, so the virtual call remains and only the engine's work
// around it is missing.
void TicksPlainly(benchmark::State& state) {
    Frame::Reset();
    std::vector<Counter*> counters = MakeCounters(10'000);
    for (auto _ : state)
        for (Component* counter : counters) counter->Tick();
    Frame::Reset();
}

void Coroutines(benchmark::State& state) {
    Frame::Reset();
    for (Counter* counter : MakeCounters(10'000)) counter->Start(counter->Count());
    for (auto _ : state) {
        // Advances the clock and resumes directly instead of running a whole frame, so other parts
        // of a frame do not count.
        Time::Advance();
        Routines::Resume();
    }
    Frame::Reset();
}

/// Makes a tree of 10,000 objects. The measurements move a tenth of them, and then read all positions.
std::vector<SceneObject*> MakeTree() {
    // The object with index n hangs below n / 10, so parents come before their children. The
    // longest chain has five objects, such as 9999, 999, 99, 9 and 0.
    std::vector<SceneObject*> all{SceneObject::Make("root")};
    while (all.size() < 10'000) all.push_back(SceneObject::Make("part", all[all.size() / 10]));
    return all;
}

void Places(benchmark::State& state) {
    Frame::Reset();
    std::vector<SceneObject*> tree = MakeTree();
    float x = 0;
    for (auto _ : state) {
        x += 1;
        // The last thousand are leaves: children of 1000 would begin at index 10,000, past the
        // end.
        for (std::size_t i = 9000; i < tree.size(); ++i) tree[i]->SetLocalPosition({x, 0, 0});
        // Reading through `DoNotOptimize` keeps the compiler from dropping matrices that nobody
        // uses.
        for (SceneObject* object : tree) benchmark::DoNotOptimize(&object->Matrix());
    }
    Frame::Reset();
}

void PlacesPlainly(benchmark::State& state) {
    Frame::Reset();
    std::vector<SceneObject*> tree = MakeTree();
    std::vector<std::size_t> parents(tree.size());
    std::vector<Mat4> local(tree.size(), Mat4(1)), world = local;
    // Repeats the rule of `MakeTree`, and must change with it.
    for (std::size_t i = 1; i < tree.size(); ++i) parents[i] = i / 10;
    float x = 0;
    for (auto _ : state) {
        x += 1;
        for (std::size_t i = 9000; i < tree.size(); ++i) local[i][3].x = x;
        // Ascending order is required. A parent has a lower index, so its world matrix is ready
        // when its children need it. The root keeps the identity.
        for (std::size_t i = 1; i < tree.size(); ++i) world[i] = world[parents[i]] * local[i];
        benchmark::DoNotOptimize(world.data());
    }
    Frame::Reset();
}

BENCHMARK_CAPTURE(Ticks, alone, 0)->Name("updating 10,000 components");
BENCHMARK(TicksPlainly)->Name("updating 10,000 components: a plain loop");
BENCHMARK_CAPTURE(Ticks, parked, 100'000)->Name("updating 10,000 components: beside 100,000 inactive ones");
BENCHMARK(Coroutines)->Name("resuming 10,000 coroutines");
BENCHMARK(Places)->Name("moving 1,000 of 10,000 nested objects");
BENCHMARK(PlacesPlainly)->Name("moving 1,000 of 10,000 nested objects: a plain loop");

} // namespace
