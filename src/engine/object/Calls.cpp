/*
 * Keeps a sorted list of components for each phase of a frame and calls them in order. The bit in
 * Component::listedIn decides whether a component belongs to a list. Add only queues a component
 * and Remove only blanks its entry, so both may happen while the list runs. TakeIn brings the
 * entries up to date before each run.
 */
#include "engine/object/Calls.h"

#include "engine/object/Callback.h"
#include "engine/object/ClassInfo.h"
#include "engine/object/Component.h"

#include <algorithm>

namespace engine {

void CallList::Add(Component& component) {
    if (component.listedIn & bit) return;
    component.listedIn |= bit;
    added.push_back(&component);
}

void CallList::Remove(Component& component) {
    if (!(component.listedIn & bit)) return;
    component.listedIn &= std::uint8_t(~bit);
    // Searches by key, so callKey must still be the one with which the component was added.
    auto found = std::lower_bound(entries.begin(), entries.end(), Entry{component.callKey, nullptr});
    // Not found: the component still waits for the next TakeIn, or for its call in RunOnce. Both leave it out, because `listedIn`
    // has changed.
    if (found == entries.end() || found->component != &component) return;
    // Erasing the entry here would shift the ones behind it under a loop in Run.
    found->component = nullptr;
    hasGaps = true;
}

void CallList::TakeIn() {
    if (hasGaps) std::erase_if(entries, [](const Entry& entry) { return !entry.component; });
    hasGaps = false;
    if (added.empty()) return;
    // Entries before `middle` are already sorted; only the new ones behind it need sorting.
    auto middle = std::ptrdiff_t(entries.size());
    for (Component* component : added)
        if (component->listedIn & bit) entries.push_back({component->callKey, component});
    added.clear();
    std::sort(entries.begin() + middle, entries.end());
    // A component that was switched off and on again was added twice.
    entries.erase(std::unique(entries.begin() + middle, entries.end(),
                              [](const Entry& a, const Entry& b) { return a.component == b.component; }), entries.end());
    // Not std::inplace_merge, because that allocates memory whenever a component was switched on.
    merged.resize(entries.size());
    // With keys 2 and 5 before `middle` and a new 3 behind it, the result is 2, 3, 5.
    std::merge(entries.begin(), entries.begin() + middle, entries.begin() + middle, entries.end(), merged.begin());
    entries.swap(merged);
}

void CallList::Run(void (*call)(Component&), const char* name) {
    TakeIn();
    std::size_t i = 0;
    Component* component = nullptr;
    // After an exception the inner loop starts again at `i`, which already points past the
    // component that threw.
    while (i < entries.size()) {
        try {
            while (i < entries.size())
                if ((component = entries[i++].component)) call(*component);
        } catch (...) {
            LogCaught(component, name);
        }
    }
}

void CallList::RunOnce(void (*call)(Component&), const char* name) {
    for (TakeIn(); !entries.empty(); TakeIn()) {
        std::vector<Entry> now;
        // `entries` is now empty, so what the calls add is taken in for the next round.
        now.swap(entries);
        for (const Entry& entry : now) {
            // An earlier call has switched this component off. It is called once it is on again.
            if (!(entry.component->listedIn & bit)) continue;
            // Cleared before the call, so that the component can be added again. If it was
            // switched off and on during this round, it also waits in `added`, and the next TakeIn
            // drops it there.
            entry.component->listedIn &= std::uint8_t(~bit);
            try {
                call(*entry.component);
            } catch (...) {
                LogCaught(entry.component, name);
            }
        }
    }
}

void CallList::Tidy() { TakeIn(); }

// Each list needs a bit of its own, because they share the one byte of `listedIn`.
CallList Calls::firstTicks(1);
CallList Calls::ticks(2);
CallList Calls::lateTicks(4);
CallList Calls::animators(8);
CallList Calls::particles(16);

void Calls::SwitchOn(Component& component) {
    std::uint8_t callbacks = component.Class().callbacks;
    if (callbacks & ClassInfo::HasFirstTick && !component.hadFirstTick) firstTicks.Add(component);
    if (callbacks & ClassInfo::HasTick) ticks.Add(component);
    if (callbacks & ClassInfo::HasLateTick) lateTicks.Add(component);
}

void Calls::SwitchOff(Component& component) {
    if (!component.listedIn) return;
    firstTicks.Remove(component);
    ticks.Remove(component);
    lateTicks.Remove(component);
}

void Calls::Tidy() {
    firstTicks.Tidy();
    ticks.Tidy();
    lateTicks.Tidy();
    animators.Tidy();
    particles.Tidy();
}

void Calls::FirstTicks() {
    firstTicks.RunOnce([](Component& component) {
        // Set before the call, so that a first tick that throws is not repeated when the component
        // is switched on again.
        component.hadFirstTick = true;
        component.OnFirstTick();
    }, "OnFirstTick");
}

void Calls::Ticks() {
    ticks.Run([](Component& component) { component.Tick(); }, "Tick");
}

void Calls::LateTicks() {
    lateTicks.Run([](Component& component) { component.LateTick(); }, "LateTick");
}

} // namespace engine
