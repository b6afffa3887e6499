#include "bosses/carrier/Boss_Carrier.h"
#include "bosses/carrier/CarrierShaftBombingTarget.h"
#include "core/types/SkillTypes.h"
#include "missions/mapobjects/DroppedBomb.h"
#include "skills/debuffs/DebuffHandler.h"
#include "tools/flight/Advice.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/WeakSpot.h"
#include "units/pools/BossPreloader.h"
#include "weapons/missiles/BossMissiles.h"
#include "weapons/pool/ProjectilePool.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

// Returns the lift in the carrier's deck that bombs have hit most, among those that are open and well in view.
static const CarrierShaftBombingTarget* LiftWorthABomb(const Boss_Carrier& carrier) {
    const engine::Bounds& view = CameraSystem::Instance()->gameCameraBounds;
    const CarrierShaftBombingTarget* best = nullptr;
    for (const Ref<CarrierShaftBombingTarget>& lift : carrier.bombingTargets) {
        const float height = (lift->object->Position().y - view.center.y) / view.extents.y;
        if (!lift->IsOpen() || std::abs(height) > 0.8f) continue;
        if (!best || lift->currentHits > best->currentHits) best = lift.Get();
    }
    return best;
}

// A spark charges the pilot whom it touches, and the captain's rocket crashes if it touches a charged pilot. So touch a spark
// first, and then the rocket.
static void AdviseOnSparks(Advice& advice) {
    const bool isCharged = advice.aircraft.debuffHandler->CheckForDebuff(DebuffEffectType::ELECTRO);
    const auto shots = ProjectilePool::Instance()->projectilesInUse();
    const auto isRocket = [](const Ref<Projectile>& shot) { return shot && dynamic_cast<const AchillesMissile*>(shot.Get()); };
    if (std::ranges::none_of(shots, isRocket)) return;
    for (const Ref<Projectile>& shot : shots) {
        if (!shot) continue;
        if (isRocket(shot) && isCharged) advice.Ignore(*shot);
        if (isCharged || !shot->weaponData || shot->weaponData->debuffData.debuffType != DebuffEffectType::ELECTRO) continue;
        advice.Ignore(*shot);
        advice.GoTo(Vec2(shot->object->Position()));
    }
}

// Shoot the turrets, and hover over an open lift, so that the player's bomb falls into it.
static void AdviseOnCarrier(Advice& advice) {
    Ref preloader = BossPreloader::Instance();
    const Ref<Boss_Carrier> carrier = preloader ? preloader->bossReference.As<Boss_Carrier>() : nullptr;
    if (!carrier || carrier->state != Boss::BossState::ACTIVE || carrier->IsKilled()) return;
    if (carrier->currentPhaseIndex == 1) return AdviseOnSparks(advice);
    for (const Ref<WeakSpot>& turret : carrier->p1DefenseWeakspots)
        if (!turret->isDead) advice.Shoot(Vec2(turret->object->Position()));
    const auto isHers = [&](const Ref<DroppedBomb>& bomb) { return bomb && bomb->playerAircraft.Get() == &advice.aircraft; };
    const auto bomb = std::ranges::find_if(carrier->droppedBombs, isHers);
    const CarrierShaftBombingTarget* lift = LiftWorthABomb(*carrier);
    if (lift && bomb != carrier->droppedBombs.end()) advice.GoTo(Vec2(lift->object->Position()), (*bomb)->IsFalling() ? Advice::Urgency::Duty : Advice::Urgency::Hold);
}
ADVISER(AdviseOnCarrier)

} // namespace Vask
