/*
 * Counts the units in a war mission that can be kills, in the aircraft waves and among the ground
 * spawners on the map, and holds the three required kill numbers against that sum.
 */
#include "packer/MissionCheck.h"

namespace packer {

static void CheckWar(const Vask::MissionData_War& mission, MissionLevel& level) {
    // Without specificTarget every unit counts; with it, a unit counts if its ID is listed.
    const auto counts = [&](const std::string& guid) { return !mission.specificTarget || std::ranges::count(mission.targetIdList, guid) > 0; };
    int targets = 0;
    for (const Vask::SpawnUnitData* wave : level.Waves())
        for (std::size_t kind = 0; kind < wave->aircraftDataIDs.size(); ++kind)
            if (counts(wave->aircraftDataIDs[kind])) targets += wave->GetAircraftCount(int(kind));
    for (const engine::Data* spawner : level.OnMap("GroundUnitSpawner"))
        if (const Item* unit = level.AllItems().Find((*spawner)["spawnerConfiguration"]["unitData"].Text())) targets += counts(unit->guid);

    level.Demand("killsRequiredEasy", mission.killsRequiredEasy, targets, "targets");
    level.Demand("killsRequired", mission.killsRequired, targets, "targets");
    level.Demand("killsRequiredHard", mission.killsRequiredHard, targets, "targets");
}
MISSION_CHECK(CheckWar)

} // namespace packer
