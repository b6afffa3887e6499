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
    /// Returns the part of the weapon's burst that has been fired, 0 to 1.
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

/// The players' own flak. It chooses an enemy at its altitude, and bursts where that enemy is when the time is over.
class FriendlyFlak : public DelayedExplosion {
public:
    float randomnessFactor = 0.5f;          // how far from its target the shot may burst, in units at the highest altitude

protected:
    Ref<IHasHealthHandler> ChooseTarget() const override;
    Vec2 StrikePoint(const IHasHealthHandler& target) const override;
    void Aim() override;
    Vec2 BurstPoint() const override;

private:
    Ref<IHasHealthHandler> enemyTarget;
};

} // namespace Vask
