#pragma once

#include "motion/motions/BaseMotionBehaviour.h"

namespace Vask {

class Aircraft;
class VaskTimeInformation;

/// Pushes an aircraft away after a hit whose debuff has a `knockStrength`, and sends it back into its formation.
class KnockBackMotion : public BaseMotionBehaviour {
public:
    KnockBackMotion(Aircraft* aircraft, float strength, Vec2 direction, VaskTimeInformation* timeRef);

    void UpdateBaseMotion() override;
    Vec3 GetPosition() override;
    float GetRotation() override { return absoluteRotation; }
    void Reset() override;

private:
    void KnockBackCleanUpForAircrafts();

    Ref<Aircraft> aircraft;
    float strengthMultiplier;
    Vec3 direction;
    VaskTimeInformation* timeRef;
    float absoluteRotation;             // the aircraft's rotation before the hit
    Vec3 absolutePosition;
    float timer = 0;
};

} // namespace Vask
