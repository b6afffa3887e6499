#include "engine/object/Event.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace engine {

struct CallbackList::List {
    int users = 1;      // counts the event itself, and every raise that is still calling the callbacks
    std::vector<AnyCallback> callbacks;

    static void Release(List* list) {
        if (list && --list->users == 0) delete list;
    }
    // Returns the event's list for a change. If a raise is still calling its callbacks, the event gets a copy of the list first.
    static List& Writable(List*& list) {
        if (!list) list = new List;
        if (list->users > 1) {
            List* copy = new List{1, list->callbacks};
            Release(list);
            list = copy;
        }
        return *list;
    }
};

bool CallbackList::IsEmpty() const {
    if (list)
        for (const AnyCallback& callback : list->callbacks)
            if (callback.IsAlive()) return false;
    return true;
}

void CallbackList::Clear() {
    List::Release(std::exchange(list, nullptr));
}

void CallbackList::Add(const AnyCallback& callback) {
    if (!callback) return;
    std::vector<AnyCallback>& callbacks = List::Writable(list).callbacks;
    std::erase_if(callbacks, [](const AnyCallback& old) { return !old.IsAlive(); });
    callbacks.push_back(callback);
}

void CallbackList::Remove(const AnyCallback& callback) {
    if (!Has(callback)) return;
    std::vector<AnyCallback>& callbacks = List::Writable(list).callbacks;
    for (std::size_t i = callbacks.size(); i-- > 0;)
        if (callbacks[i] == callback) return void(callbacks.erase(callbacks.begin() + std::ptrdiff_t(i)));
}

bool CallbackList::Has(const AnyCallback& callback) const {
    return list && std::find(list->callbacks.begin(), list->callbacks.end(), callback) != list->callbacks.end();
}

CallbackList::Raised::Raised(const CallbackList& event) : list(event.list) {
    ++list->users;
}

CallbackList::Raised::~Raised() {
    List::Release(list);
}

const AnyCallback* CallbackList::Raised::begin() const {
    return list->callbacks.data();
}

const AnyCallback* CallbackList::Raised::end() const {
    return list->callbacks.data() + list->callbacks.size();
}

} // namespace engine
