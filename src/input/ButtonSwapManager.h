#pragma once

#include "engine/base/Static.h"

namespace Vask {

/// The pictures of buttons that prompts show. So far it only says that there are none to be shown.
class ButtonSwapManager {
public:
    static inline engine::Static<bool> s_HideButtons = true;
};

} // namespace Vask
