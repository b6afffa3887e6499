#pragma once

#include "engine/base/Static.h"
#include "world/WorldTypes.h"

namespace Vask {

/// One of the three heights at which units fly. There are these three objects and no others; compare their addresses.
struct ALTITUDE {
    engine::Static<float> scaleFactor;      // how big things are there

    static ALTITUDE HIGH, MIDDLE, LOW;

    /// Null for a value that is none.
    static ALTITUDE* GetAltitudeFromEnum(ALTITUDE_ENUM altitude);
    static ALTITUDE_ENUM GetEnumFromAltitude(const ALTITUDE* altitude);
};

} // namespace Vask
