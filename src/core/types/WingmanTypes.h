#pragma once

#include "engine/object/Enum.h"

namespace Vask {

/// Each pilot's weakness; numbered like WINGMAN_NAME.
ENUM(HINDRANCE_TYPE,
     POISONED, ENRAGED, ACROPHOBIA, NARCOLEPSY, HALLUCINATING, NIGHTBLIND, BLOOD_LUST, SCHIZOPHRENIA, MAX)

ENUM(WingmanState, INACTIVE, RESPAWNING, ACTIVE)

} // namespace Vask
