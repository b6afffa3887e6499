#pragma once

#include "engine/content/Data.h"

#include <functional>
#include <stdexcept>

namespace Vask {

struct ObjectStreamError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Returns the root of a binary object stream ([MS-NRBF]) as plain data: objects and dictionaries become maps, lists
/// and arrays become lists, enumerations become numbers. The bytes may come from anywhere: it throws ObjectStreamError
/// if they are damaged or too large, or have an object whose class is neither a collection nor known.
engine::Data ReadObjectStream(std::string_view bytes, const std::function<bool(std::string_view className)>& isKnownClass);

} // namespace Vask
