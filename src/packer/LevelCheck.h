#pragma once

#include "packer/Item.h"

namespace packer {

/// Returns the names of the flight paths, or ways, in a FlightPathData record.
std::vector<std::string> WaysOf(const Item& item);
/// Reports waves whose flight path does not exist, or needs a `facing` that they lack. Call it after a Checker has
/// checked all items.
void CheckWays(Items& items, engine::Problems& problems);

/// Reports names of templates, storybooks, comic strips, vibrations, sounds and their buses, music and playlists that do not exist,
/// events that ask for a kind of music which their level does not set, and delays that the timeline ignores. Call it before the
/// items are checked, because checking them turns events into texts without line numbers.
void CheckNames(Items& items, engine::Problems& problems);

/// Reports levels that would never begin or never end, because their land, their boss or an event is missing, and those that take
/// another level's place in the campaign. Call it before the items are checked, too.
void CheckCourses(Items& items, engine::Problems& problems);

/// Reports nodes of skill trees that share a place, name a rank that their skill does not have, or need a node that is not there.
void CheckTrees(const Items& items, engine::Problems& problems);

} // namespace packer
