#pragma once

#include "missions/Mission.h"

namespace Vask {

/// Get through without being seen.
class Mission_Stealth : public Mission {
public:
    bool isInStealthMode = false;

    void ToggleStealthMode(bool stealthmode, bool /*includeVisibility*/) { isInStealthMode = stealthmode; }
};

} // namespace Vask
