#include "flow/game/GameController.h"
#include "missions/kinds/Mission_Defense.h"
#include "tools/flight/Advice.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/pools/ActiveBattleParticipants.h"

namespace Vask {

// Tells the TestPilot, which plays levels by itself, to shoot first at enemies that are higher on the screen than the protected
// aircraft, and not far to its left or right.
static void AdviseOnDefense(Advice& advice) {
    constexpr float lane = 3.5f;        // units to the left and right
    const Ref<Aircraft> fosterling = Mission_Defense::fosterling;
    if (!fosterling || !fosterling->gotActivated() || fosterling->alreadyDeadOrGone) return;
    const Vec2 ward(fosterling->object->Position());
    for (const Ref<Aircraft>& enemy : GameController::Instance()->activeBattleParticipants->activeEnemyAircraft) {
        const Vec2 place = enemy ? Vec2(enemy->object->Position()) : ward;
        if (place.y > ward.y && std::abs(place.x - ward.x) < lane) advice.Shoot(place);
    }
}
ADVISER(AdviseOnDefense)

} // namespace Vask
