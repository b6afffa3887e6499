#pragma once

#include <cstddef>
#include <functional>

namespace packer {

/// Calls `work` with every number below `count`, several at once: as many as $JOBS says, or as there are processors.
/// The first exception is rethrown when all threads have ended.
void ForEachAtOnce(std::size_t count, const std::function<void(std::size_t)>& work, std::size_t mostAtOnce = 256);

} // namespace packer
