#pragma once

#include <cstdint>
#include <vector>

namespace engine {

class Component;

/// Who is called in one phase of a frame, by class order, then creation. What is switched on during the phase joins
/// in the next frame; what is switched off is skipped at once. Lists cost nothing for objects that are off.
class CallList {
public:
    explicit CallList(std::uint8_t bit) : bit(bit) {}

    void Add(Component& component);
    void Remove(Component& component);

    /// Calls `call` for each, in order. What one of them throws is logged and ends only that call.
    void Run(void (*call)(Component&), const char* name);
    /// Takes all out, each called once; again until none has come in meanwhile.
    void RunOnce(void (*call)(Component&), const char* name);

    /// Scene memory is about to go: nothing dead may stay listed.
    void Tidy();

private:
    struct Entry {
        std::uint64_t key;
        Component* component;       // null once it was switched off
        friend bool operator<(const Entry& a, const Entry& b) { return a.key < b.key; }
    };

    void TakeIn();

    std::vector<Entry> entries;
    std::vector<Entry> merged;      // only while it takes in
    std::vector<Component*> added;
    bool hasGaps = false;
    std::uint8_t bit;
};

/// The call lists of the frame.
class Calls {
public:
    static CallList firstTicks;
    static CallList ticks;
    static CallList lateTicks;
    static CallList animators;      // these two add and remove themselves
    static CallList particles;

    /// The component was switched on or off.
    static void SwitchOn(Component& component);
    static void SwitchOff(Component& component);
    static void Tidy();

    static void FirstTicks();
    static void Ticks();
    static void LateTicks();
};

} // namespace engine
