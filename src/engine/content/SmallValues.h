#pragma once

#include "engine/content/Data.h"
#include "engine/content/FieldData.h"

#include <string_view>

namespace engine {

enum class FieldKind : std::uint8_t;

// For vectors, colours, curves and the like. FieldReader's comment shows how they are written.

/// Returns an empty text on success. Otherwise it returns what was expected, such as "[x, y]", and leaves the value unchanged.
std::string_view ReadSmallValue(const Data& data, FieldKind kind, void* value);
Data WriteSmallValue(FieldKind kind, const void* value, DataForm form);

} // namespace engine
