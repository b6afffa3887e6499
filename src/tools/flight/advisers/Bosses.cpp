#include "bosses/common/Boss.h"
#include "tools/flight/Advice.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "units/pools/BossPreloader.h"

namespace Vask {

// Tells the test pilot what to do at every boss: shoot at what can be hurt, and keep the whole squad away from its body.
static void AdviseOnBosses(Advice& advice) {
    constexpr float roomForWingmen = 1.2f;
    Ref preloader = BossPreloader::Instance();
    const Ref<Boss> boss = preloader ? preloader->bossReference : nullptr;
    if (!boss || boss->IsKilled()) return;
    for (const Ref<WeakSpot>& spot : boss->CurrentWeakSpots()) {
        if (!spot || spot->isOptional || spot->isDead || spot->altitude != advice.aircraft.altitude || spot->healthHandler->isImmortal()) continue;
        for (const auto& collider : spot->colliderHandler->Colliders)
            if (collider->registeredAtColissionSystem) advice.Shoot(collider->currentMainCollider);
    }
    if (boss->altitude != advice.aircraft.altitude) return;
    for (const auto& body : boss->colliderHandler->Colliders)
        if (body->registeredAtColissionSystem) advice.Avoid(body->currentMainCollider, body->currentMainColliderRadius + roomForWingmen);
}
ADVISER(AdviseOnBosses)

} // namespace Vask
