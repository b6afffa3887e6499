#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class ControlTextsHandler;

/// The level behind a screen that also opens in the main menu, where there is none.
namespace LevelBehind {

/// Null in the main menu.
Ref<ControlTextsHandler> Prompts();
/// Whether the level shows its results or the game over screen.
bool IsAtItsEnd();
void HideFrame();
/// Shows the end screen's frame and prompts again.
void BringEndScreenBack();

} // namespace LevelBehind

} // namespace Vask
