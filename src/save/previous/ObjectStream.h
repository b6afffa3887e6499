#pragma once

#include "engine/content/Data.h"

#include <functional>
#include <stdexcept>

namespace Vask {

struct ObjectStreamError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// The root of a binary object stream ([MS-NRBF]) as plain data: objects and dictionaries are maps, lists and arrays are
/// lists, enumerations numbers. It takes bytes from anywhere. Throws ObjectStreamError for what is damaged, too large, or
/// has an object of a class that is neither a collection nor known.
engine::Data ReadObjectStream(std::string_view bytes, const std::function<bool(std::string_view className)>& isKnownClass);

} // namespace Vask
