#pragma once

#include <string>
#include <vector>

namespace Vask {

/// Looks a function up in the platform library, or in the one that is named. Returns null, and logs why, if it is not there.
void* FindNativeFunction(const char* name, const char* library = nullptr);

/// A function of the platform library. That library lies beside the game, and gives it the system's store, users and
/// achievements. The first call looks the function up. If it is not there, calls do nothing and return 0.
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

// These two copy texts that the library has allocated with malloc, and free the originals.

std::string TakeText(char* text);
/// Returns an empty list if `texts` is null or `count` is below 1.
std::vector<std::string> MarshalStringArray(char** texts, int count);

/// Returns a list of pointers that ends with null, as the library takes it. It is valid only as long as `texts`.
std::vector<const char*> PointersOf(const std::vector<std::string>& texts);

} // namespace Vask
