#pragma once

#include <cstdint>

namespace engine {

/// Lines that were logged as errors since the program began, captured ones too.
std::int64_t ErrorCount();

} // namespace engine
