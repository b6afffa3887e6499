#pragma once

#include "core/InitializableBehaviour.h"

namespace Vask {

class HUD_LevelProgress;

/// What lies over a level: bars, numbers and buttons.
class HUDManager : public InitializableBehaviour<> {
public:
    Ref<HUD_LevelProgress> levelProgressHUD;

protected:
    Routine InitializeInternalAsync() override { co_return; }
};

} // namespace Vask
