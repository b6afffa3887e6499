#pragma once

namespace Vask {

class HealthHandler;

/// The part of a health bar that was just lost: it follows within a second, the quicker the less it was.
struct DamageTrail {
    float shown = 1;            // of the whole bar, as are the next two
    float before = 1;
    float after = 1;
    float duration = 1;         // seconds
    float timer = 0;

    void Follow(float health);
    void Advance();
};

/// What a unit has left of its health, 0 to 1: of its maximum, or of that with which its life began when that was higher.
float HealthShareOf(const HealthHandler& health);

} // namespace Vask
