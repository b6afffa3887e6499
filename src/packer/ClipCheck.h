#pragma once

#include "packer/Item.h"

namespace engine {
class Component;
}

namespace packer {

/// Returns a message for each object or component that the clips of `asset` move, but that is missing below the animator
/// `referring`. There are no messages if `asset` is neither a clip nor a controller, or `referring` is no animator.
std::vector<std::string> ClipProblems(Items& items, const Item& asset, const engine::Component& referring);

} // namespace packer
