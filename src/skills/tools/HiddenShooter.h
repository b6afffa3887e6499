#pragma once

#include "core/types/ComponentTypes.h"

#include <memory>
#include <string_view>

namespace Vask {

class Projectile;
class Shooter;
class TriggerShootingBehaviour;
class Wingman;

/// An invisible gun on an aircraft, which is credited with the gun's hits.
///
///     gun.Make(*skilledWingman, "FireColumnShooter", weaponID);
///     gun.FireOnlyOnDemand();
///     gun.Stock(5);
class HiddenShooter {
public:
    /// Makes a gun for the owner's side, with the weapon record of this GUID. It fires whenever it may.
    void Make(Wingman& owner, const char* name, std::string_view weaponDataId);
    /// Takes the gun from `effect`, a copy of a template, and hangs it on the owner. The gun keeps its side and weapon.
    void Adopt(Wingman& owner, const SceneObject& effect);

    /// From now on the gun fires only while its trigger is pulled, or when FireVolley or FireOne is called.
    void FireOnlyOnDemand();
    void SetTrigger(bool isPulled);
    /// Lets the gun fire without a delay before the first shot, and without enemies at its altitude.
    void ReadyAtOnce();
    /// Adds `count` of its projectiles to the pool. With `activeAbilityShot`, they count as shots of an active skill.
    void Stock(int count, bool activeAbilityShot = false) const;

    // These fire at once, even while the gun reloads or is blocked.
    void FireVolley() const;
    Projectile* FireOne() const;

    Shooter* operator->() const;
    Ref<Shooter> shooter;

private:
    std::shared_ptr<TriggerShootingBehaviour> trigger;
};

} // namespace Vask
