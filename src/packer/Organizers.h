#pragma once

#include "packer/Item.h"
#include "packer/Plan.h"

namespace packer {

class Checker;

/// Adds the lists by which the game finds its records: one for each package, and the one that names their classes.
/// All records are checked before.
void AddOrganizers(Items& items, const std::vector<Package>& packages, Checker& checker, engine::Problems& problems);

} // namespace packer
