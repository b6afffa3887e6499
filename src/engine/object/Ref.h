#pragma once

#include "engine/object/Living.h"

#include <functional>
#include <type_traits>
#include <typeinfo>

namespace engine {

[[noreturn]] void ThrowNone(const std::type_info& wanted);

/// A weak reference: it is null once its object has died, that is, false and equal to nullptr. T may be an interface;
/// for a member, a forward declaration of it is enough. Across frames hold Refs; within one call a plain pointer is fine.
template<class T>
class Ref : public AnyRef {
public:
    using Target = T;

    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : AnyRef(LivingPart(target)), pointer(target) {}
    template<class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : AnyRef(other), pointer(other.pointer) {}

    T* Get() const { return *this ? pointer : nullptr; }

    /// Returns the object even if it has died, unless its memory is gone: to ask a dead unit who it was.
    T* Last() const { return IsReachable() ? pointer : nullptr; }

    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!*this) ThrowNone(typeid(T));
        return *pointer;
    }

    /// Returns a reference to the same object as a U; null if it isn't one.
    template<class U>
    Ref<U> As() const {
        T* target = Get();
        return target ? dynamic_cast<U*>(target) : nullptr;
    }

    friend bool operator==(const Ref& ref, std::nullptr_t) { return !ref; }
    friend bool operator==(const Ref& ref, const T* target) { return ref.Get() == target; }

private:
    template<class U>
    friend class Ref;

    static const Living* LivingPart(T* target) {
        if constexpr (std::is_convertible_v<T*, const Living*>) return target;
        else return dynamic_cast<const Living*>(target);
    }

    T* pointer = nullptr;
};

} // namespace engine

template<class T>
struct std::hash<engine::Ref<T>> {
    std::size_t operator()(const engine::Ref<T>& ref) const { return std::hash<std::uint64_t>()(ref.Key()); }
};
