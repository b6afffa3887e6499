#pragma once

#include "story/text/Locale.h"

#include <optional>

namespace Vask {

// The language in which the game was last seen, for what the next start shows before it has read the save.

void KeepLocale(const Locale& locale);
/// None before the first start.
std::optional<Locale> KeptLocale();

} // namespace Vask
