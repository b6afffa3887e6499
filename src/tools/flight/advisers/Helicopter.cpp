#include "bosses/helicopter/Boss_Helicopter.h"
#include "tools/flight/Advice.h"
#include "units/pools/BossPreloader.h"

namespace Vask {

// In a dive, the helicopter crosses the screen from one side to the other. It is low only in the half where it starts, so the
// bottom of the other half is safe.
static void AdviseOnTheHelicopter(Advice& advice) {
    constexpr Vec2 shelter{6, -3.6f};
    Ref preloader = BossPreloader::Instance();
    const Ref<Boss_Helicopter> boss = preloader ? preloader->bossReference.As<Boss_Helicopter>() : nullptr;
    if (!boss || boss->currentPhaseIndex != 1 || boss->p2State == Boss_Helicopter::P2ActionStates::STRAFING) return;
    advice.GoTo({boss->strafeRight ? shelter.x : -shelter.x, shelter.y});
}
ADVISER(AdviseOnTheHelicopter)

} // namespace Vask
