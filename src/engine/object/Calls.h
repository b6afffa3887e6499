#pragma once

#include <cstdint>
#include <vector>

namespace engine {

class Component;

/// The components to call in one phase of a frame, such as Tick. They are ordered by ClassInfo::Order, then by creation.
/// A component that is switched on during Run is first called by the next Run. One that is switched off is skipped at once.
class CallList {
public:
    explicit CallList(std::uint8_t bit) : bit(bit) {}

    void Add(Component& component);
    void Remove(Component& component);

    /// Calls `call` for each, in order. What one of them throws is logged and ends only that call.
    void Run(void (*call)(Component&), const char* name);
    /// Empties the list and calls each component once, also those that are added meanwhile.
    void RunOnce(void (*call)(Component&), const char* name);

    /// Forgets components that were switched off. Called before the memory of destroyed ones is freed.
    void Tidy();

private:
    struct Entry {
        std::uint64_t key;
        Component* component;       // null once it was switched off
        friend bool operator<(const Entry& a, const Entry& b) { return a.key < b.key; }
    };

    void TakeIn();

    std::vector<Entry> entries;
    std::vector<Entry> merged;      // only used within TakeIn
    std::vector<Component*> added;  // since the last TakeIn
    bool hasGaps = false;
    std::uint8_t bit;               // of this list, in Component::listedIn
};

/// The call lists of the frame.
class Calls {
public:
    static CallList firstTicks;
    static CallList ticks;
    static CallList lateTicks;
    static CallList animators;      // Animator and ParticleSystem add themselves to these
    static CallList particles;

    /// Adds a component that was switched on to the lists of its ticks, or removes one that was switched off.
    static void SwitchOn(Component& component);
    static void SwitchOff(Component& component);
    static void Tidy();

    static void FirstTicks();
    static void Ticks();
    static void LateTicks();
};

} // namespace engine
