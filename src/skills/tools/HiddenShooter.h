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
    /// Makes a gun for the owner's side, with the weapon record of this GUID. The gun fires by itself while enemies are at its
    /// altitude.
    void Make(Wingman& owner, const char* name, std::string_view weaponDataId);
    /// Uses the gun that a skill's effect contains, and moves it from there to the owner. The gun keeps its side and weapon.
    void Adopt(Wingman& owner, const SceneObject& effect);

    /// From now on the gun fires only when SetTrigger, FireVolley or FireOne is called.
    void FireOnlyOnDemand();
    /// After FireOnlyOnDemand: true makes the gun fire once, and false takes this back if the gun has not fired yet.
    void SetTrigger(bool isPulled);
    /// Removes the delay before the gun's first shot. From now on the gun also fires while no enemy is at its altitude.
    void ReadyAtOnce();
    /// Makes `count` projectiles for the gun in advance. With `activeAbilityShot`, their hits count as hits by an active skill.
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
