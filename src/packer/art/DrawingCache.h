#pragma once

#include "packer/art/Drawing.h"

#include <optional>

namespace packer {

class Cache;

/// Returns the drawing that an earlier build has made from an equal order, if there is one.
std::optional<Drawing> FindDrawing(const Cache& cache, const DrawingOrder& order);
void KeepDrawing(Cache& cache, const DrawingOrder& order, const Drawing& drawing);

}  // namespace packer
