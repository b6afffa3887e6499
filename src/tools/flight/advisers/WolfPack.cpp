#include "bosses/wolfpack/Boss_WolfPack.h"
#include "bosses/wolfpack/DarknessWolf.h"
#include "tools/flight/Advice.h"
#include "units/pools/BossPreloader.h"

namespace Vask {

// Nothing moves in the night. By day, one keeps off where a wolf comes up.
static void AdviseOnWolfPack(Advice& advice) {
    constexpr float roomForAWolf = 2.4f;
    Ref preloader = BossPreloader::Instance();
    const Ref<Boss_WolfPack> pack = preloader ? preloader->bossReference.As<Boss_WolfPack>() : nullptr;
    if (!pack || pack->IsKilled()) return;
    if (pack->DarkOne().IsNight()) {
        advice.holdsFire = advice.flySlowly = true;
        return advice.GoTo(advice.here, Advice::Urgency::Hold);
    }
    for (const auto& wolf : pack->wolfPack)
        if (wolf->state == Wolf::WolfState::GETTING_ACTIVE) advice.Avoid(Vec2(wolf->parts.body->Position()), roomForAWolf);
}
ADVISER(AdviseOnWolfPack)

} // namespace Vask
