#include "engine/object/Callback.h"

#include "engine/base/Log.h"

#include <exception>

namespace engine {

void LogCaught(const Living* who, const char* where) {
    std::string name = who ? who->Describe() : "a function";
    try {
        throw;
    } catch (const std::exception& error) {
        LogError(name, ": ", where, " failed: ", error.what());
    } catch (...) {
        LogError(name, ": ", where, " failed");
    }
}

} // namespace engine
