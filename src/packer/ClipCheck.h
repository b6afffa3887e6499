#pragma once

#include "packer/Item.h"

namespace engine {
class Component;
}

namespace packer {

/// `referring` is a component that refers to `asset`. If it is an animator, and the asset a clip or a controller with clips,
/// returns a message for each object or component that the clips move, but that is missing below the animator. Otherwise
/// returns none.
std::vector<std::string> ClipProblems(Items& items, const Item& asset, const engine::Component& referring);

} // namespace packer
