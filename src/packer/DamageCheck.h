#pragma once

#include "packer/Item.h"

namespace packer {

/// Whether a single shot would take too much of a life, on NORMAL or on HARD: of waves, of what stands on the map, and of
/// bosses. After the items have been checked one by one.
void CheckDamage(Items& items, engine::Problems& problems);

} // namespace packer
