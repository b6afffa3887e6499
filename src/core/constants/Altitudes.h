#pragma once

namespace Vask::GameConstants::Camera {

// The scale at which things are shown at the three altitudes.
inline constexpr float HIGH = 1;
inline constexpr float MIDDLE = 0.7f;
inline constexpr float LOW = 0.5f;

} // namespace Vask::GameConstants::Camera
