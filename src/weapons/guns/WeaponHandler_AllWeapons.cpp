/*
 * Passes one call on to a unit's weapons and brings their firing cycles into step. Changes of
 * timing go through ForAllWeapons, which also reaches the weapons of levels that are not active,
 * so a weapon that is switched on later has them too. Beams and flames are instead looked up below
 * the active slots of one branch, main weapons or turrets. The two sync functions work on the
 * weapon at level 0 of each slot, so the slots must have loaded their weapons before.
 */
#include "weapons/guns/WeaponHandler.h"

#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/beams/Flamethrower.h"
#include "weapons/beams/LaserBeam.h"

#include <algorithm>
#include <cfloat>

/// Functions that change all weapons of a unit at once.
namespace Vask {

// Skips empty slots and levels without a weapon, so `call` can rely on a real weapon. The body of
// this template stands here, so calls from another source file would not link.
template<class Call>
void WeaponHandler::ForAllWeapons(const Call& call) const {
    for (const Ref<WeaponSlot>& slot : weaponSlots) {
        if (!slot) continue;
        for (const Ref<Weapon>& weapon : slot->weapons)
            if (weapon) call(*weapon);
    }
}

void WeaponHandler::RenewAllWeapons() {
    ForAllWeapons([](Weapon& weapon) { weapon.Renew(); });
}

// Unlike the functions around it, this one reaches just the active weapon of each slot.
void WeaponHandler::ShootAllWeapons(bool forced) {
    for (const Ref<WeaponSlot>& slot : weaponSlots) slot->FireActiveWeapon(forced);
}

void WeaponHandler::ResetAllWeaponShootingTimings(bool startWithDelay) {
    ForAllWeapons([=](Weapon& weapon) { weapon.ResetWeaponAndShoot(startWithDelay, true); });
}

void WeaponHandler::ResetAllWeaponReloadTimers(bool includePrewarm, bool includeStartDelay) {
    ForAllWeapons([=](Weapon& weapon) { weapon.ResetWeaponAndReload(includePrewarm, includeStartDelay); });
}

void WeaponHandler::ResetAllWeaponBurstTimers() {
    ForAllWeapons([](Weapon& weapon) { weapon.ResetBurstReloadTime(); });
}

void WeaponHandler::SetAllWeaponReloadTimes(float specificTime) {
    ForAllWeapons([=](Weapon& weapon) { weapon.SetReloadTime(specificTime); });
}

void WeaponHandler::ModifyAllWeaponReloadTimes(float reloadModifier) {
    ForAllWeapons([=](Weapon& weapon) { weapon.ModifyReloadTime(reloadModifier, false); });
}

void WeaponHandler::ModifyDefaultReloadTimeAndReset(float modifier) {
    ForAllWeapons([=](Weapon& weapon) { weapon.ModifyDefaultReloadTimeAndReset(modifier); });
}

// The lambda captures by reference, so that all weapons work on the caller's own flag.
void WeaponHandler::ChangeAllWeaponTimes(float specificChange, bool& lowestModReached) {
    ForAllWeapons([&](Weapon& weapon) { weapon.ChangeWeaponReloadTime(specificChange, true, lowestModReached); });
}

// ---- beams and flames

std::vector<WeaponSlot*> WeaponHandler::ActiveSlots(bool ofTurrets) const {
    // The plain pointers are valid only as long as `weaponSlots` holds the slots, so use the list
    // at once and don't store it.
    std::vector<WeaponSlot*> slots;
    for (const Ref<WeaponSlot>& slot : weaponSlots)
        if (slot && slot->object->IsActive() && slot->IsTurret() == ofTurrets) slots.push_back(slot.Get());
    return slots;
}

// Searches the objects below the slot, not the weapon list, so it finds a beam at whatever depth
// it hangs. Beams attached elsewhere are not touched.
void WeaponHandler::RemoveBeams(bool ofTurrets) {
    for (const WeaponSlot* slot : ActiveSlots(ofTurrets)) {
        for (LaserBeam* beam : slot->object->GetAllInChildren<LaserBeam>(engine::ActiveOnly)) beam->InstantRemoval();
        for (Flamethrower* flames : slot->object->GetAllInChildren<Flamethrower>(engine::ActiveOnly)) flames->InstantRemoval();
    }
}

void WeaponHandler::DisableParentedProjectiles(bool ofTurrets) {
    // The removal comes first. After the restart it would also catch a beam that the new cycle had
    // begun.
    RemoveBeams(ofTurrets);
    for (const WeaponSlot* slot : ActiveSlots(ofTurrets))
        for (const Ref<Weapon>& weapon : slot->weapons)
            if (weapon) weapon->ResetWeaponAndShoot(false, true);
}

void WeaponHandler::FlickerAllLasers(bool ofTurrets, int flickerCount, float flickerDuration) {
    for (const WeaponSlot* slot : ActiveSlots(ofTurrets))
        for (LaserBeam* beam : slot->object->GetAllInChildren<LaserBeam>(engine::ActiveOnly))
            beam->Flicker(flickerCount, flickerDuration);
}

// ---- firing at the same time

std::vector<Weapon*> WeaponHandler::FirstWeapons() const {
    // A slot whose level 0 has no weapon is left out, so the list can be shorter than
    // `weaponSlots`, or empty.
    std::vector<Weapon*> first;
    for (const Ref<WeaponSlot>& slot : weaponSlots)
        if (Weapon* weapon = slot ? slot->WeaponAt(0) : nullptr) first.push_back(weapon);
    return first;
}

/// Returns the seconds from the first shot of a burst to its last.
static float BurstTime(const Weapon& weapon) {
    const WeaponData& data = *weapon.weaponData;
    // There is one pause fewer than there are shots: 4 shots with 0.2 seconds between them take
    // 0.6 seconds.
    return data.shotsBeforeReload > 1 ? data.delayBetweenShots * float(data.shotsBeforeReload - 1) : 0;
}

static float CycleTime(const Weapon& weapon) { return weapon.GetReloadTime() + BurstTime(weapon); }

void WeaponHandler::SyncWeapons(int syncValue) {
    const std::vector<Weapon*> first = FirstWeapons();
    if (first.empty()) return;
    // The search includes inactive objects, because the weapon of level 0 is switched off while
    // its slot is at a higher level.
    const auto delayOf = [](const Weapon& weapon) {
        return weapon.object->GetInParents<WeaponSlot>(engine::WithInactive)->weaponSlotData.weaponSyncModifier;
    };
    // Here the reload times stay as they are. The start delay is computed afresh from the data, so
    // repeated calls give the same result.
    if (syncValue == 0) {
        for (Weapon* weapon : first) weapon->initialShootingDelayTimer = weapon->weaponData->firstShotDelay + delayOf(*weapon);
        return;
    }

    // Example with `syncValue` 1 and no delays: A fires 5 shots 0.1 apart and reloads for 2
    // seconds, B fires one shot and reloads for 1. Their cycles are 2.4 and 1, so both get 1. A
    // then reloads for 1 - 0.4 - 4 * 0.016 = 0.536 seconds, B for 1.
    const Weapon& longestBurst = **std::ranges::max_element(first, {}, [](const Weapon* weapon) { return BurstTime(*weapon); });
    const auto [shortest, longest] = std::ranges::minmax(first, {}, [](const Weapon* weapon) { return CycleTime(*weapon); });
    float cycle = CycleTime(syncValue > 0 ? *shortest : *longest);
    // The cycle must be longer than the longest burst, because the reload takes the rest of it.
    if (BurstTime(longestBurst) >= cycle) cycle = BurstTime(longestBurst) + longestBurst.weaponData->delayBetweenShots;
    float largestDelay = 0;
    float smallestCone = FLT_MAX;
    bool startAtRandom = false;
    for (const Weapon* weapon : first) {
        largestDelay = std::max(largestDelay, delayOf(*weapon));
        smallestCone = std::min(smallestCone, weapon->weaponData->maxAngle / 2);
        startAtRandom |= weapon->weaponData->randomStartAngle;
    }
    // Half of the narrowest cone is the limit, so the shared angle fits every weapon: cones of 60
    // and 20 degrees give -10 to 10.
    const float startAngle = engine::Random::Play().Float(-smallestCone, smallestCone);

    // Seconds. Each shot of a burst after the first may come a frame late, so the reload is shortened by a frame for each.
    constexpr float frame = 0.016f;
    for (Weapon* weapon : first) {
        // One weapon with a random start is enough to give the shared angle to all of them.
        if (startAtRandom) {
            weapon->useSyncRandomAngle = true;
            weapon->syncRandomAngle = startAngle;
            weapon->SyncRandomAngle(startAngle);
        }
        const float burstFrames = float(weapon->weaponData->shotsBeforeReload - 1) * frame;
        // The largest delay goes into all reloads alike, so the cycles stay equal while each
        // weapon keeps its own offset at the start.
        weapon->SetResetReloadTime(largestDelay + cycle - BurstTime(*weapon) - burstFrames);
        weapon->initialShootingDelayTimer += delayOf(*weapon);
    }
}

void WeaponHandler::SyncInitialAngle() {
    std::vector<Weapon*> random = FirstWeapons();
    std::erase_if(random, [](const Weapon* weapon) { return !weapon->weaponData->randomStartAngle; });
    // The first weapon is the model. It is set to its own angle first, so the later ones read the
    // same value. With an empty list the loop does not run, and front() is not called.
    for (Weapon* weapon : random) weapon->ForceInitialAngle(random.front()->GetInitialAngle());
}

float WeaponHandler::CalculateWeaponShotDuration(const Weapon& weapon) {
    const int shots = weapon.weaponData->shotsBeforeReload;
    return weapon.GetReloadTime() + float(shots) > 1 ? float(shots) * weapon.weaponData->delayBetweenShots : 0;
}

} // namespace Vask
