#pragma once

#include "weapons/shots/Projectile.h"

namespace Vask {

class Aircraft;
class PlayerInput;

/// A beam or a flame: it hangs below its weapon, grows, burns for the record's `specialDuration`, and fades. A player's
/// ends when the fire button goes up, unless the record says `fixedDuration`.
class AttachedShot : public Projectile {
public:
    bool resetTilting = true;               // it lies flat however its shooter banks

    /// Returns it to the pool at once.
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
    /// Lets its weapon fire again soon.
    void ShortenReload(bool withPrewarm) const;

    float activeDuration = 0;               // seconds
    float damageTimer = 0;                  // seconds since it has hurt anybody
    bool isOut = false;                     // from its launch to its return
    bool normalReturn = false;              // nothing has cut it short
    Ref<PlayerInput> playerControlReference;        // whose fire button keeps it alive

private:
    Ref<Aircraft> listenedTo;
};

} // namespace Vask
