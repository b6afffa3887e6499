/*
 * Defines the three shared altitudes, translates between them and their enumeration, and derives
 * size ratios and height order from their scale factors.
 */
#include "world/camera/ALTITUDE.h"

#include "core/constants/Camera.h"


namespace Vask {

ALTITUDE ALTITUDE::HIGH{GameConstants::Camera::HIGH};
ALTITUDE ALTITUDE::MIDDLE{GameConstants::Camera::MIDDLE};
ALTITUDE ALTITUDE::LOW{GameConstants::Camera::LOW};

ALTITUDE* ALTITUDE::GetAltitudeFromEnum(ALTITUDE_ENUM altitude) {
    switch (altitude) {
        case ALTITUDE_ENUM::HIGH: return &HIGH;
        case ALTITUDE_ENUM::MIDDLE: return &MIDDLE;
        case ALTITUDE_ENUM::LOW: return &LOW;
    }
    return nullptr;
}

// Whatever is neither HIGH nor LOW counts as MIDDLE, null included.
ALTITUDE_ENUM ALTITUDE::GetEnumFromAltitude(const ALTITUDE* altitude) {
    if (altitude == &HIGH) return ALTITUDE_ENUM::HIGH;
    return altitude == &LOW ? ALTITUDE_ENUM::LOW : ALTITUDE_ENUM::MIDDLE;
}

// Neither pointer may be null. Going from a factor of 1 to one of 0.5 gives 0.5, and the way back
// gives 2.
float ALTITUDE::GetScaleFactorForAltitudeChange(ALTITUDE* former, ALTITUDE* next) { return next->scaleFactor / former->scaleFactor; }

Vec3 ALTITUDE::GetNewSizeForAltitudeChange(ALTITUDE* former, ALTITUDE* next, Vec3 previousSize) {
    return previousSize * GetScaleFactorForAltitudeChange(former, next);
}

int ALTITUDE::AltitudeHeightComparision(ALTITUDE* a, ALTITUDE* b) {
    return int(a->scaleFactor > b->scaleFactor) - int(a->scaleFactor < b->scaleFactor);
}

} // namespace Vask
