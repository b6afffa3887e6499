#pragma once

#include "database/SpawnUnitData.h"
#include "units/VaskModularUnit.h"

namespace Vask {

class UpgradeData;
struct WeaponSlotData;

/// A unit's weapons.
class WeaponHandler : public VaskModularUnitModule {
public:
    void Initialize(const std::vector<WeaponSlotData>& /*slots*/, IHasWeaponHandler* /*unit*/, bool /*isBossWeapon*/,
                    const SpawnUnitData::TargetingInfo& /*targetInfo*/, bool /*startUpdate*/) {}
    void SetUpgradePath(const Ref<UpgradeData>& /*upgradePath*/) {}

    // Seconds, of all weapons.
    void SetAllWeaponReloadTimes(float /*reloadTime*/) {}
    void ModifyDefaultReloadTimeAndReset(float /*extra*/) {}
    /// `lowestModReached` is set when one cannot load any faster.
    void ChangeAllWeaponTimes(float /*change*/, bool& /*lowestModReached*/) {}
    void SyncWeapons(int /*syncValue*/) {}
};

} // namespace Vask
