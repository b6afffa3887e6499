#pragma once

#include "packer/Item.h"

namespace engine {
class Component;
}

namespace packer {

/// Returns a message for each object or component that an animation clip moves, but that is missing below the animator
/// `referring` to it. `asset` is a clip or a controller of several; there are no messages for anything else.
std::vector<std::string> ClipProblems(Items& items, const Item& asset, const engine::Component& referring);

} // namespace packer
