#include "bosses/common/Shield.h"
#include "bosses/twins/Boss_Twins.h"
#include "tools/flight/Advice.h"
#include "units/health/WeakSpot.h"
#include "units/pools/BossPreloader.h"
#include "wingmen/DodgeAbility.h"

namespace Vask {

// Tells the test pilot how to fight the twins: once they have merged, fly into their shield to shoot. But stay well outside of
// the shield while they make a black hole.
static void AdviseOnTwins(Advice& advice) {
    Ref preloader = BossPreloader::Instance();
    const Ref<Boss_Twins> twins = preloader ? preloader->bossReference.As<Boss_Twins>() : nullptr;
    if (!twins) return;
    advice.Ignore(*twins->p2Shield);
    for (const Ref<SceneObject>& sister : {twins->devilEntity, twins->angelEntity})
        if (const auto* sensor = sister->GetInChildren<DodgeAbility>(engine::ActiveOnly)) advice.Ignore(*sensor);
    if (twins->currentPhaseIndex != Boss_Twins::MACHINE) return;

    const Vec2 machine(twins->transformerEntity->Position());
    if (twins->p2ShootingActive) advice.GoTo(machine - Vec2(0, twins->p2ShieldRadius - 1.4f));
    else advice.GoTo(machine - Vec2(0, twins->p2ShieldRadius + 3), Advice::Urgency::Hold);
}
ADVISER(AdviseOnTwins)

} // namespace Vask
