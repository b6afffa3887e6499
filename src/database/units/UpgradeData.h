#pragma once

#include "database/units/WeaponData.h"

namespace Vask {

class AircraftData;

/// The weapons that aircraft get one after the other as they collect power-ups.
class UpgradeData : public DatabaseItem {
public:
    struct UpgradePathItem {
        UpgradeType upgradeType = UpgradeType::WEAPON;
        float activeDuration = 15;          // seconds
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
