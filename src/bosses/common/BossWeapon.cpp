/*
 * Readies a boss's gun and decides what makes it fire. Initialize ties it to the boss's faction,
 * altitude and time and leaves it switched off. EnableBossWeapon gives it a barrage behaviour, and
 * UseTrigger puts in one that waits for Fire. Initialize must come first, because the other calls
 * use the weapon slots and animators that it sets up.
 */
#include "bosses/common/BossWeapon.h"

#include "bosses/common/Boss.h"
#include "engine/animation/Animator.h"
#include "engine/object/Fields.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"

namespace Vask {

FIELDS(BossWeapon, VaskModularUnit)

void BossWeapon::Initialize(const std::vector<WeaponSlotData>& weaponSlotData, Boss& bossRef) {
    constexpr float startDelay = 3;
    Initialize();
    boss = &bossRef;
    faction = bossRef.faction;
    altitude = bossRef.altitude;
    timeRef = bossRef.timeRef;
    shootingHandler->Initialize(1, startDelay, 0, 0, 0, 2, true);
    weaponHandler->Initialize(weaponSlotData, this, true, {}, true);
    // Needs the slots that the weapon handler has just been given. Without a weapon, `hashID`
    // stays -1.
    if (const Weapon* weapon = defaultWeapon()) hashID = weapon->hashID();
    if (!weaponSlotData.empty()) slotID = weaponSlotData.front().slotIndex;
    for (engine::Animator* animator : object->GetAllInChildren<engine::Animator>(engine::WithInactive)) animators.emplace_back(animator);
    EnableBossWeapon(false);
}

void BossWeapon::EnableBossWeapon(bool enable) {
    shootingHandler->isActive = enable;
    SetGotActivated(enable);
    // Forgets an earlier stay in the battle area; Tick checks again.
    enteredBattleArea = false;
    for (const Ref<WeaponSlot>& slot : weaponHandler->weaponSlots) slot->object->SetActive(enable);
    if (!enable) return shootingHandler->UnregisterCurrentBehaviour();
    shootingHandler->RegisterBehaviour(std::make_shared<BarrageShootingBehaviour>());
    Animate("Appear");
}

void BossWeapon::TriggerFirstAppearanceEffects() {
    // The boss is tested first, so that a call before Initialize does not use up the one
    // appearance.
    if (boss && !std::exchange(alreadyAppeared, true)) Animate("FirstAppearance");
}

void BossWeapon::Animate(const char* cue) const {
    for (const Ref<engine::Animator>& animator : animators) {
        if (!animator) continue;
        animator->SetTrigger(cue);
        animator->SetEnabled(true);
    }
}

WeaponSlot* BossWeapon::defaultWeaponSlot() const {
    return weaponHandler->weaponSlots.empty() ? nullptr : weaponHandler->weaponSlots.front().Get();
}

Weapon* BossWeapon::defaultWeapon() const {
    const WeaponSlot* slot = defaultWeaponSlot();
    return slot ? slot->WeaponAt(0) : nullptr;
}

void BossWeapon::UseTrigger() {
    trigger = std::make_shared<TriggerShootingBehaviour>(object, defaultWeapon());
    shootingHandler->ImmediateBehaviourChange(trigger);
}

void BossWeapon::Fire() {
    // Before UseTrigger, a command to fire is dropped.
    if (trigger) trigger->trigger = true;
}

} // namespace Vask
