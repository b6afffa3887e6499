/*
 * Switches a weak spot on or off; its colliders follow only if the caller asks, and otherwise keep
 * the collision setting they had.
 */
#include "units/WeakSpot.h"

#include "units/ColliderHandler.h"

namespace Vask {

FIELDS(WeakSpot, VaskModularUnit)

WeakSpot* WeakSpot::CreateWeakSpot(const WeakSpotData&, VaskModularUnit*, float) { return nullptr; }

void WeakSpot::ToggleWeakSpot(bool enable, bool toggleCollider) {
    SetEnabled(enable);
    if (!toggleCollider) return;
    for (const auto& collider : colliderHandler->Colliders) collider->collisionEnabled = enable;
}

} // namespace Vask
