#pragma once

#include "packer/Item.h"

namespace packer {

/// Gives every record that says `use: Other` what it leaves out, class included. Maps are merged, lists replaced.
/// Records whose name begins with _ are there only to be used, and are gone afterwards. `_For_X` is used by X unasked.
void InheritRecords(Items& items, engine::Problems& problems);
/// The same for one text: it gets from the other what it does not say itself.
void FillFrom(engine::Data& own, const engine::Data& base);

} // namespace packer
