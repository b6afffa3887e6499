#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/InputTypes.h"
#include "engine/base/Curve.h"

namespace Vask {

/// How a player's aircraft answers to each way of steering.
class MotionSettings : public Component {
public:
    /// The curves run over how far the player steers, 0 to 1.
    struct MotionValues {
        float MaxSpeedModifier = 1;
        engine::Curve SpeedCurve = engine::Curve::EaseInOut();
        engine::Curve AccelerationCurve = engine::Curve::EaseInOut();
        float BaseAcceleration = 1;             // units a second, in a second
        float Deacceleration = 0;               // likewise, while nobody steers
        float MissingInputFactor = 0;           // what is left in each frame of the last steering once it has ended
        float AngleDrag = 2;                    // acceleration that a full turn costs
    };

    MotionValues KeyboardDPad;
    MotionValues Touch;
    MotionValues VirtualJoystick;
    MotionValues Mouse;
    MotionValues GamepadDefault;                // and for all that has none of its own

    const MotionValues& For(PlayerInputType type) const;
};

} // namespace Vask
