#include "bosses/ship/AnchorController.h"
#include "bosses/ship/Boss_Ship.h"
#include "tools/flight/Advice.h"
#include "units/health/WeakSpot.h"
#include "units/pools/BossPreloader.h"

namespace Vask {

// Keep out of an anchor's way as soon as the anchor glows, because it is about to shoot out. Keep off the chimney, which hurts
// aircraft that touch it.
static void AdviseOnShip(Advice& advice) {
    constexpr float anchorReach = 8, berth = 1.6f;
    Ref preloader = BossPreloader::Instance();
    const Ref<Boss_Ship> ship = preloader ? preloader->bossReference.As<Boss_Ship>() : nullptr;
    if (!ship || ship->state != Boss::BossState::ACTIVE || ship->IsKilled()) return;
    for (const auto& anchor : {ship->anchorLeftController, ship->anchorRightController}) {
        using enum AnchorController::AnchorStates;
        if (anchor->anchorState == INACTIVE || anchor->anchorState == GLOW_END) continue;
        const Vec2 hawse(anchor->rotationSegment->Position());
        const Vec2 reach = Vec2(anchor->rotationSegment->Up()) * anchorReach;
        advice.AvoidLine(hawse, hawse + reach, berth);
        for (Vec2 beside : advice.fromOthers) advice.AvoidLine(hawse + beside, hawse + beside + reach, berth);
    }
    if (!ship->chimney->isDead) advice.Avoid(Vec2(ship->chimney->object->Position()), 1.9f);
}
ADVISER(AdviseOnShip)

} // namespace Vask
