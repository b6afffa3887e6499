#pragma once

#include "packer/Item.h"

namespace packer {

/// The names of those in a record of flight paths.
std::vector<std::string> WaysOf(const Item& item);
/// What a level cannot tell by itself: whether the ways of its waves exist, and what they ask for. After the items have been checked one by one.
void CheckWays(Items& items, engine::Problems& problems);

/// Whether what records name in plain words exists: templates, storybooks, comic strips, vibrations, playlists and music. Before the items are
/// checked: that packs their events, which then have no lines any more.
void CheckNames(Items& items, engine::Problems& problems);

/// Whether each node of a skill tree has a place of its own, and a rank that there is.
void CheckTrees(const Items& items, engine::Problems& problems);

} // namespace packer
