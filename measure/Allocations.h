#pragma once

#include <cstddef>

/// How often memory has been asked for with `new` since the program began.
std::size_t Allocations();
