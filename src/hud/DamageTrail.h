#pragma once

namespace Vask {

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

} // namespace Vask
