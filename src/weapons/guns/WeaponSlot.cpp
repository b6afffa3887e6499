/*
 * Builds the weapons of one slot from its record and switches between them. Initialize stores the
 * record, places the slot, loads the weapons in an inactive state and turns on the one at index 0.
 * From then on `activeWeaponIndex` decides which weapon fires, and SetUpgradeState puts the former
 * one to rest before it starts the next. An index out of range and a level without a weapon both
 * come out of WeaponAt as null, so callers need just one check.
 */
#include "weapons/guns/WeaponSlot.h"

#include "content/ResourceUtil.h"
#include "database/levels/LevelData.h"
#include "flow/game/GameController.h"
#include "weapons/guns/Weapon.h"

#include <cfloat>

namespace Vask {

FIELDS(WeaponSlot, Component)

Weapon* WeaponSlot::WeaponAt(int level) const {
    return level >= 0 && level < int(weapons.size()) ? weapons[std::size_t(level)].Get() : nullptr;
}

void WeaponSlot::Initialize(const WeaponSlotData& data, IHasWeaponHandler* shootingUnit, bool isBossWeapon,
                            const SpawnUnitData::TargetingInfo& targetInfo, bool startUpdate) {
    // Place and LoadAllWeapons read the record and the unit from these fields, so both must be set
    // first.
    weaponSlotData = data;
    shootingEntity = shootingUnit;
    Place(isBossWeapon);
    LoadAllWeapons(targetInfo, startUpdate);
    activeWeaponIndex = 0;
    if (Weapon* first = ActiveWeapon()) {
        first->object->SetActive(true);
        first->weaponReady = true;
    }
}

void WeaponSlot::Place(bool isBossWeapon) {
    const WeaponSlotData& data = weaponSlotData;
    object->SetLocalPosition(isBossWeapon ? data.weaponSlotRelativeAnchorPosition : data.weaponSlotPosition);
    // FLT_MAX in x means that the record has no position. The slot then keeps its present parent,
    // even if an anchor is named.
    const bool hasPosition = data.weaponSlotPosition.x != FLT_MAX;
    if (data.weaponSlotRelativeAnchor.empty() || !hasPosition) return;
    const SceneObject& unit = *shootingEntity->transform();
    SceneObject* anchor = unit.Find(data.weaponSlotRelativeAnchor);
    if (!anchor) anchor = unit.FindInChildren(data.weaponSlotRelativeAnchor, engine::WithInactive);
    if (!anchor) return;
    object->SetParent(anchor, engine::KeepLocal);
    // Set after the change of parent, so that the position counts from the anchor.
    object->SetLocalPosition(data.weaponSlotRelativeAnchorPosition);
}

static bool IsStealthMission() {
    Ref game = GameController::Instance();
    const auto mission = game && game->currentLevelData ? game->currentLevelData->missionDataContainer.missionData : nullptr;
    return mission && mission->missionType == MissionType::Stealth;
}

// Appends to `weapons`, so the list must be empty at the start for an index to equal a level.
void WeaponSlot::LoadAllWeapons(const SpawnUnitData::TargetingInfo& targetInfo, bool startUpdate) {
    const bool isStealthMission = IsStealthMission();
    for (int level = 0; level < weaponSlotData.UpgradePathLength(); ++level) {
        WeaponData* data = weaponSlotData.GetWeaponAtUpgradeLevel(level);
        // Only stealth missions have this weapon. In other missions, each later weapon comes an upgrade level earlier.
        if (data && data->specialWeaponUse == SpecialWeaponUse::MISSION_STEALTH && !isStealthMission) continue;
        // A null entry keeps its place: with A, nothing, B in the path, B stays at level 2 and the
        // slot is silent at level 1.
        weapons.push_back(data ? LoadWeapon(*data, targetInfo, startUpdate) : nullptr);
    }
}

Weapon* WeaponSlot::LoadWeapon(WeaponData& data, const SpawnUnitData::TargetingInfo& targetInfo, bool startUpdate) {
    const SceneObject* prefab = data.prefabPath.empty() ? nullptr : ResourceUtil::LoadResourcePrefab(data.prefabPath);
    if (!prefab && !data.prefabPath.empty()) engine::LogError(data, " looks for \"", data.prefabPath, "\", which is not there");
    // Without a prefab the weapon gets a bare object, so the level is still filled.
    SceneObject* made = prefab ? engine::Instantiate(prefab, object) : SceneObject::Make(data.DBItemName, object);
    Weapon* weapon = made->Add<Weapon>();
    weapon->Initialize(&data, weaponSlotData, shootingEntity.Get(), targetInfo, startUpdate);
    made->SetActive(false);
    return weapon;
}

void WeaponSlot::SetUpgradeState(int state, bool usePrewarm) {
    if (state < 0 || state >= int(weapons.size())) return;
    // If `state` is already the active level, the same weapon is switched off, reset and started
    // again.
    if (Weapon* former = ActiveWeapon()) {
        former->weaponReady = false;
        former->object->SetActive(false);
        former->ResetWeaponAndReload(usePrewarm, false);
    }
    activeWeaponIndex = state;
    if (Weapon* next = ActiveWeapon()) {
        // The weapon is active and ready before its firing cycle begins.
        next->object->SetActive(true);
        next->weaponReady = true;
        next->ResetWeaponAndShoot(false, usePrewarm);
    }
}

void WeaponSlot::FireActiveWeapon(bool forced) {
    if (Weapon* weapon = ActiveWeapon()) weapon->Shoot(forced);
}

} // namespace Vask
