/*
 * Refuses an ace fight if its level has no EventData_Boss at all; the mission's own fields don't
 * matter.
 */
#include "database/events/EventData_Stage.h"
#include "packer/MissionCheck.h"

namespace packer {

static void CheckAceFight(const Vask::MissionData_AceFight&, MissionLevel& level) {
    if (level.Events<Vask::EventData_Boss>().empty()) level.Refuse("", "no EventData_Boss brings an ace");
}
MISSION_CHECK(CheckAceFight)

} // namespace packer
