#pragma once

#include "engine/content/Data.h"
#include "engine/content/FieldData.h"

#include <string_view>

namespace engine {

enum class FieldKind : std::uint8_t;

// Vectors, colours, curves and their like; how they are written stands at FieldReader.

/// Empty when it could be read, else what would have been right; the value is unchanged then.
std::string_view ReadSmallValue(const Data& data, FieldKind kind, void* value);
Data WriteSmallValue(FieldKind kind, const void* value, DataForm form);

} // namespace engine
