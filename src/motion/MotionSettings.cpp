#include "motion/MotionSettings.h"

#include "engine/object/Fields.h"

namespace Vask {

using MotionValues = MotionSettings::MotionValues;
FIELDS(MotionValues, void, MaxSpeedModifier, SpeedCurve, AccelerationCurve, BaseAcceleration, Deacceleration, MissingInputFactor,
       AngleDrag)
FIELDS(MotionSettings, Component, Touch, VirtualJoystick, KeyboardDPad, GamepadDefault)

} // namespace Vask
