#pragma once

#include "story/text/Locale.h"

#include <optional>

namespace Vask {

// The language of the last run. The next start shows its first texts in this language, because it has not read the save yet.

void KeepLocale(const Locale& locale);
/// Returns none if no language has been kept yet.
std::optional<Locale> KeptLocale();

} // namespace Vask
