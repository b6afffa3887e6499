#pragma once

#include "audio/SoundInstance.h"
#include "motion/motions/BasicFlightMotion.h"

namespace Vask {

class BloodLustHindrance;

/// Dashes from one random place on the battle area to the next. In a blood lust the dashes get wilder with the rage, and
/// stop once it is full.
class WingmanEnragedMotion : public BasicFlightMotion {
public:
    /// `extent` is how far from the middle of the battle area the aircraft dashes, sideways and vertically: 1 is nine tenths of
    /// the way to the edge. The engine sound, if any, revs at every dash. `bloodLust` may be null.
    WingmanEnragedMotion(IHasMotion* movingObject, Vec2 extent, SoundInstanceRef engineSound, BloodLustHindrance* bloodLust);

    void UpdateBaseMotion() override;

private:
    Vec2 GetRandomTarget() const;
    bool IsClearOfFriends(Vec2 target) const;
    void Accelerate(float rage);
    void Rest(float rage);
    void PitchSoundTest() const;

    Vec2 movementCenter;
    Vec2 enragedMovementSectorExtent;           // units to each side of movementCenter
    Vec2 currentTarget;
    float startScale;                           // scale of the altitude at which the motion began
    float currentSpeed;
    float waitForNewTargetTimer = 0.001f;       // seconds
    SoundInstanceRef engineSound;
    Ref<BloodLustHindrance> bloodLust;
};

} // namespace Vask
