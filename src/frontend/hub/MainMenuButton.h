#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// What a button calls that leads out of a level.
class MainMenuButton : public Component {
public:
    void OpenMainMenu();
};

} // namespace Vask
