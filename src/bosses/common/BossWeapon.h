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

/// A gun that a boss carries in one of its phases. By itself, it fires as fast as it can. After UseTrigger, it fires
/// only on command.
class BossWeapon : public VaskModularUnit, public IHasWeaponHandler {
public:
    int hashID = -1;                        // the weapon's own `hashID`, for the statistics
    int slotID = 0;                         // `slot` of its record; the boss's code finds the gun by this number
    Ref<Boss> boss;

    using VaskModularUnit::Initialize;
    /// Sets the gun up, switched off. It does not fire in its first three seconds in the battle area.
    void Initialize(const std::vector<WeaponSlotData>& weaponSlotData, Boss& bossRef);
    /// Switches the gun on or off. When it is switched on, its animators get the trigger "Appear".
    void EnableBossWeapon(bool enable);
    /// Gives the gun's animators the trigger "FirstAppearance". Only the first call does anything.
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
