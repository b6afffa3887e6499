#pragma once

#include "weapons/shots/Explosion.h"

namespace Vask {

/// A shot that does not fly: it waits, and then strikes everybody at a place that it has chosen when it was fired. Its
/// picture marks that place meanwhile. Kinds differ in how they choose.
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
    /// Called when it is fired: chooses the place.
    virtual void Aim();
    /// Called when it goes off.
    virtual Vec2 BurstPoint() const { return targetedPosition; }
    /// How much of the weapon's burst is fired, 0 to 1.
    float BurstProgress() const;

private:
    /// Returns a point anywhere on the battle area.
    Vec2 RandomPoint() const;

    ProjectileState nextState = ProjectileState::FLYING;
    Vec2 targetedPosition{0};
    AlreadyDamaged alreadyDamaged;
};

/// Strikes along the way that the target has come, shot by shot, up to where it is now.
class CatchUpExplosion : public DelayedExplosion {
public:
    float accuracyFactor = 0.5f;            // 0 to 1

protected:
    Vec2 StrikePoint(const IHasHealthHandler& target) const override;
};

/// Walks out from the weapon along its aim, shot by shot, as far as the target is away.
class ChainedExplosion : public DelayedExplosion {
protected:
    Vec2 StrikePoint(const IHasHealthHandler& target) const override;
};

/// Strikes where one of the players will probably be.
class PredictiveExplosion : public DelayedExplosion {
public:
    float randomnessFactor = 0.5f;          // 0 to 1

protected:
    Ref<IHasHealthHandler> ChooseTarget() const override;
    Vec2 StrikePoint(const IHasHealthHandler& target) const override;
};

/// The players' own flak. It chooses an enemy at its altitude, and bursts where that enemy is when the time is over.
class FriendlyFlak : public DelayedExplosion {
public:
    float randomnessFactor = 0.5f;          // units around the target, at the highest altitude

protected:
    Ref<IHasHealthHandler> ChooseTarget() const override;
    Vec2 StrikePoint(const IHasHealthHandler& target) const override;
    void Aim() override;
    Vec2 BurstPoint() const override;

private:
    Ref<IHasHealthHandler> enemyTarget;
};

} // namespace Vask
