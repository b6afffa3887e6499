#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class HUDManager;

/// Beside the HUD manager: what its buttons do.
class HUDButtonHandler : public Component {
public:
    void SetupDefaultButtonCalls(HUDManager& hudManager);
    void OnPauseButton();
};

} // namespace Vask
