#pragma once

#include <string>
#include <vector>

namespace Vask {

/// Of the platform library, unless another one is named; null, with a message, when there is none.
void* FindNativeFunction(const char* name, const char* library = nullptr);

/// A function of the platform library, which lies beside the game. It is looked up when it is first called; without it
/// a call does nothing and gives 0.
template<class Signature>
class NativeFunction;
template<class R, class... Args>
class NativeFunction<R(Args...)> {
public:
    explicit constexpr NativeFunction(const char* name, const char* library = nullptr) : name(name), library(library) {}

    bool Exists() {
        if (!isSought) function = reinterpret_cast<R (*)(Args...)>(FindNativeFunction(name, library));
        isSought = true;
        return function;
    }
    R operator()(Args... args) { return Exists() ? function(args...) : R(); }

private:
    const char* name;
    const char* library;
    R (*function)(Args...) = nullptr;
    bool isSought = false;
};

// What the library hands over was made by malloc and is freed here.

std::string TakeText(char* text);
/// Empty for null or a count below 1.
std::vector<std::string> MarshalStringArray(char** texts, int count);

/// For the time of a call, texts as the library takes them: a list of pointers that ends with null.
std::vector<const char*> PointersOf(const std::vector<std::string>& texts);

} // namespace Vask
