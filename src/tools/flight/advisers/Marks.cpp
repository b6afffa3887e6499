#include "tools/flight/Advice.h"
#include "units/aircraft/PlayerAircraft.h"
#include "weapons/shots/DelayedExplosion.h"

namespace Vask {

// Keeps the test pilot off the marks of coming blasts, because a blast has no collider until it goes off.
static void AdviseOnMarks(Advice& advice) {
    constexpr float berth = 1.2f;
    for (const DelayedExplosion* blast : engine::FindAllAnywhere<DelayedExplosion>(engine::ActiveOnly))
        if (blast->faction != advice.aircraft.faction && blast->graphicalRepresentation)
            advice.Avoid(Vec2(blast->graphicalRepresentation->Position()), berth);
}
ADVISER(AdviseOnMarks)

} // namespace Vask
