#pragma once

#include <string_view>
#include <typeinfo>
#include <vector>

namespace Vask {

/// Names of fields that content must write, even if they have a default: a unit without weapons needs `weaponSlotDatas: []`.
/// The builder, which packs the game's content, checks this. For what the classes of bosses need, see docs/bosses.md.
using Needs = std::vector<std::string_view>;

/// Returns the function that tells what a record of this class needs, which can depend on its fields. Null if it needs
/// nothing.
using AskForNeeds = Needs (*)(const void* record);
AskForNeeds NeedsOf(const std::type_info& type);

} // namespace Vask
