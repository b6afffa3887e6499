#pragma once

#include "database/units/WeaponData.h"

namespace Vask {

class AircraftData;

/// How long each upgrade level of an aircraft's weapons lasts, and in `virtualSlotDatas` the weapons of computer pilots. Players'
/// weapons are in the `weaponSlotDatas` of their aircraft.
class UpgradeData : public DatabaseItem {
public:
    struct UpgradePathItem {
        UpgradeType upgradeType = UpgradeType::WEAPON;
        float activeDuration = 15;          // seconds; for players, only those in which they fire count
        Ref<WeaponData> upgradeWeaponData;
    };

    std::vector<UpgradePathItem> weaponUpgrades;
    std::vector<Ref<engine::Sprite>> activeWeaponSprites;
    std::vector<UpgradePathItem> turretUpgrades;
    int upgradeLevels = 1;
    std::vector<Guid<AircraftData>> usingAircrafts;
    std::vector<WeaponSlotData> virtualSlotDatas;
    int requiredWeaponSlots = 5;
    int requiredTurretSlots = 2;
};

} // namespace Vask
