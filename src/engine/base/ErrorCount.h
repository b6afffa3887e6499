#pragma once

#include <cstdint>

namespace engine {

/// Returns how many errors were logged since the program began, also those that a test captured.
std::int64_t ErrorCount();

} // namespace engine
