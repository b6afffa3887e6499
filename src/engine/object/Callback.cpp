/*
 * Stores and compares callbacks whose method is kept as raw bytes, and logs a caught exception.
 */
#include "engine/object/Callback.h"

#include "engine/base/Log.h"

#include <exception>

namespace engine {

AnyCallback::AnyCallback(const Living* owner, const void* target, Function function, const void* method, std::size_t size)
    : object(const_cast<void*>(target)), function(function), owner(owner) {
    // Bytes past `size` stay zero, so operator== can compare the whole array.
    if (function) std::memcpy(this->method, method, size);
}

bool operator==(const AnyCallback& a, const AnyCallback& b) {
    return a.function == b.function && a.object == b.object && a.owner == b.owner &&
           std::memcmp(a.method, b.method, sizeof a.method) == 0;
}

void LogCaught(const Living* who, const char* where) {
    std::string name = who ? who->Describe() : "a function";
    try {
        // Throws the caller's exception again to learn its type; with none in flight, this would
        // end the program.
        throw;
    } catch (const std::exception& error) {
        LogError(name, ": ", where, " failed: ", error.what());
    } catch (...) {
        LogError(name, ": ", where, " failed");
    }
}

} // namespace engine
