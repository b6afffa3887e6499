#pragma once

#include "engine/object/Callback.h"

#include <vector>

namespace engine {

/// A list of callbacks, called in the order in which they were added. The same one may stand in it twice.
/// Handlers may add and remove, themselves included: a change counts from the next raise on.
template<class... Args>
class Event {
public:
    using Handler = Callback<void(Args...)>;

    Event() = default;
    Event(const Event&) {}                              // a copied object starts without listeners
    Event& operator=(const Event&) { return *this; }
    ~Event() { Release(list); }

    void Add(const Handler& handler) {
        if (!handler) return;
        List& own = Writable();
        std::erase_if(own.handlers, [](const Handler& old) { return !old.IsAlive(); });
        own.handlers.push_back(handler);
    }
    void AddUnique(const Handler& handler) {
        if (!Has(handler)) Add(handler);
    }
    /// Takes out the entry that was added last; silent when there is none.
    void Remove(const Handler& handler) {
        if (!Has(handler)) return;
        std::vector<Handler>& handlers = Writable().handlers;
        for (std::size_t i = handlers.size(); i-- > 0;)
            if (handlers[i] == handler) return void(handlers.erase(handlers.begin() + std::ptrdiff_t(i)));
    }
    void Clear() {
        Release(list);
        list = nullptr;
    }

    template<class T, class Method>
    void Add(T&& object, Method method) { Add(Handler(std::forward<T>(object), method)); }
    template<class T, class Method>
    void AddUnique(T&& object, Method method) { AddUnique(Handler(std::forward<T>(object), method)); }
    template<class T, class Method>
    void Remove(T&& object, Method method) { Remove(Handler(std::forward<T>(object), method)); }

    bool Has(const Handler& handler) const {
        if (list)
            for (const Handler& own : list->handlers)
                if (own == handler) return true;
        return false;
    }
    bool IsEmpty() const {
        if (list)
            for (const Handler& own : list->handlers)
                if (own.IsAlive()) return false;
        return true;
    }

    void operator()(Args... args) const {
        List* raised = list;
        if (!raised) return;
        ++raised->users;
        for (const Handler& handler : raised->handlers) {
            try {
                handler(args...);
            } catch (...) {
                LogCaught(handler.Owner(), "an event");
            }
        }
        Release(raised);
    }

private:
    struct List {
        int users = 1;
        std::vector<Handler> handlers;
    };

    static void Release(List* list) {
        if (list && --list->users == 0) delete list;
    }

    // While a raise walks the list, a change gets a list of its own.
    List& Writable() {
        if (!list) list = new List;
        if (list->users > 1) {
            List* copy = new List{1, list->handlers};
            Release(list);
            list = copy;
        }
        return *list;
    }

    List* list = nullptr;
};

} // namespace engine
