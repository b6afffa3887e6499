#pragma once

#include "packer/Item.h"

namespace packer {

/// Reports enemies whose shots take more health than is fair on NORMAL or HARD, and enemies whose shots are so weak that they
/// take none on some difficulty. Call it after a Checker has checked all items.
void CheckDamage(Items& items, engine::Problems& problems);

} // namespace packer
