#pragma once

#include "weapons/shots/Projectile.h"

namespace Vask {

class Aircraft;
class PlayerInput;

/// A beam or a flame. It is attached to its weapon, grows, burns for the `specialDuration` of the weapon's record, and fades. A
/// player's beam ends when the player lets go of the fire button, unless the record has `fixedDuration`.
class AttachedShot : public Projectile {
public:
    bool resetTilting = true;               // the shot stays flat even while its shooter tilts

    /// Returns the shot to the pool at once.
    void InstantRemoval();

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    void ReturnToPool() override;
    void PoolingSetup(float hitPoints, bool isFlyingLow) override;
    void OnDeactivated() override;

protected:
    /// Has OnShooterDeath called when this aircraft dies, and OnAltitudeChange when the squad changes its altitude.
    void ListenTo(Aircraft& aircraft);
    virtual void OnShooterDeath() = 0;
    virtual void OnAltitudeChange(ALTITUDE* newAltitude) = 0;

    /// Starts the fade. What that looks like is up to the derived class.
    void BeginFade();
    void FollowMuzzle();
    void LieFlat();
    /// Lets the weapon fire again soon.
    void ShortenReload(bool withPrewarm) const;

    float activeDuration = 0;               // seconds
    float damageTimer = 0;                  // seconds since the shot last hurt a unit
    bool isOut = false;                     // true from the launch until the return to the pool
    bool normalReturn = false;              // nothing has ended the shot early
    Ref<PlayerInput> playerControlReference;        // the player whose fire button keeps the shot going, or null

private:
    Ref<Aircraft> listenedTo;
};

} // namespace Vask
