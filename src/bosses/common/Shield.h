#pragma once

#include "units/VaskModularUnit.h"

#include <deque>

namespace Vask {

class DamageShield;
class Projectile;
class SonicRingMesh;

/// A ring around a unit that stops shots at its edge, so that players have to come inside to hurt the unit. Only beams, flames
/// and waves pass through. Shots do not react to its collider by themselves: CollisionDetected ends them.
class Shield : public VaskModularUnit, public IHasColliderHandler {
public:
    enum class ShieldExpansion : std::uint8_t { STOP, INCREASE, BUMP_BACK, DECREASE };

    Ref<SonicRingMesh> visualRing;
    float expansionSpeed = 6;               // units a second
    int shieldCount = 6;                    // how many hits can flash at the same time
    ShieldExpansion expansionState = ShieldExpansion::STOP;

    /// Raises the shield. It swells beyond `radius` first, and stops shots once it has shrunk back.
    void Intitialize(VaskModularUnit& unit, float radius);
    void PowerShieldsDown();
    /// Hurts all pilots of the squad who are inside if `damagePlayer` is true, otherwise all enemy aircraft inside.
    void DealDamage(float damage, bool damagePlayer) const;
    /// Shows a flash where the shot hits. The direction is from the shield's middle to the shot.
    void ActivateDamageShield(Projectile& projectile, Vec2 direction);

    bool CanBeRammed() const override { return false; }
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    void Tick() override;
    void OnActivated() override;

private:
    bool Contains(const SceneObject& thing) const;
    float InnerEdge(float radius) const;

    float finalRadius = 0, newRadius = 0;
    float sqrRadius = 0;                    // of the circle that counts as inside
    std::deque<Ref<DamageShield>> damageShields;
};

} // namespace Vask
