#pragma once

#include "engine/object/Living.h"

#include <functional>
#include <type_traits>
#include <typeinfo>

namespace engine {

[[noreturn]] void ThrowNone(const std::type_info& wanted);

/// A reference that reads as none once its object has died. T may be an interface, and may be declared only.
/// Across frames hold references; a plain pointer is fine within one call.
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

    /// Also reaches an object that has died, as long as its scene is loaded: to ask a dead unit who it was.
    T* Last() const { return IsReachable() ? pointer : nullptr; }

    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!*this) ThrowNone(typeid(T));
        return *pointer;
    }

    /// The same object as another type, or none if it is not one.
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
