#include "bosses/snake/Boss_Snake.h"
#include "bosses/snake/Snake.h"
#include "bosses/snake/TimeAnomaly.h"
#include "engine/base/Static.h"
#include "engine/object/Time.h"
#include "tools/flight/Advice.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/BossPreloader.h"
#include "weapons/missiles/BossMissiles.h"

#include <map>

namespace Vask {

namespace {

struct RingSeen {
    Vec2 place{0};
    std::int64_t frame = 0;
};

engine::LevelStatic<std::map<const Collider*, RingSeen>> ringsAtLastLook;

/// Returns how fast a ring of the snake's body has moved since the TestPilot last looked, in units a second. The TestPilot, which
/// plays levels by itself, may know that speed, because people see it, too.
Vec2 SpeedOfRing(const Collider& ring) {
    constexpr int longestLook = 40;         // frames between two looks; after more, the speed counts as 0
    const RingSeen now{ring.currentMainCollider, engine::Time::frameCount}, before = std::exchange((*ringsAtLastLook)[&ring], now);
    const std::int64_t frames = now.frame - before.frame;
    if (frames <= 0 || frames > longestLook || engine::Time::deltaTime <= 0) return Vec2(0);
    return (now.place - before.place) / (float(frames) * engine::Time::deltaTime);
}

} // namespace

// Keep away from the snake's mouth and from the fire around the arena, and shoot all meteors. Fly into the time zones: one heals
// the squad, the other makes its guns stronger.
static void AdviseOnSnake(Advice& advice) {
    constexpr float mouth = 3.2f, wall = 2, roomForWingmen = 1.2f, roomForAnother = 0.45f;
    constexpr Vec2 belowCoil{0, -6};
    Ref preloader = BossPreloader::Instance();
    const Ref<Boss_Snake> boss = preloader ? preloader->bossReference.As<Boss_Snake>() : nullptr;
    if (!boss || boss->currentPhaseIndex < 0 || boss->IsKilled()) return;
    advice.Ignore(*boss->snake);                // the loop below adds its rings, with more room around them
    if (boss->snake->faction != FACTION::PLAYER)
        for (const auto& ring : boss->snake->colliderHandler->Colliders) {
            if (!ring->registeredAtColissionSystem || ring->colliderType != ColliderType::AIRCRAFT) continue;
            const bool swallows = ring == boss->snake->colliderHandler->Colliders.front() && boss->currentPhaseIndex < Boss_Snake::METEORS;
            const Vec2 place = ring->currentMainCollider, speed = SpeedOfRing(*ring);
            advice.Avoid(place, swallows ? mouth : ring->currentMainColliderRadius + roomForWingmen, speed);
            for (Vec2 beside : advice.fromOthers) advice.Avoid(place + beside, ring->currentMainColliderRadius + roomForAnother, speed);
            if (!boss->snake->healthHandler->isImmortal()) advice.Shoot(place);
        }
    if (boss->currentPhaseIndex >= Boss_Snake::TIME_ZONES)
        for (const float side : {-1.0f, 1.0f}) advice.AvoidLine({side * (boss->meteorStormDamageRadius + wall), -8}, {side * (boss->meteorStormDamageRadius + wall), 8}, wall);
    const auto isInFire = [&](Vec2 fromPlayer) { return glm::length(advice.here - fromPlayer) >= boss->meteorStormDamageRadius; };
    if (boss->currentPhaseIndex >= Boss_Snake::TIME_ZONES && (isInFire(Vec2(0)) || std::ranges::any_of(advice.fromOthers, isInFire)))
        advice.GoTo(belowCoil, Advice::Urgency::Hold);

    const bool isHurt = advice.aircraft.healthHandler->GetCurrentHealthPercentage() < 0.6f;
    const TimeAnomaly& zone = isHurt ? *boss->p4HealingAnomaly : *boss->p4DamageAnomaly;
    if (zone.inUse) advice.GoTo(Vec2(zone.object->Position()), isHurt ? Advice::Urgency::Duty : Advice::Urgency::Treat);

    if (boss->currentPhaseIndex != Boss_Snake::METEORS) return;
    for (const SnakeMeteor* meteor : engine::FindAllAnywhere<SnakeMeteor>(engine::ActiveOnly))
        if (meteor->state == ProjectileState::FLYING) advice.Shoot(Vec2(meteor->object->Position() + meteor->movementDirection));
}
ADVISER(AdviseOnSnake)

} // namespace Vask
