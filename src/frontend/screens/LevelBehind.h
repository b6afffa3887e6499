#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class ControlTextsHandler;

/// The level behind a screen that also opens in the main menu, where there is none.
namespace LevelBehind {

Ref<ControlTextsHandler> Prompts();
/// It shows its results, or that it is lost.
bool IsAtItsEnd();
void HideFrame();
/// With the frame of the end screen come its prompts.
void BringEndScreenBack();

} // namespace LevelBehind

} // namespace Vask
