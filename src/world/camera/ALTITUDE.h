#pragma once

#include "core/types/EngineTypes.h"
#include "core/types/WorldTypes.h"
#include "engine/base/Static.h"

namespace Vask {

/// One of the three heights at which units fly. There are these three objects and no others; compare their addresses.
struct ALTITUDE {
    engine::LevelStatic<float> scaleFactor;      // how big things are there

    static ALTITUDE HIGH, MIDDLE, LOW;

    /// Null for a value that is none.
    static ALTITUDE* GetAltitudeFromEnum(ALTITUDE_ENUM altitude);
    static ALTITUDE_ENUM GetEnumFromAltitude(const ALTITUDE* altitude);

    /// What sizes, colliders and speeds are multiplied by on the way from one to the other.
    static float GetScaleFactorForAltitudeChange(ALTITUDE* former, ALTITUDE* next);
    static Vec3 GetNewSizeForAltitudeChange(ALTITUDE* former, ALTITUDE* next, Vec3 previousSize);
    /// -1, 0 or 1: whether the first is lower, the same or higher.
    static int AltitudeHeightComparision(ALTITUDE* a, ALTITUDE* b);
};

} // namespace Vask
