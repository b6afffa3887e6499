#pragma once

#include "core/types/ComponentTypes.h"

#include <optional>

namespace Vask {
class VirtualJoystick;
}

/// Where a player would put a finger, in pixels from the lower left corner.
namespace Vask::ScreenPlaces {

/// The middle of a widget; none outside of a canvas.
std::optional<Vec2> Of(const SceneObject& widget);
/// None while there is no fire button.
std::optional<Vec2> OfTrigger();
/// Below the place in the battle: the aircraft flies above the finger, so that a person sees it.
Vec2 ToSteerTo(Vec2 place);
/// To push the stick that way; from a length of 1 on, to its rim.
Vec2 OnStick(const VirtualJoystick& stick, Vec2 way);

} // namespace Vask::ScreenPlaces
