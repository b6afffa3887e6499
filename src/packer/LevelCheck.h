#pragma once

#include "packer/Item.h"

namespace packer {

/// The names of those in a record of flight paths.
std::vector<std::string> WaysOf(const Item& item);
/// What a level cannot tell by itself: whether the ways of its waves exist. After the items have been checked one by one.
void CheckWays(Items& items, engine::Problems& problems);

/// Whether the storybooks, comic strips, vibrations and playlists exist that levels name in plain words. Before the items are
/// checked: that packs their events, which then have no lines any more.
void CheckNames(Items& items, engine::Problems& problems);

} // namespace packer
