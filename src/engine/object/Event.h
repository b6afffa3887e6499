#pragma once

#include "engine/object/Callback.h"

namespace engine {

/// The callbacks of an event, whatever they are called with.
class CallbackList {
public:
    CallbackList() = default;
    CallbackList(const CallbackList&) {}                            // a copied object starts without listeners
    CallbackList& operator=(const CallbackList&) { return *this; }
    ~CallbackList() { Clear(); }

    /// Whether a raise would reach nobody.
    bool IsEmpty() const;
    void Clear();

protected:
    struct List;

    void Add(const AnyCallback& callback);
    void Remove(const AnyCallback& callback);
    bool Has(const AnyCallback& callback) const;

    /// What a raise walks: a change made meanwhile gives the event a list of its own.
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

/// A list of callbacks, called in the order in which they were added. The same one may stand in it twice.
/// Handlers may add and remove, themselves included: a change counts from the next raise on.
template<class... Args>
class Event : public CallbackList {
public:
    using Handler = Callback<void(Args...)>;

    void Add(const Handler& handler) { CallbackList::Add(handler); }
    void AddUnique(const Handler& handler) {
        if (!Has(handler)) Add(handler);
    }
    /// Takes out the entry that was added last; silent when there is none.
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
