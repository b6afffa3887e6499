#pragma once

#include "units/VaskModularUnit.h"

#include <deque>

namespace Vask {

class DamageShield;
class Projectile;
class SonicRingMesh;

/// A ring around a unit that swallows shots at its edge: who wants to hurt the unit has to come inside. Shots do not strike it
/// by themselves, it decides what becomes of them.
class Shield : public VaskModularUnit, public IHasColliderHandler {
public:
    enum class ShieldExpansion : std::uint8_t { STOP, INCREASE, BUMP_BACK, DECREASE };

    Ref<SonicRingMesh> visualRing;
    float expansionSpeed = 6;               // units a second
    int shieldCount = 6;                    // flashes at a time
    ShieldExpansion expansionState = ShieldExpansion::STOP;

    /// It swells beyond its size, and holds from when it has come back.
    void Intitialize(VaskModularUnit& unit, float radius);
    void PowerShieldsDown();
    /// To all aircraft inside: the squad's, or else the enemy's.
    void DealDamage(float damage, bool damagePlayer) const;
    /// The direction is from its middle to the shot.
    void ActivateDamageShield(Projectile& projectile, Vec2 direction);

    bool CanBeRammed() const override { return false; }
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    void Tick() override;
    void OnActivated() override;

private:
    bool Contains(const SceneObject& thing) const;
    float InnerEdge(float radius) const;

    float finalRadius = 0, newRadius = 0;
    float sqrRadius = 0;                    // of what counts as inside
    std::deque<Ref<DamageShield>> damageShields;
};

} // namespace Vask
