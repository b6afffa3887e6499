#pragma once

#include "engine/object/Ref.h"

#include <cstring>

namespace engine {

/// Logs what is being thrown right now, with who threw it. Call it inside a catch block.
void LogCaught(const Living* who, const char* where);

template<class Signature>
class Callback;

/// A method of an object that can die, or a plain function. Two callbacks are equal when they call the same thing,
/// so that one can be taken out of a list again. Calling one whose object is gone does nothing.
template<class R, class... Args>
class Callback<R(Args...)> {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    /// Any method that can be called with Args; where nothing is asked for, what it returns is dropped.
    template<class T, class U, class Result, class... P>
    Callback(T* object, Result (U::*method)(P...)) : Callback(object, static_cast<U*>(object), method) {}
    template<class T, class U, class Result, class... P>
    Callback(T* object, Result (U::*method)(P...) const) : Callback(object, static_cast<const U*>(object), method) {}
    template<class T, class Method>
    Callback(const Ref<T>& object, Method method) : Callback(object.Get(), method) {}
    Callback(R (*function)(Args...)) : call(function ? &CallFunction : nullptr) { Store(function); }

    R operator()(Args... args) const {
        if (IsAlive()) return call(*this, args...);
        return R();
    }

    /// Whether a call would reach anybody.
    bool IsAlive() const { return call && (!object || owner); }
    explicit operator bool() const { return call != nullptr; }
    const Living* Owner() const { return owner.Owner(); }

    friend bool operator==(const Callback& a, const Callback& b) {
        return a.call == b.call && a.object == b.object && a.owner == b.owner &&
               std::memcmp(a.method, b.method, sizeof a.method) == 0;
    }

private:
    struct OwnerRef : AnyRef {
        OwnerRef() = default;
        explicit OwnerRef(const Living* living) : AnyRef(living) {}
    };

    template<class U, class Method>
    Callback(const Living* living, U* target, Method method) {
        if (!living) return;
        owner = OwnerRef(living);
        object = const_cast<std::remove_const_t<U>*>(target);
        call = &CallMethod<U, Method>;
        Store(method);
    }

    template<class Function>
    void Store(Function function) {
        static_assert(sizeof function <= sizeof method);
        std::memcpy(method, &function, sizeof function);
    }

    template<class U, class Method>
    static R CallMethod(const Callback& callback, Args... args) {
        Method method;
        std::memcpy(&method, callback.method, sizeof method);
        return static_cast<R>((static_cast<U*>(callback.object)->*method)(args...));
    }
    static R CallFunction(const Callback& callback, Args... args) {
        R (*function)(Args...);
        std::memcpy(&function, callback.method, sizeof function);
        return function(args...);
    }

    OwnerRef owner;
    void* object = nullptr;
    R (*call)(const Callback&, Args...) = nullptr;
    alignas(void*) char method[2 * sizeof(void*)] = {};
};

} // namespace engine
