/*
 * Passes pointer events to two lists: `calls`, which are saved with the component, and `entries`,
 * which code adds. Handles looks through both, so the answer changes as handlers come and go.
 */
#include "engine/ui/EventTrigger.h"

#include "engine/object/Fields.h"

namespace engine {

FIELDS(EventTrigger::Wired, SceneCall, kind)
FIELDS(EventTrigger, Component, calls)

EventTrigger::EntryRef EventTrigger::Add(PointerEventKind kind, const Event<const PointerEvent&>::Handler& handler) {
    auto entry = std::make_shared<Entry>();
    entry->kind = kind;
    entry->callbacks.Add(handler);
    entries.push_back(entry);
    return entry;
}

// Compares pointers, not handlers: the same handler added twice has two entries, and only the
// given one goes.
bool EventTrigger::Remove(const EntryRef& entry) { return std::erase(entries, entry) > 0; }

void EventTrigger::Clear() {
    entries.clear();
    calls.clear();
}

void EventTrigger::Clear(PointerEventKind kind) {
    std::erase_if(entries, [=](const EntryRef& entry) { return entry->kind == kind; });
    std::erase_if(calls, [=](const Wired& call) { return call.kind == kind; });
}

bool EventTrigger::Handles(PointerEventKind kind) const {
    return std::any_of(entries.begin(), entries.end(), [=](const EntryRef& entry) { return entry->kind == kind; }) ||
           std::any_of(calls.begin(), calls.end(), [=](const Wired& call) { return call.kind == kind; });
}

void EventTrigger::OnPointer(const PointerEvent& event) {
    // Copies, because handlers may change both lists.
    for (const Wired& call : std::vector(calls))
        if (call.kind == event.kind) call.Run();
    // This copy is made after the calls have run, so it includes their changes. It also shares
    // ownership of the entries, which keeps one alive if its own handler removes it.
    for (const EntryRef& entry : std::vector(entries))
        if (entry->kind == event.kind) entry->callbacks(event);
}

} // namespace engine
