/*
 * Lists the fields of UpgradeData and its nested UpgradePathItem, for which an alias supplies a
 * name without `::` to pass to FIELDS.
 */
#include "database/units/UpgradeData.h"

#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"

namespace Vask {

using UpgradePathItem = UpgradeData::UpgradePathItem;
FIELDS(UpgradePathItem, void, upgradeType, activeDuration, upgradeWeaponData)
FIELDS(UpgradeData, DatabaseItem, weaponUpgrades, activeWeaponSprites, turretUpgrades, upgradeLevels, usingAircrafts,
       virtualSlotDatas, requiredWeaponSlots, requiredTurretSlots)

} // namespace Vask
