#pragma once

#include "core/Singleton.h"

namespace Vask {

/// The hub of the main menu, there while its scene is open.
class MainMenuController : public Singleton<MainMenuController> {
public:
    bool m_BlockInput = false;
    bool m_OverwriteBackHandling = false;       // the back button belongs to what lies over the menu
};

} // namespace Vask
