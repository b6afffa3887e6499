#pragma once

#include "engine/object/Ref.h"

#include <cstring>

namespace engine {

/// Logs the exception that is being caught, and who threw it. Call it inside a catch block.
void LogCaught(const Living* who, const char* where);

/// The part of a callback that does not depend on what it is called with.
class AnyCallback {
public:
    /// Returns whether there is something to call: a function, or a method of an object that still exists.
    bool IsAlive() const { return function && (!object || owner); }
    explicit operator bool() const { return function != nullptr; }
    const Living* Owner() const { return owner.Owner(); }

    friend bool operator==(const AnyCallback& a, const AnyCallback& b);

protected:
    using Function = void (*)();

    AnyCallback() = default;
    /// `target` is the owner, cast to the class that declares the method.
    AnyCallback(const Living* owner, const void* target, Function function, const void* method, std::size_t size);

    void* object = nullptr;
    // `CallMethod` or `CallFunction` of the derived `Callback`, without its type. It calls the method or function in `method`.
    Function function = nullptr;
    alignas(void*) char method[2 * sizeof(void*)] = {};

private:
    struct OwnerRef : AnyRef {
        OwnerRef() = default;
        explicit OwnerRef(const Living* living) : AnyRef(living) {}
    };
    OwnerRef owner;
};

template<class Signature>
class Callback;

/// A method of an object that can die, or a plain function. Two callbacks are equal when they call the same thing,
/// so that one can be taken out of a list again. Calling one whose object is gone does nothing.
template<class R, class... Args>
class Callback<R(Args...)> : public AnyCallback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    /// Takes any method that can be called with Args. If R is void, its result is ignored.
    template<class T, class U, class Result, class... P>
    Callback(T* object, Result (U::*method)(P...)) : Callback(object, static_cast<U*>(object), method) {}
    template<class T, class U, class Result, class... P>
    Callback(T* object, Result (U::*method)(P...) const) : Callback(object, static_cast<const U*>(object), method) {}
    template<class T, class Method>
    Callback(const Ref<T>& object, Method method) : Callback(object.Get(), method) {}
    Callback(R (*function)(Args...))
        : AnyCallback(nullptr, nullptr, function ? Function(&CallFunction) : nullptr, &function, sizeof function) {}

    R operator()(Args... args) const { return Call(*this, args...); }

    /// Calls a callback from a list that doesn't know the types of its callbacks. `callback` must be of this type.
    static R Call(const AnyCallback& callback, Args... args) {
        const Callback& self = static_cast<const Callback&>(callback);
        if (self.IsAlive()) return reinterpret_cast<R (*)(const Callback&, Args...)>(self.function)(self, args...);
        return R();
    }

private:
    template<class U, class Method>
    Callback(const Living* living, U* target, Method method)
        : AnyCallback(living, target, living ? Function(&CallMethod<U, Method>) : nullptr, &method, sizeof method) {
        static_assert(sizeof method <= sizeof AnyCallback::method);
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
};

} // namespace engine
