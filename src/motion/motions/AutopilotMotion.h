#pragma once

#include "engine/object/Event.h"
#include "motion/motions/BasicFlightMotion.h"

namespace Vask {

/// Flies a unit to a place. Meanwhile neither its player nor its other motions move it.
class AutopilotMotion : public BaseMotionBehaviour {
public:
    struct Flight {
        Vec2 target{0};
        float duration = -1;                    // seconds; -1 as fast as the unit flies, 0 at once
        float speedMod = 1;
        bool isInstant = false;                 // the unit jumps to the target, whatever the duration
        bool holdPositionAtTheEnd = false;      // until ReleaseMotion; ignored if the duration is 0
        bool pauseCamFocus = false;             // the camera does not follow the unit meanwhile
    };

    AutopilotMotion(IHasMotion* movingObject, const Flight& flight);
    ~AutopilotMotion() override { ReleaseCamera(); }

    engine::Event<> onPositionReached;

    /// Begins a flight with a duration anew, from this position. Any other flight goes on from where the unit is.
    void Restart(Vec3 startPosition);
    void ReleaseMotion();

    void UpdateBaseMotion() override;
    Vec3 GetPosition() override { return newPosition; }
    float GetRotation() override;

private:
    void ReleaseCamera();
    Vec2 Approach(Vec2 position);

    Ref<IHasMotion> movingObject;
    Flight flight;
    bool holdsCameraFocus = false;
    Vec2 startPosition;
    Vec2 currentSpeed{0};
    Vec3 newPosition;
    float timer = 0;
};

} // namespace Vask
