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
    int hashID = -1;                        // the weapon's own `hashID`, for the statistics
    int slotID = 0;                         // `slot` of its record; the boss's code finds the gun by this number
    Ref<Boss> boss;

    using VaskModularUnit::Initialize;
    /// Sets the gun up, switched off. It fires no sooner than three seconds after it has come into the battle.
    void Initialize(const std::vector<WeaponSlotData>& weaponSlotData, Boss& bossRef);
    /// Switches the gun on, with the trigger "Appear" for its animators, or off.
    void EnableBossWeapon(bool enable);
    /// Triggers "FirstAppearance" in its animators, the first time only.
    void TriggerFirstAppearanceEffects();

    WeaponSlot* defaultWeaponSlot() const;
    Weapon* defaultWeapon() const;

    /// From now on the gun fires only when `Fire` is called, and only if it has reloaded by then.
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
