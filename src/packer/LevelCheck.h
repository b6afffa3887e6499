#pragma once

#include "packer/Item.h"

namespace packer {

/// What a level cannot tell by itself: whether the ways of its waves exist. After the items have been checked one by one.
void CheckWays(Items& items, engine::Problems& problems);

} // namespace packer
