#include "bosses/satellite/Boss_Satellite.h"
#include "motion/MotionHandler.h"
#include "tools/flight/Advice.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/aircraft/SmallSatellite.h"
#include "units/health/WeakSpot.h"
#include "units/pools/BossPreloader.h"

namespace Vask {

// Into a lower corner while the wings swing, and clear of the arms that turn. Relays and broken collectors are no targets; relays are
// worth more whole.
static void AdviseOnSatellite(Advice& advice) {
    constexpr float berth = 1.5f, roomForSquad = 1.6f;
    constexpr Vec2 corner(7, 6);
    for (const SmallSatellite* relay : engine::FindAllAnywhere<SmallSatellite>(engine::ActiveOnly)) {
        advice.Ignore(*relay);
        advice.Avoid(Vec2(relay->object->Position()), berth);
    }
    Ref preloader = BossPreloader::Instance();
    const Ref<Boss_Satellite> satellite = preloader ? preloader->bossReference.As<Boss_Satellite>() : nullptr;
    if (!satellite) return;
    const Vec2 middle(satellite->object->Position());
    float reach = 0;
    for (const Ref<WeakSpot>& spot : satellite->CurrentWeakSpots()) {
        if (spot->isDead) {                     // it still kills who touches it
            advice.Ignore(*spot);
            advice.Avoid(Vec2(spot->object->Position()), berth);
        }
        reach = std::max(reach, glm::distance(middle, Vec2(spot->object->Position())));
    }
    if (satellite->currentPhaseIndex > 0) return advice.Avoid(middle, reach + roomForSquad);
    if (satellite->WingsSwing()) advice.GoTo(middle + Vec2(advice.here.x < middle.x ? -corner.x : corner.x, -corner.y));
}
ADVISER(AdviseOnSatellite)

} // namespace Vask
