#pragma once

#include "weapons/shots/Explosion.h"

namespace Vask {

/// A shot that does not fly. It chooses a place when it is fired, marks that place with its picture, and a moment later explodes
/// there. Derived classes differ in how they choose.
class DelayedExplosion : public Projectile {
public:
    float timeTillExplosion = 0.5f;         // seconds

    void PostInitialization() override;
    void Tick() override;
    void Flying() override;
    void Impact() override;
    bool InValidCollision(const Collider& ownCollider, const Collider& otherCollider) override;
    float DealDamage(IHasHealthHandler& unit) override;
    void PostCollisionDetected() override { state = ProjectileState::FLYING; }
    void PoolingSetup(float hitPoints, bool isFlyingLow) override;

protected:
    /// Returns the target, or null to strike at a random place.
    virtual Ref<IHasHealthHandler> ChooseTarget() const;
    virtual Vec2 StrikePoint(const IHasHealthHandler& target) const = 0;
    /// Chooses the place. Called when the shot is fired.
    virtual void Aim();
    /// Returns the place of the explosion. Called when the shot explodes.
    virtual Vec2 BurstPoint() const { return targetedPosition; }
    /// Returns the fraction of its present burst that the weapon has fired, including this shot: 1 for the last shot. Returns 0
    /// for a shot outside of a burst.
    float BurstProgress() const;

private:
    /// Returns a point anywhere on the battle area.
    Vec2 RandomPoint() const;

    ProjectileState nextState = ProjectileState::FLYING;
    Vec2 targetedPosition{0};
    AlreadyDamaged alreadyDamaged;
};

/// Explosions that follow the way that the target has come, shot by shot, towards the target's present place.
class CatchUpExplosion : public DelayedExplosion {
public:
    float accuracyFactor = 0.5f;            // 0 to 1; with 1, the last shot of a burst strikes where the target is

protected:
    Vec2 StrikePoint(const IHasHealthHandler& target) const override;
};

/// Explosions that move away from the weapon along its aim, shot by shot, until they are as far away as the target.
class ChainedExplosion : public DelayedExplosion {
protected:
    Vec2 StrikePoint(const IHasHealthHandler& target) const override;
};

/// An explosion where one of the players will probably be.
class PredictiveExplosion : public DelayedExplosion {
public:
    float randomnessFactor = 0.5f;          // 0 to 1; with 1, the explosion strays by up to 2 units

protected:
    Ref<IHasHealthHandler> ChooseTarget() const override;
    Vec2 StrikePoint(const IHasHealthHandler& target) const override;
};

/// Flak of the players' side. It chooses an enemy at the shooter's altitude when it is fired, and explodes where that enemy is
/// `timeTillExplosion` later.
class FriendlyFlak : public DelayedExplosion {
public:
    float randomnessFactor = 0.5f;          // the shot explodes within so many units of its target; fewer at lower altitudes

protected:
    Ref<IHasHealthHandler> ChooseTarget() const override;
    Vec2 StrikePoint(const IHasHealthHandler& target) const override;
    void Aim() override;
    Vec2 BurstPoint() const override;

private:
    Ref<IHasHealthHandler> enemyTarget;
};

} // namespace Vask
