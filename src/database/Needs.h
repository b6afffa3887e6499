#pragma once

#include <string_view>
#include <typeinfo>
#include <vector>

namespace Vask {

/// Fields that content has to give, whatever their default: where a record has none of something, it says so. The builder
/// demands them. Bosses have needs of their own besides, by their class: see docs/bosses.md.
using Needs = std::vector<std::string_view>;

/// What records of a class need, which a record may answer by what it is. Null for a class that needs nothing.
using AskForNeeds = Needs (*)(const void* record);
AskForNeeds NeedsOf(const std::type_info& type);

} // namespace Vask
