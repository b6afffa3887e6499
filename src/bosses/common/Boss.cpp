#include "bosses/common/Boss.h"

#include "units/contacts/ColliderHandler.h"
#include "units/health/WeakSpot.h"
#include "world/camera/ALTITUDE.h"

namespace Vask {

FIELDS(Boss, VaskModularUnit, bossDifficulty)

void Boss::AdjustForNewAltitude(ALTITUDE* newAltitude, bool scaleSize, bool) {
    if (altitude && scaleSize) AdjustForNewSize(ALTITUDE::GetScaleFactorForAltitudeChange(altitude, newAltitude));
    altitude = newAltitude;
}

void Boss::AdjustForNewSize(float scaleChange) {
    object->SetLocalScale(object->LocalScale() * scaleChange);
    for (const Ref<WeakSpot>& spot : bossWeakSpotList)
        if (spot) spot->colliderHandler->ResizeAllColliders(scaleChange, false);
}

} // namespace Vask
