#pragma once

#include "weapons/beams/AttachedShot.h"

namespace Vask {

/// A stream of fire. Every 0.1 s it deals a tenth of its damage to each unit in it.
class Flamethrower : public AttachedShot {
public:
    Effects flameStream;                    // the stream grows for 0.4 times the duration of the first effect
    Effects additionalEffects;
    // Lengths are in units at the highest altitude. All but colliderOffsetY are shorter at lower ones.
    float streamLength = 5;
    float streamExtent = 0.25f;             // half the stream's width
    bool setColliderHeight = false;         // the collider is as long as colliderHeight, not streamLength
    float colliderHeight = 10;
    float colliderOffsetY = 0;
    bool AdjustFx = true;                   // adapts the particles' lifetime to the stream's length at each altitude
    bool scaleUpGfx = false;                // the picture grows and shrinks with the stream

    /// Ends the flame. The particles that are already in the air burn out.
    void EndFlamethrower();
    void AdjustFlamethrowerSize(ALTITUDE* newAltitude);

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    void Tick() override;
    void Emission() override;
    void Flying() override;
    void Impact() override;
    void CleanUp() override;
    bool InValidCollision(const Collider& ownCollider, const Collider& otherCollider) override;
    float DealDamage(IHasHealthHandler& unit) override;
    void PostCollisionDetected() override { state = ProjectileState::FLYING; }
    void ReturnToPool() override;
    void PoolingSetup(float hitPoints, bool isFlyingLow) override;

protected:
    void OnShooterDeath() override;
    void OnAltitudeChange(ALTITUDE* newAltitude) override { AdjustFlamethrowerSize(newAltitude); }

private:
    void EffectPlayToggle(bool play);
    void StretchGraphic(float length);

    float emissionVelocityY = 5;
    float extendDuration = 0.8f;            // twice the seconds in which the stream grows
    bool resetDamageTimer = false;
};

} // namespace Vask
