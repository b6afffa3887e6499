#pragma once

#include "units/aircraft/Aircraft.h"

namespace Vask {

/// An aircraft that is nearly invisible, and lets shots pass through, until it is about to fire. If it never fires, it shows
/// itself now and then.
class StealthAircraft : public Aircraft {
public:
    float noStealthTimeAfterAttack = 3;     // seconds
    float stealthDuration = 3;              // seconds in hiding, for an aircraft that never fires
    bool useStealthMode = true;

    using Aircraft::Initialize;
    void Initialize(const AircraftSetup& setup) override;
    bool IsHidden() const { return useStealthMode && stealthModeOn; }
    bool InvalidCollision(const Collider& ownCollider, const Collider& otherCollider) const;

private:
    void RegisterCallbacks();
    bool NeverFires() const;
    void StartStealth();
    void EndStealth(float timeLeft);
    void StealthCheck(DamageInfo* record);
    void UpdateStealthState(Aircraft*);

    bool callbacksRegistered = false;
    bool stealthModeOn = true;
    bool noShooting = false;
    // While the aircraft is visible: seconds until it hides. While it is hidden, if it never fires: seconds since it hid.
    float noStealthTimer = 0;
    float noStealthDuration = 0;
    int stealthColorAction = -1;
};

} // namespace Vask
