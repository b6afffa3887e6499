#pragma once

#include "packer/Item.h"

namespace packer {

/// Reports bosses whose record, template and code do not fit together, so that their fight could not run. Call it after a
/// Checker has checked all items.
void CheckBosses(Items& items, engine::Problems& problems);

} // namespace packer
