#pragma once

#include "units/VaskModularUnit.h"

#include <memory>
#include <vector>

namespace engine {
class Animator;
}

namespace Vask {

class Boss;
class TriggerShootingBehaviour;
class Weapon;
class WeaponSlot;
struct WeaponSlotData;

/// A gun that a boss carries in one of its phases. It fires as fast as it can, unless it has been given a trigger.
class BossWeapon : public VaskModularUnit, public IHasWeaponHandler {
public:
    int hashID = -1;                        // of its record, for the statistics
    int slotID = 0;                         // of its record, by which the boss's code finds it
    Ref<Boss> boss;

    using VaskModularUnit::Initialize;
    /// Sets the gun up, switched off. It fires no sooner than three seconds after it has come into the battle.
    void Initialize(const std::vector<WeaponSlotData>& weaponSlotData, Boss& bossRef);
    /// Switching it on triggers "Appear" in its animators.
    void EnableBossWeapon(bool enable);
    /// Triggers "FirstAppearance" in its animators, the first time only.
    void TriggerFirstAppearanceEffects();

    WeaponSlot* defaultWeaponSlot() const;
    Weapon* defaultWeapon() const;

    /// From now on it fires only when `Fire` says so, and only if it has reloaded by then.
    void UseTrigger();
    void Fire();
    /// Null until UseTrigger.
    std::shared_ptr<TriggerShootingBehaviour> trigger;

    void Tick() override { enteredBattleArea = EnteredBattleAreaCheck(true); }

private:
    void Animate(const char* cue) const;

    std::vector<Ref<engine::Animator>> animators;
    bool alreadyAppeared = false;
};

} // namespace Vask
