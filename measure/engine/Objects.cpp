// Measures what objects cost: updating their components in each frame, copying templates, resuming coroutines, and moving objects
// that have children. For comparison, the references do the same in the plainest way.

#include "engine/app/Frame.h"
#include "engine/object/Fields.h"
#include "engine/object/Routines.h"
#include "engine/object/Scene.h"
#include "engine/object/Time.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

class Counter : public Component {
public:
    float value = 0;
    float speed = 1.5f;
    Ref<Counter> neighbour;
    // `MakePlane` fills this, so that copying a template also copies a text in every part.
    std::string label;

    void Tick() override { value += speed; }

    // The wait comes first in the loop, so nothing is added before the first resumption. The loop
    // has no end; the coroutine lasts until it is dropped from outside.
    Routine Count() {
        for (;;) {
            co_await NextFrame();
            value += speed;
        }
    }
};
FIELDS(Counter, Component, value, speed, neighbour, label)

class Parked : public Counter {};
FIELDS(Parked, Counter)

std::vector<Counter*> MakeCounters(int count) {
    std::vector<Counter*> counters;
    SceneObject* parent = SceneObject::Make("parent");
    for (int i = 0; i < count; ++i) counters.push_back(SceneObject::Make("counter", parent)->Add<Counter>());
    return counters;
}

// Deactivates the parent before adding anything below it, so none of these components begins in an
// active object.
void Park(int count) {
    SceneObject* parent = SceneObject::Make("parked");
    parent->SetActive(false);
    for (int i = 0; i < count; ++i) SceneObject::Make("counter", parent)->Add<Parked>();
}

