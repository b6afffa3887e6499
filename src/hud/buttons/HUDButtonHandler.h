#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class HUDManager;

/// Lets the HUD's pause button pause the game. Belongs on the same object as the HUDManager.
class HUDButtonHandler : public Component {
public:
    void SetupDefaultButtonCalls(HUDManager& hudManager);
    void OnPauseButton();
};

} // namespace Vask
