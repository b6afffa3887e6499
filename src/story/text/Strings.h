#pragma once

#include <string_view>

/// The keys of texts that code asks for by name. A new one goes into Keys.inc.
namespace Vask::Strings {

#define KEY(name) inline constexpr std::string_view name = #name;
#define SPARE(name) KEY(name)
#include "story/text/Keys.inc"
#undef SPARE
#undef KEY

} // namespace Vask::Strings
