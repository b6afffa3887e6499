/*
 * Picks the set of motion values for an input type: keyboard and d-pad share one, and a type
 * without a case of its own gets the gamepad's. The result refers into the component, so it must
 * not outlive it.
 */
#include "motion/MotionSettings.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(MotionSettings::MotionValues, void, MaxSpeedModifier, SpeedCurve, AccelerationCurve, BaseAcceleration, Deacceleration,
       MissingInputFactor, AngleDrag)
FIELDS(MotionSettings, Component, KeyboardDPad, Touch, VirtualJoystick, Mouse, GamepadDefault)

const MotionSettings::MotionValues& MotionSettings::For(PlayerInputType type) const {
    switch (type) {
        case PlayerInputType::TOUCH: return Touch;
        case PlayerInputType::VIRTUAL_JOYSTICK: return VirtualJoystick;
        case PlayerInputType::MOUSE: return Mouse;
        case PlayerInputType::KEYBOARD:
        case PlayerInputType::DPAD: return KeyboardDPad;
        default: return GamepadDefault;
    }
}

} // namespace Vask
