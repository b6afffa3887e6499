#pragma once

#include "packer/Item.h"

namespace packer {

/// Reports bosses whose record, template and code do not fit together, so that their fight could not run. Call it after the
/// items have been checked one by one.
void CheckBosses(Items& items, engine::Problems& problems);

} // namespace packer
