#pragma once

#include "core/types/ComponentTypes.h"

#include <optional>

namespace Vask {
class VirtualJoystick;
}

/// Where a player would put a finger, in pixels from the lower left corner.
namespace Vask::ScreenPlaces {

/// Returns the middle of a widget, or none if it is on no canvas.
std::optional<Vec2> Of(const SceneObject& widget);
/// None while there is no fire button.
std::optional<Vec2> OfTrigger();
/// Returns where to touch so that the aircraft flies to `place`. That is below it, because a finger must not hide the aircraft.
Vec2 ToSteerTo(Vec2 place);
/// Returns where to push the stick for the direction `way`. A length of 1 or more leads to its rim.
Vec2 OnStick(const VirtualJoystick& stick, Vec2 way);

} // namespace Vask::ScreenPlaces
