#pragma once

#include "packer/Item.h"

namespace packer {

/// Reports enemies with a shot that takes more health than is fair on NORMAL or HARD, or on any difficulty is too weak to take
/// any. Call it after the items have been checked one by one.
void CheckDamage(Items& items, engine::Problems& problems);

} // namespace packer
