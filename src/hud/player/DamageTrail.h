#pragma once

namespace Vask {

class HealthHandler;

/// The part of a health bar that was just lost. It follows the health within half a second, after a big loss within a second.
struct DamageTrail {
    float shown = 1;            // where the trail ends now: 0 to 1 of the whole bar, like the next two
    float before = 1;           // where the trail ended when the health last changed
    float after = 1;            // where the trail is going: the present health
    float duration = 1;         // seconds
    float timer = 0;

    void Follow(float health);
    void Advance();
};

/// Returns the health as a fraction (0 to 1) of the present maximum or, if that is more, of the full health with which the unit's
/// lives begin.
float HealthShareOf(const HealthHandler& health);

} // namespace Vask
