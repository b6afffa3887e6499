#pragma once

#include "engine/object/Callback.h"

namespace engine {

/// The part of an event that does not depend on its arguments.
class CallbackList {
public:
    CallbackList() = default;
    CallbackList(const CallbackList&) {}                            // a copied object starts without listeners
    CallbackList& operator=(const CallbackList&) { return *this; }
    ~CallbackList() { Clear(); }

    /// Returns whether the list has no callback that can still be called.
    bool IsEmpty() const;
    void Clear();

protected:
    struct List;

    void Add(const AnyCallback& callback);
    void Remove(const AnyCallback& callback);
    bool Has(const AnyCallback& callback) const;

    /// The callbacks as they were when the event was raised. If one of them changes the event, the event gets a new list.
    class Raised {
    public:
        explicit Raised(const CallbackList& event);
        ~Raised();
        Raised(const Raised&) = delete;
        Raised& operator=(const Raised&) = delete;
        const AnyCallback* begin() const;
        const AnyCallback* end() const;

    private:
        List* list;
    };

    List* list = nullptr;
};

/// A list of callbacks, called in the order in which they were added. The same callback may be in the list twice.
/// Callbacks may add and remove callbacks, themselves too; such changes count from the next call of the event.
template<class... Args>
class Event : public CallbackList {
public:
    using Handler = Callback<void(Args...)>;

    void Add(const Handler& handler) { CallbackList::Add(handler); }
    void AddUnique(const Handler& handler) {
        if (!Has(handler)) Add(handler);
    }
    /// Removes the callback once, where it was added last. Does nothing if it isn't there.
    void Remove(const Handler& handler) { CallbackList::Remove(handler); }
    bool Has(const Handler& handler) const { return CallbackList::Has(handler); }

    template<class T, class Method>
    void Add(const T& object, Method method) { Add(Handler(object, method)); }
    template<class T, class Method>
    void AddUnique(const T& object, Method method) { AddUnique(Handler(object, method)); }
    template<class T, class Method>
    void Remove(const T& object, Method method) { Remove(Handler(object, method)); }

    void operator()(Args... args) const {
        if (!list) return;
        for (const AnyCallback& handler : Raised(*this)) {
            try {
                Handler::Call(handler, args...);
            } catch (...) {
                LogCaught(handler.Owner(), "an event");
            }
        }
    }
};

} // namespace engine
