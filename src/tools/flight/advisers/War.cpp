/*
 * Points the test pilot at those enemy aircraft and ground units whose database ID the active war
 * mission lists.
 */
#include "database/units/GroundUnitData.h"
#include "flow/game/GameController.h"
#include "missions/kinds/Mission_War.h"
#include "tools/flight/Advice.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/ground/GroundUnit.h"
#include "units/pools/ActiveBattleParticipants.h"

namespace Vask {

static void AdviseOnWar(Advice& advice) {
    const auto* war = Mission::Current<Mission_War>();
    if (!war || !war->IsActive()) return;
    const ActiveBattleParticipants& fight = *GameController::Instance()->activeBattleParticipants;
    // Entries can be null, so test them first. Units that have not yet entered the battle area are
    // passed over, even if listed.
    for (const Ref<Aircraft>& aircraft : fight.activeEnemyAircraft)
        if (aircraft && aircraft->enteredBattleArea && war->IsListed(aircraft->dbID)) advice.Shoot(Vec2(aircraft->object->Position()));
    // Ground units take their ID from their data, not from a field of their own.
    for (const Ref<GroundUnit>& unit : fight.activeGroundUnits)
        if (unit && unit->enteredBattleArea && war->IsListed(unit->data->DBItemID)) advice.Shoot(Vec2(unit->object->Position()));
}
ADVISER(AdviseOnWar)

} // namespace Vask
