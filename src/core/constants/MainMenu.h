/*
 * Holds two compile-time numbers for the main menu's input.
 */
#pragma once

namespace Vask::GameConstants::MainMenu {

inline constexpr float INPUT_DELAY = 0.35f;
inline constexpr float DEADZONE = 0.7f;

} // namespace Vask::GameConstants::MainMenu
