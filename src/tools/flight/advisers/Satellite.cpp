#include "bosses/satellite/Boss_Satellite.h"
#include "motion/MotionHandler.h"
#include "tools/flight/Advice.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/aircraft/SmallSatellite.h"
#include "units/health/WeakSpot.h"
#include "units/pools/BossPreloader.h"

namespace Vask {

// Out of the wings' reach while they swing. Relays and broken collectors are no targets; relays are worth more whole.
static void AdviseOnSatellite(Advice& advice) {
    constexpr float reachOfWings = 7.4f, berth = 1.5f;
    for (const SmallSatellite* relay : engine::FindAllAnywhere<SmallSatellite>(engine::ActiveOnly)) {
        advice.Ignore(*relay);
        advice.Avoid(Vec2(relay->object->Position()), berth);
    }
    Ref preloader = BossPreloader::Instance();
    const Ref<Boss_Satellite> satellite = preloader ? preloader->bossReference.As<Boss_Satellite>() : nullptr;
    if (!satellite) return;
    for (const Ref<WeakSpot>& spot : satellite->CurrentWeakSpots())
        if (spot->isDead) advice.Ignore(*spot);
    if (satellite->WingsSwing()) advice.Avoid(Vec2(satellite->object->Position()), reachOfWings);
}
ADVISER(AdviseOnSatellite)

} // namespace Vask
