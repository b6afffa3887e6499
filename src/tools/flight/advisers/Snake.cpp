#include "bosses/snake/Boss_Snake.h"
#include "bosses/snake/Snake.h"
#include "bosses/snake/TimeAnomaly.h"
#include "tools/flight/Advice.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/BossPreloader.h"
#include "weapons/missiles/BossMissiles.h"

namespace Vask {

// Out of its mouth and out of the fire; into the clocks; and no meteor may come through.
static void AdviseOnSnake(Advice& advice) {
    constexpr float mouth = 3.2f, wall = 2, roomForWingmen = 1.2f;
    Ref preloader = BossPreloader::Instance();
    const Ref<Boss_Snake> boss = preloader ? preloader->bossReference.As<Boss_Snake>() : nullptr;
    if (!boss || boss->currentPhaseIndex < 0 || boss->IsKilled()) return;
    const Vec2 head(boss->snake->head->Position());
    advice.Ignore(*boss->snake);                // one enemy, not as many as it has rings
    if (boss->snake->faction != FACTION::PLAYER)
        for (const auto& ring : boss->snake->colliderHandler->Colliders) {
            if (!ring->registeredAtColissionSystem || ring->colliderType != ColliderType::AIRCRAFT) continue;
            advice.Avoid(ring->currentMainCollider, ring->currentMainColliderRadius + roomForWingmen);
            if (!boss->snake->healthHandler->isImmortal()) advice.Shoot(ring->currentMainCollider);
        }
    if (boss->currentPhaseIndex < Boss_Snake::METEORS) advice.Avoid(head, mouth);
    if (boss->currentPhaseIndex >= Boss_Snake::TIME_ZONES)
        for (const float side : {-1.0f, 1.0f}) advice.AvoidLine({side * (boss->meteorStormDamageRadius + wall), -8}, {side * (boss->meteorStormDamageRadius + wall), 8}, wall);

    const bool isHurt = advice.aircraft.healthHandler->GetCurrentHealthPercentage() < 0.6f;
    const TimeAnomaly& zone = isHurt ? *boss->p4HealingAnomaly : *boss->p4DamageAnomaly;
    if (zone.inUse) advice.GoTo(Vec2(zone.object->Position()), isHurt ? Advice::Urgency::Duty : Advice::Urgency::Treat);

    if (boss->currentPhaseIndex != Boss_Snake::METEORS) return;
    for (const SnakeMeteor* meteor : engine::FindAllAnywhere<SnakeMeteor>(engine::ActiveOnly))
        if (meteor->state == ProjectileState::FLYING) advice.Shoot(Vec2(meteor->object->Position() + meteor->movementDirection));
}
ADVISER(AdviseOnSnake)

} // namespace Vask
