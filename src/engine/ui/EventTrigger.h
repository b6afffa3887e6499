#pragma once

#include "engine/object/Event.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/SceneCall.h"

#include "engine/object/Component.h"

#include <memory>

namespace engine {

/// Calls handlers for the pointer events of its object.
class EventTrigger : public Component, public PointerHandler {
public:
    struct Entry {
        PointerEventKind kind = PointerEventKind::Click;
        Event<const PointerEvent&> callbacks;
    };
    using EntryRef = std::shared_ptr<Entry>;

    /// A call that content describes, and the kind of event that triggers it.
    struct Wired : SceneCall {
        PointerEventKind kind = PointerEventKind::Click;
    };
    std::vector<Wired> calls;

    EntryRef Add(PointerEventKind kind, const Event<const PointerEvent&>::Handler& handler);
    template<class T, class Method>
    EntryRef Add(PointerEventKind kind, const T& object, Method method) {
        return Add(kind, Event<const PointerEvent&>::Handler(object, method));
    }
    /// Returns false if the entry was not there.
    bool Remove(const EntryRef& entry);
    void Clear();
    void Clear(PointerEventKind kind);
    const std::vector<EntryRef>& Entries() const { return entries; }

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(const PointerEvent& event) override;

private:
    std::vector<EntryRef> entries;
};

} // namespace engine
