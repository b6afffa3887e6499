/*
 * Eases the trail's end towards the latest health, and computes health shares.
 */
#include "hud/player/DamageTrail.h"

#include "core/time/VaskTime.h"
#include "units/health/HealthHandler.h"

#include <algorithm>
#include <cmath>

namespace Vask {

void DamageTrail::Follow(float health) {
    // Starting from the drawn end avoids a jump when hits overlap.
    before = shown;
    after = health;
    // A change of 0.7 takes 0.7 seconds, 0.2 takes 0.5.
    duration = std::clamp(std::abs(before - after), 0.5f, 1.0f);
    timer = 0;
}

void DamageTrail::Advance() {
    shown = engine::Lerp(before, after, timer / duration);
    timer += VaskTime::gameUITimeInfo.deltaTime;
}

float HealthShareOf(const HealthHandler& health) {
    return health.hp > 0 ? health.hp / std::max(health.currentMaxHp, health.GetRealStartHp()) : 0;
}

} // namespace Vask
