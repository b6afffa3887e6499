#pragma once

#include "core/Singleton.h"

namespace Vask {

/// What lies over the picture of a level.
class ScreenEffects : public Singleton<ScreenEffects> {
public:
    void HideWarningMessage(bool instant);
};

} // namespace Vask
