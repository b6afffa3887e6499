/*
 * Steers the test pilot in the fight with a giant eagle. The lane ahead of the boss is barred for
 * any GiantEagle, while the advice on wingmen and egg needs a Boss_Eagle. Nothing is kept between
 * calls, so each call judges the boss by its present state.
 */
#include "bosses/eagle/Boss_Eagle.h"
#include "bosses/eagle/ElectroEgg.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "tools/flight/Advice.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/WeakSpot.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/BossPreloader.h"
#include "world/camera/BattleArea.h"

namespace Vask {

// Shoot enemies close to the egg: that damages the egg and switches off its electric field on that side.
static void AdviseOnEgg(Advice& advice, const ElectroEgg& egg) {
    const Vec2 place(egg.weakspot->object->Position());
    bool isAnybodyClose = false;
    for (const Ref<Aircraft>& aircraft : GameController::Instance()->activeBattleParticipants->activeEnemyAircraft) {
        if (!aircraft || !aircraft->enteredBattleArea || glm::distance(Vec2(aircraft->object->Position()), place) > egg.vulnerabilityRadius) continue;
        advice.Shoot(Vec2(aircraft->object->Position()));
        isAnybodyClose = true;
    }
    // An enemy within vulnerabilityRadius suppresses this move. Otherwise wait 4 units below the
    // egg.
    if (!isAnybodyClose) advice.GoTo(place - Vec2(0, 4));
}

static void AdviseOnEagle(Advice& advice) {
    Ref preloader = BossPreloader::Instance();
    const Ref<GiantEagle> any = preloader ? preloader->bossReference.As<GiantEagle>() : nullptr;
    if (!any || any->IsKilled()) return;
    const Vec2 place(any->object->Position());
    const bool showsItsWay = any->object->Find("Lane")->IsActive();
    // One of the three signs is enough. The barred line starts at the eagle and runs 16 units
    // along its up axis, so it turns with the boss.
    if (showsItsWay || any->poweringUp->IsEmitting() || any->speedLines->IsEmitting()) advice.AvoidLine(place, place + Vec2(any->object->Up()) * 16.0f, 4);

    const Ref<Boss_Eagle> eagle = any.As<Boss_Eagle>();
    if (!eagle) return;
    for (const auto& young : eagle->p1EagleWingmen) {
        // The wingman in the GUNNER slot gets a berth of 3.2 instead of 2.
        const bool comesForPlayers = young == eagle->p1EagleWingmen[Boss_Eagle::GUNNER];
        if (young->state == EagleWingman::State::ACTIVE) advice.Avoid(Vec2(young->weakSpot->object->Position()), comesForPlayers ? 3.2f : 2);
    }
    if (eagle->p2Egg->IsActive()) AdviseOnEgg(advice, *eagle->p2Egg);
}
ADVISER(AdviseOnEagle)

} // namespace Vask
