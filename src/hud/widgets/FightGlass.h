#pragma once

namespace Vask {

/// The alpha of what lies over a fight: one reads it for a moment, then sees through it. Where nobody fights it stays solid.
float AlphaOverTheFight(float secondsShown, float least = 0.5f);

} // namespace Vask
