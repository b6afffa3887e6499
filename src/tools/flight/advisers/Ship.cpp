#include "bosses/ship/AnchorController.h"
#include "bosses/ship/Boss_Ship.h"
#include "flow/game/GameController.h"
#include "tools/flight/Advice.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/WeakSpot.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/BossPreloader.h"

namespace Vask {

// Keep out of the way that a lit anchor will take, and off the chimney.
static void AdviseOnShip(Advice& advice) {
    constexpr float anchorReach = 8;
    Ref preloader = BossPreloader::Instance();
    const Ref<Boss_Ship> ship = preloader ? preloader->bossReference.As<Boss_Ship>() : nullptr;
    if (!ship || ship->state != Boss::BossState::ACTIVE || ship->IsKilled()) return;
    for (const auto& anchor : {ship->anchorLeftController, ship->anchorRightController}) {
        using enum AnchorController::AnchorStates;
        if (anchor->anchorState == INACTIVE || anchor->anchorState == GLOW_END) continue;
        const Vec2 hawse(anchor->rotationSegment->Position());
        // One finger steers all players: what would catch another one lies as far beside this one.
        for (const Ref<PlayerAircraft>& player : GameController::Instance()->activeBattleParticipants->activePlayers) {
            if (!player || player->alreadyDeadOrGone) continue;
            const Vec2 from = hawse + advice.here - Vec2(player->object->Position());
            advice.AvoidLine(from, from + Vec2(anchor->rotationSegment->Up()) * anchorReach, 1.6f);
        }
    }
    if (!ship->chimney->isDead) advice.Avoid(Vec2(ship->chimney->object->Position()), 1.9f);
}
ADVISER(AdviseOnShip)

} // namespace Vask
