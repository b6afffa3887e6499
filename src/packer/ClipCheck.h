#pragma once

#include "packer/Item.h"

namespace engine {
class Component;
}

namespace packer {

/// What a clip, or those of a controller, would move but does not find below the animator that refers to it.
/// Nothing for other assets and components.
std::vector<std::string> ClipProblems(Items& items, const Item& asset, const engine::Component& referring);

} // namespace packer
