#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/InputTypes.h"
#include "engine/base/Curve.h"

namespace Vask {

/// How a player's aircraft answers to each way of steering.
class MotionSettings : public Component {
public:
    /// The curves depend on how far the player steers, from 0 to 1.
    struct MotionValues {
        float MaxSpeedModifier = 1;
        engine::Curve SpeedCurve = engine::Curve::EaseInOut();
        engine::Curve AccelerationCurve = engine::Curve::EaseInOut();
        float BaseAcceleration = 1;             // units a second, gained every second; PlayerMotion multiplies it by 1.5 or 2
        float Deacceleration = 0;               // speed lost every second while only a boss's ForceField moves the aircraft
        float MissingInputFactor = 0;           // fraction of the last steering that remains after a frame without input
        float AngleDrag = 2;                    // speed lost every second while the steering reverses; less in smaller turns
    };

    MotionValues KeyboardDPad;
    MotionValues Touch;
    MotionValues VirtualJoystick;
    MotionValues Mouse;
    MotionValues GamepadDefault;                // also used while the player does not steer

    const MotionValues& For(PlayerInputType type) const;
};

} // namespace Vask
