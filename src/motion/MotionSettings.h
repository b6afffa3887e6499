#pragma once

#include "core/ComponentTypes.h"
#include "engine/base/Curve.h"

namespace Vask {

/// How players' aircraft answer to each way of steering.
class MotionSettings : public Component {
public:
    struct MotionValues {
        float MaxSpeedModifier = 1;
        // By how far the player steers, from 0 to 1.
        engine::Curve SpeedCurve = engine::Curve::EaseInOut();
        engine::Curve AccelerationCurve = engine::Curve::EaseInOut();
        float BaseAcceleration = 1;             // speed gained in a second
        float Deacceleration = 0;               // speed lost in a second while nobody steers
        float MissingInputFactor = 0;           // what of the last steering goes on in the next frame, while nobody steers
        float AngleDrag = 2;                    // speed lost in a second of turning right round
    };

    MotionValues Touch;
    MotionValues VirtualJoystick;
    MotionValues KeyboardDPad;
    MotionValues GamepadDefault;                // whatever else there is
};

} // namespace Vask