void Ticks(benchmark::State& state, int parked) {
    Frame::Reset();
    MakeCounters(10'000);
    Park(parked);
    // Takes the one-time work of new components out of the timed loop.
    Frame::Step();
    for (auto _ : state) Frame::Step();
    Frame::Reset();
}
void ticks(benchmark::State& state) { Ticks(state, 0); }
void ticks_beside_100000_parked(benchmark::State& state) { Ticks(state, 100'000); }
// Walks over the counters directly, with a virtual call for each and no frame around it.
void ticks_reference(benchmark::State& state) {
    Frame::Reset();
    std::vector<Counter*> counters = MakeCounters(10'000);
    for (auto _ : state)
        for (Component* counter : counters) counter->Tick();
    Frame::Reset();
}

// Builds a root with 19 parts on two levels. Parts 0, 4, 8, 12 and 16 hang on the root and the
// others on the child with index i / 4: parts 5, 6 and 7 go below child 1, which is part 4. That
// child always exists by then, because it was made earlier in the loop.
SceneObject* MakePlane(Scene& scene) {
    SceneObject* root = scene.MakeObject("plane");
    for (int i = 0; i < 19; ++i) {
        SceneObject* part = scene.MakeObject("part", i % 4 ? root->Child(i / 4) : root);
        part->Add<Counter>()->label = "gun";
    }
    return root;
}

// Measures how long it takes to make copies of a template of 20 objects.
void Copies(benchmark::State& state, int copies) {
    // The template has a scene of its own, because the loop resets the frame before each round and
    // still needs `plane` afterwards. `pattern` owns it and must outlive the last copy.
    std::unique_ptr<Scene> pattern = Scene::MakePattern("plane");
    SceneObject* plane = MakePlane(*pattern);
    for (auto _ : state) {
        // Clears away the copies of the previous round without timing it. Otherwise they would
        // pile up, and later rounds would run with more objects than earlier ones.
        state.PauseTiming();
        Frame::Reset();
        SceneObject* parent = SceneObject::Make("parent");
        state.ResumeTiming();
        for (int i = 0; i < copies; ++i) Instantiate(plane, parent);
    }
    Frame::Reset();
    // Counts whole planes, so the reported rate is planes per second and not objects per second.
    state.SetItemsProcessed(state.iterations() * copies);
}
void copies_1000(benchmark::State& state) { Copies(state, 1000); }
void copies_10000(benchmark::State& state) { Copies(state, 10'000); }
// Allocates as many objects as a copied plane has, one and 19 children, but all children sit
// directly below the first. The initial values in `Plain` stand for the copying of texts and
// numbers.
void CopiesReference(benchmark::State& state, int copies) {
    struct Plain {
        std::string name = "part", tag = "Untagged", label = "gun";
        float numbers[60] = {};
        std::vector<std::unique_ptr<Plain>> children;
    };
    for (auto _ : state) {
        std::vector<std::unique_ptr<Plain>> planes;
        for (int i = 0; i < copies; ++i) {
            planes.push_back(std::make_unique<Plain>());
            for (int j = 0; j < 19; ++j) planes.back()->children.push_back(std::make_unique<Plain>());
        }
        // Destroys the planes while the clock stands still. Left to the end of the scope, this
        // would be timed as well.
        state.PauseTiming();
        planes.clear();
        state.ResumeTiming();
    }
}
void copies_1000_reference(benchmark::State& state) { CopiesReference(state, 1000); }
void copies_10000_reference(benchmark::State& state) { CopiesReference(state, 10'000); }

void routines(benchmark::State& state) {
    Frame::Reset();
    for (Counter* counter : MakeCounters(10'000)) counter->Start(counter->Count());
    for (auto _ : state) {
        // These two calls take the place of `Frame::Step`, so the result holds little besides the
        // resuming.
        Time::Advance();
        Routines::Resume();
    }
    Frame::Reset();
}
void routines_reference(benchmark::State& state) {
    Frame::Reset();
    std::vector<std::function<void()>> steps;
    // Captures the pointer by value. A reference to the loop variable would be dangling by the
    // time the steps run.
    for (Counter* counter : MakeCounters(10'000)) steps.emplace_back([counter] { counter->value += counter->speed; });
    for (auto _ : state)
        for (auto& step : steps) step();
    Frame::Reset();
}

// Makes a tree of 10,000 objects. The measurements move a tenth of them, and then read all positions.
std::vector<SceneObject*> MakeTree() {
    // Object n becomes a child of object n / 10: 1 to 9 belong to the root, and 9000 to 9009 to
    // object 900. `poses_reference` relies on this rule and on parents coming first.
    std::vector<SceneObject*> all{SceneObject::Make("root")};
    while (all.size() < 10'000) all.push_back(SceneObject::Make("part", all[all.size() / 10]));
    return all;
}
void poses(benchmark::State& state) {
    Frame::Reset();
    std::vector<SceneObject*> tree = MakeTree();
    float x = 0;
    for (auto _ : state) {
        x += 1;
        // Objects from index 1000 on have no children, so a move here changes no matrix but the
        // object's own.
        for (std::size_t i = 9000; i < tree.size(); ++i) tree[i]->SetLocalPosition({x, 0, 0});
        for (SceneObject* object : tree) benchmark::DoNotOptimize(&object->Matrix());
    }
    Frame::Reset();
}
// Makes the same tree to get its size, but then computes with arrays alone. It multiplies all
// matrices in each round, including those that did not change.
void poses_reference(benchmark::State& state) {
    Frame::Reset();
    std::vector<SceneObject*> tree = MakeTree();
    std::vector<std::size_t> parents(tree.size());
    std::vector<Mat4> local(tree.size(), Mat4(1)), world = local;
    for (std::size_t i = 1; i < tree.size(); ++i) parents[i] = i / 10;
    float x = 0;
    for (auto _ : state) {
        x += 1;
        for (std::size_t i = 9000; i < tree.size(); ++i) local[i][3].x = x;
        // Goes upwards so that `world[i / 10]` is up to date before it is used. Index 0 is left
        // out, since the root has no parent and stays at the identity.
        for (std::size_t i = 1; i < tree.size(); ++i) world[i] = world[parents[i]] * local[i];
        benchmark::DoNotOptimize(world.data());
    }
    Frame::Reset();
}

BENCHMARK(ticks);
BENCHMARK(ticks_beside_100000_parked);
// Registers `ticks` a second time under this name, so that the measurement with parked components
// has a partner ending in `_reference`. The difference between the two is what the 100,000
// inactive components cost.
BENCHMARK(ticks)->Name("ticks_beside_100000_parked_reference");
BENCHMARK(ticks_reference);
BENCHMARK(copies_1000)->Unit(benchmark::kMillisecond);
BENCHMARK(copies_10000)->Unit(benchmark::kMillisecond);
BENCHMARK(copies_1000_reference)->Unit(benchmark::kMillisecond);
BENCHMARK(copies_10000_reference)->Unit(benchmark::kMillisecond);
BENCHMARK(routines);
BENCHMARK(routines_reference);
BENCHMARK(poses);
BENCHMARK(poses_reference);

} // namespace
