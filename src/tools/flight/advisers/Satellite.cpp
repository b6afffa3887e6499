#include "bosses/satellite/Boss_Satellite.h"
#include "motion/MotionHandler.h"
#include "tools/flight/Advice.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/aircraft/SmallSatellite.h"
#include "units/health/WeakSpot.h"
#include "units/pools/BossPreloader.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

// Tells the test pilot how to fight the satellite: wait in a lower corner while its wings swing, and later keep clear of its
// turning arms. Leave the relays around it alone, because a shock wave ends at the first relay that it touches.
static void AdviseOnSatellite(Advice& advice) {
    constexpr float berth = 1.5f, roomForSquad = 1.6f;
    for (const SmallSatellite* relay : engine::FindAllAnywhere<SmallSatellite>(engine::ActiveOnly)) {
        advice.Ignore(*relay);
        advice.Avoid(Vec2(relay->object->Position()), berth);
    }
    Ref preloader = BossPreloader::Instance();
    const Ref<Boss_Satellite> satellite = preloader ? preloader->bossReference.As<Boss_Satellite>() : nullptr;
    if (!satellite) return;
    const Vec2 middle(satellite->object->Position());
    float reach = 0;
    for (const Ref<WeakSpot>& spot : satellite->CurrentWeakSpots()) reach = std::max(reach, glm::distance(middle, Vec2(spot->object->Position())));
    if (satellite->currentPhaseIndex > 0) return advice.Avoid(middle, reach + roomForSquad);
    const engine::Bounds view = CameraSystem::Instance()->gameCameraBounds;
    if (satellite->WingsSwing()) advice.GoTo({advice.here.x < middle.x ? view.Min().x : view.Max().x, view.Min().y});
}
ADVISER(AdviseOnSatellite)

} // namespace Vask
