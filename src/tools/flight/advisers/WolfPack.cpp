#include "bosses/wolfpack/Boss_WolfPack.h"
#include "bosses/wolfpack/DarknessWolf.h"
#include "tools/flight/Advice.h"
#include "units/health/WeakSpot.h"
#include "units/pools/BossPreloader.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"

namespace Vask {

// The dark wolf brings nights. Two seconds after nightfall, players must neither fire nor move any more. So the pilot stops
// firing at nightfall. Otherwise keep away from the wolves, because their fans of shots are dense nearby.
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
    for (const auto& wolf : pack->wolfPack)
        if (wolf->state == Wolf::WolfState::GETTING_ACTIVE || wolf->state == Wolf::WolfState::ACTIVE)
            advice.Avoid(Vec2(wolf->parts.body->Position()), roomForAWolf);

    // The ramming wolf has a ring of fire, which would burn the players beside the leader.
    const Wolf& ram = *pack->wolfPack[std::size_t(WolfType::FIRE)];
    const Vec2 middle(BattleArea::Instance()->object->Position()), ramAt(ram.parts.body->Position());
    if (ram.state == Wolf::WolfState::ACTIVE)
        for (const Wingman* pilot : WingmanManager::Instance()->GetGoodGuys(false, false))
            if (pilot->isPlayer) advice.Avoid(ramAt + advice.here - Vec2(pilot->object->Position()), roomForAWolf);

    // In the last phase only the alpha can be hurt. Before that, the ramming wolf follows the pilot. When the wolf is low on the
    // screen, fly up to lure it up again, because the pilot can only hit what is above.
    if (ram.combinedAssault) advice.Shoot(Vec2(pack->alphaWeakSpot->object->Position()));
    else if (ram.state == Wolf::WolfState::ACTIVE && ramAt.y < middle.y - 1) advice.GoTo(middle + Vec2(ramAt.x < middle.x ? 6 : -6, 2));
}
ADVISER(AdviseOnWolfPack)

} // namespace Vask
