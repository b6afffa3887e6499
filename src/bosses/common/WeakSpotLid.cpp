/*
 * Moves the lid's scale in each frame towards 0 while the weak spot lives and is not immortal, and
 * otherwise towards 1. The full way takes 0.4 seconds.
 */
#include "bosses/common/WeakSpotLid.h"

#include "core/time/VaskTime.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"

namespace Vask {

FIELDS(WeakSpotLid, Component, covered)

void WeakSpotLid::Tick() {
    constexpr float seconds = 0.4f;
    const auto* spot = covered ? covered->Get<WeakSpot>() : object->GetInParents<WeakSpot>(engine::WithInactive);
    const bool isOpen = spot && !spot->isDead && !spot->healthHandler->isImmortal();
    object->SetLocalScale(engine::MoveTowards(object->LocalScale().x, isOpen ? 0.0f : 1.0f, VaskTime::gameplayAndFX.deltaTime / seconds));
}

} // namespace Vask
