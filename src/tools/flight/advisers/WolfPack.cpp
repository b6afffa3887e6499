#include "bosses/wolfpack/Boss_WolfPack.h"
#include "bosses/wolfpack/DarknessWolf.h"
#include "tools/flight/Advice.h"
#include "units/pools/BossPreloader.h"

namespace Vask {

// As long as the night only warns, one gets away from the shadows; then nothing moves. By day, one keeps off where a wolf comes up,
// and in the hunt from the one that rams.
static void AdviseOnWolfPack(Advice& advice) {
    constexpr float roomForAWolf = 2.4f;
    Ref preloader = BossPreloader::Instance();
    const Ref<Boss_WolfPack> pack = preloader ? preloader->bossReference.As<Boss_WolfPack>() : nullptr;
    if (!pack || pack->IsKilled()) return;
    const DarknessWolf& darkness = pack->DarkOne();
    advice.holdsFire = darkness.IsNight();
    if (darkness.IsJudging()) {
        advice.flySlowly = true;
        return advice.GoTo(advice.here, Advice::Urgency::Hold);
    }
    for (const auto& wolf : pack->wolfPack) {
        const bool rams = wolf->combinedAssault && wolf == pack->wolfPack[std::size_t(WolfType::FIRE)];
        const bool isNear = wolf->state == Wolf::WolfState::GETTING_ACTIVE || (wolf->state == Wolf::WolfState::ACTIVE && (darkness.IsNight() || rams));
        if (isNear) advice.Avoid(Vec2(wolf->parts.body->Position()), roomForAWolf);
    }
}
ADVISER(AdviseOnWolfPack)

} // namespace Vask
