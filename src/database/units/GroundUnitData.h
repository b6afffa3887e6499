/*
 * Holds the record of a ground unit: its health, score, collider, death effects, effect spots and
 * weapon slots. Through IHasWeaponSlotData, code can go through the slots without knowing which
 * kind of unit carries them.
 */
#pragma once

#include "database/units/FXOffsetData.h"
#include "database/units/WeaponData.h"

namespace Vask {

class GroundUnitData : public DatabaseItem, public IHasWeaponSlotData {
public:
    std::string prefabPath;
    bool boundsInitialized = false;
    std::uint32_t baseHealth = 100;
    int baseScorePoints = 1;
    std::optional<ColliderData> colliderData;
    Ref<engine::Template> deathPrefab;          // the wreck
    bool useDeathEffect = true;
    bool useSpecificDeathEffect = false;
    FXPoolDict deathEffect{};
    std::optional<ImmunityData> immunities;
    std::vector<WeaponSlotData> weaponSlots;
    bool hasHealthStates = true;
    bool onlySmoking = false;
    bool syncRandomAngles = false;              // its turrets start at the same random angle
    std::vector<FXOffsetData> effectData;
    int comboValue = 100;
    GroundUnitEnemyType unitType = GroundUnitEnemyType::SUBMARINE;

    // The reference is to this record's own vector, so it must not outlive the record.
    const std::vector<WeaponSlotData>& weaponsSlotData() const override { return weaponSlots; }
    // Level 0 is thus the one upgrade level of a ground unit's slot.
    int maxSlotWeapons() const override { return 1; }
};

} // namespace Vask
