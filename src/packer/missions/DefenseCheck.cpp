/*
 * Checks that a defense mission names its aircraft, brings it in, gives it health and flies at its
 * altitude.
 */
#include "database/events/EventData_Missions.h"
#include "packer/MissionCheck.h"

namespace packer {

static void CheckDefense(const Vask::MissionData_Defense& mission, MissionLevel& level) {
    const auto changes = level.Events<Vask::EventData_DefenseMissionChange>();
    if (mission.fosterlingID.empty()) level.Refuse("fosterlingID", "it names no aircraft to defend");
    // An event that sets the waiting time doesn't bring the aircraft. With no events at all,
    // all_of is true, so that is refused too.
    if (std::ranges::all_of(changes, &Vask::EventData_DefenseMissionChange::setWaitingTime))
        level.Refuse("fosterlingID", "no EventData_DefenseMissionChange brings in the aircraft to defend");
    // The smallest value decides: health of 50, 0 and 80 is refused.
    if (std::min({mission.fosterlingHPEasy, mission.fosterlingHP, mission.fosterlingHPHard}) <= 0)
        level.Refuse("fosterlingHP", "the aircraft to defend needs health on each difficulty");
    if (!level.FliesAt(mission.fosterlingAltitude)) level.Refuse("fosterlingAltitude", "the squad never flies at the fosterlingAltitude");
}
MISSION_CHECK(CheckDefense)

} // namespace packer
