#pragma once

#include "core/Singleton.h"

namespace Vask {

/// The hub of the main menu, there while its scene is open.
class MainMenuController : public Singleton<MainMenuController> {
public:
    bool m_BlockInput = false;
};

} // namespace Vask
