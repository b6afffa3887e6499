#pragma once

#include <memory>
#include <type_traits>
#include <utility>

namespace engine {

/// How long a `Static`, which is a static variable that can be reset, keeps what is written into it.
enum class Lasts { Program, Level };

/// Gives every `Static` its first value back, in the order in which they were made. Tests call it before they start.
void ResetStatics();
/// Does the same for every `LevelStatic`.
void ResetLevelStatics();

class StaticBase {
protected:
    explicit StaticBase(Lasts lasts = Lasts::Program);
    ~StaticBase();
    StaticBase(const StaticBase&) = delete;
    StaticBase& operator=(const StaticBase&) = delete;
    virtual void Reset() = 0;

private:
    friend void ResetStatics();
    friend void ResetLevelStatics();
    Lasts lasts;
    StaticBase* previous;
    StaticBase* next;
};

/// A static variable that has its first value again in every test: `static inline Static<int> started = 0;`
/// Types that cannot be copied start as `T()`. `->` reaches through pointers and `Ref`s.
template <class T, Lasts span = Lasts::Program>
class Static final : StaticBase {
    static constexpr bool Copies = std::is_copy_constructible_v<T> && std::is_copy_assignable_v<T>;
    struct Nothing {};

public:
    Static() requires std::is_default_constructible_v<T> : StaticBase(span), first(), value() {}
    template <class From>
        requires(Copies && std::is_convertible_v<From, T>)
    Static(From&& from) : StaticBase(span), first(std::forward<From>(from)), value(first) {}

    template <class From>
        requires std::is_assignable_v<T&, From>
    Static& operator=(From&& from) { value = std::forward<From>(from); return *this; }

    operator T&() { return value; }
    operator const T&() const { return value; }
    T& operator*() { return value; }
    decltype(auto) operator->() {
        if constexpr (std::is_pointer_v<T>) return T(value);
        else if constexpr (requires { value.operator->(); }) return (value);
        else return &value;
    }

private:
    void Reset() override {
        if constexpr (Copies) value = first;
        else { std::destroy_at(&value); std::construct_at(&value); }
    }

    [[no_unique_address]] std::conditional_t<Copies, T, Nothing> first;
    T value;
};

/// A static variable for one level. It gets its first value again when the game asks for another scene, and once more just before
/// a level is set up.
template <class T>
using LevelStatic = Static<T, Lasts::Level>;

}  // namespace engine
