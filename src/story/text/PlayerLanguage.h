#pragma once

#include "save/profile/CurrentProfile.h"
#include "save/profile/OptionsValueContainer.h"

#include <optional>

namespace Vask {

/// Returns the language in the options, or nothing while no profile is selected.
inline std::optional<Languages> PlayerLanguage() {
    const OptionsValueContainer* options = CurrentOptions();
    return options ? std::optional(options->internalLanguae) : std::nullopt;
}

} // namespace Vask
