#pragma once

#include "weapons/shots/Projectile.h"

namespace Vask {

class Aircraft;
class PlayerInput;

/// A beam or a flame. It is attached to its weapon, grows, burns for the `specialDuration` of the weapon's record, and fades. A
/// player's shot also ends when the player lets go of the fire button, unless the record has `fixedDuration`.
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
    /// Lets the weapon fire again in 0.2 s; with `withPrewarm`, after the warning before a shot if that takes longer.
    void ShortenReload(bool withPrewarm) const;

    float activeDuration = 0;               // seconds that the shot burns once it is fully grown
    float damageTimer = 0;                  // seconds since the last damage; a flame hurts again after 0.1 s, a beam after 0.03 s
    bool isOut = false;                     // true from the launch until the return to the pool
    bool normalReturn = false;              // false once the shot must vanish without a fade
    Ref<PlayerInput> playerControlReference;        // the player whose fire button keeps the shot going, or null

private:
    Ref<Aircraft> listenedTo;
};

} // namespace Vask
