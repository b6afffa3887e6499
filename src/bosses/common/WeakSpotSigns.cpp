/*
 * Searches the parents for the weak spot until one is found, then sets both signs from its state
 * in every frame. Without a living spot, both are off.
 */
#include "bosses/common/WeakSpotSigns.h"

#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"

namespace Vask {

FIELDS(WeakSpotSigns, Component, mark, smoke)

void WeakSpotSigns::Tick() {
    if (!spot) spot = object->GetInParents<WeakSpot>(engine::WithInactive);
    const bool lives = spot && !spot->isDead;
    if (mark) mark->SetActive(lives && !spot->healthHandler->isImmortal() && spot->colliderHandler->MayBeTouched());
    if (smoke) smoke->SetActive(lives && spot->healthHandler->GetCurrentHealthPercentage() <= 0.5f);
}

} // namespace Vask
