#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

class HUDManager;

/// On the same object as the HUDManager: what its pause button does.
class HUDButtonHandler : public Component {
public:
    void SetupDefaultButtonCalls(HUDManager& hudManager);
    void OnPauseButton();
};

} // namespace Vask
