#pragma once

#include "packer/Item.h"

namespace packer {

/// Gives every record that says `use: Other` what it leaves out, class included. Maps are merged, lists replaced.
/// Records whose name begins with _ are there only to be used, and are gone afterwards. `_For_X` is used by X unasked.
void InheritRecords(Items& items, engine::Problems& problems);

} // namespace packer
