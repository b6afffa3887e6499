#pragma once

#include "core/Singleton.h"
#include "units/UnitTypes.h"

namespace Vask {

/// Adds what happens to the profile's statistics.
class GlobalStatisticsManager : public Singleton<GlobalStatisticsManager> {
public:
    /// Once, or for every level with `force`.
    void Initialize(bool /*force*/) {}

    /// So many projectiles of a player's weapon, by the hash of its record.
    void RegisterShots(int /*weaponHash*/, int /*count*/) {}
    void RegisterCrits(int /*critCount*/) {}
    void RegisterHeal(HealInfoType /*healType*/, float /*heal*/, float /*overheal*/) {}
    void RegisterPlaytime(double seconds);
};

} // namespace Vask
