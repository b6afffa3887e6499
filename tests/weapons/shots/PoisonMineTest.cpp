/*
 * Builds a poison mine from a hand-made record and checks that it has nothing in flight for 120
 * frames while it lives, and just one shot from its death on.
 */
#include "weapons/Battle.h"

#include "database/units/AircraftData.h"
#include "units/aircraft/Mines.h"

using namespace Vask;

TEST_F(Battle, APoisonMineLeavesOneCloudWhenItDies) {
    AircraftData record;
    record.colliderData.AddCollider({});
    record.weaponSlotDatas = {SlotWith({&gun})};
    auto* mine = Make<PoisonMine>();
    mine->Initialize(AircraftSetup{.faction = FACTION::AXIS, .aircraftData = record});
    mine->SetGotActivated(true);
    Step(120);
    EXPECT_TRUE(InFlight().empty());
    mine->healthHandler->KillIt(nullptr, false);
    EXPECT_EQ(InFlight().size(), 1u);
    Step(10);
    EXPECT_EQ(InFlight().size(), 1u);
}
