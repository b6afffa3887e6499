#pragma once

#include "core/Singleton.h"
#include "units/UnitTypes.h"

#include <string>

namespace Vask {

/// Adds what happens to the profile's statistics.
class GlobalStatisticsManager : public Singleton<GlobalStatisticsManager> {
public:
    /// Once, or for every level with `force`.
    void Initialize(bool /*force*/) {}

    void RegisterPlaytime(double seconds);
    void RegisterAircraftFlight(const std::string& /*aircraftGUID*/) {}
    void RegisterMultiplayerSession() {}
    void RegisterLevelEnd() {}
    void RegisterCrits(int /*critCount*/) {}
    void RegisterHeal(HealInfoType /*healType*/, float /*heal*/, float /*overheal*/) {}
    /// So many projectiles of a player's weapon, by the hash of its record.
    void RegisterShots(int /*weaponHash*/, int /*count*/) {}
};

} // namespace Vask
