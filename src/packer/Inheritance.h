#pragma once

#include "packer/Item.h"

namespace packer {

/// Records that say `use: Other` get from Other what they leave out, class included. Maps are merged, lists are not. Records
/// whose name begins with _ are there only to be used, and are removed afterwards. A record X also inherits from a record
/// `_For_X` in its folder, without a `use` that says so.
void InheritRecords(Items& items, engine::Problems& problems);
/// Adds to `own` what only `base` says, inside maps too.
void FillFrom(engine::Data& own, const engine::Data& base);

} // namespace packer
