#pragma once

#include "packer/Item.h"

namespace packer {

/// Whether the record, the template and the code of each boss fit together, so that its fight can run. After the items have
/// been checked one by one.
void CheckBosses(Items& items, engine::Problems& problems);

} // namespace packer
