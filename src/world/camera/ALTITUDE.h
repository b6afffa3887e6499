#pragma once

#include "core/types/EngineTypes.h"
#include "core/types/WorldTypes.h"
#include "engine/base/Static.h"

namespace Vask {

/// One of the three heights at which units fly. There are these three objects and no others; compare their addresses.
struct ALTITUDE {
    /// Factor on the size of units: 1 at HIGH, less at the others. While players fly at this altitude, the width and height that
    /// the camera shows shrink by the same factor, so the players' aircraft look as large as at HIGH.
    engine::LevelStatic<float> scaleFactor;

    static ALTITUDE HIGH, MIDDLE, LOW;

    /// Returns null for a value outside the enumeration.
    static ALTITUDE* GetAltitudeFromEnum(ALTITUDE_ENUM altitude);
    static ALTITUDE_ENUM GetEnumFromAltitude(const ALTITUDE* altitude);

    /// The factor on the size, colliders and speed of whatever changes from one altitude to another.
    static float GetScaleFactorForAltitudeChange(ALTITUDE* former, ALTITUDE* next);
    static Vec3 GetNewSizeForAltitudeChange(ALTITUDE* former, ALTITUDE* next, Vec3 previousSize);
    /// -1, 0 or 1: whether the first is lower, the same or higher.
    static int AltitudeHeightComparision(ALTITUDE* a, ALTITUDE* b);
};

} // namespace Vask
