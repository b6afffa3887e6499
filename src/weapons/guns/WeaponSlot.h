#pragma once

#include "core/types/ComponentTypes.h"
#include "database/levels/SpawnUnitData.h"
#include "database/units/WeaponData.h"
#include "units/Capabilities.h"

#include <vector>

namespace Vask {

class Weapon;

/// A place for a weapon on a unit. It holds one for each upgrade level and shows the active one.
class WeaponSlot : public Component {
public:
    WeaponSlotData weaponSlotData;
    Ref<IHasWeaponHandler> shootingEntity;
    std::vector<Ref<Weapon>> weapons;           // by upgrade level; null for a level without a weapon
    int activeWeaponIndex = 0;

    bool IsTurret() const { return weaponSlotData.isSpecialWeaponSlot; }
    /// Returns null if the slot has no weapon for its level.
    Weapon* ActiveWeapon() const { return WeaponAt(activeWeaponIndex); }
    Weapon* WeaponAt(int level) const;

    void Initialize(const WeaponSlotData& data, IHasWeaponHandler* shootingUnit, bool isBossWeapon,
                    const SpawnUnitData::TargetingInfo& targetInfo, bool startUpdate);
    /// Makes the weapon of this level the active one. Does nothing if the slot has no such level.
    void SetUpgradeState(int state, bool usePrewarm);
    void FireActiveWeapon(bool forced);

private:
    void Place(bool isBossWeapon);
    void LoadAllWeapons(const SpawnUnitData::TargetingInfo& targetInfo, bool startUpdate);
    Weapon* LoadWeapon(WeaponData& data, const SpawnUnitData::TargetingInfo& targetInfo, bool startUpdate);
};

} // namespace Vask
