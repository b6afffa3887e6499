#pragma once

#include "engine/base/Static.h"
#include "frontend/widgets/CanvasManager.h"

namespace Vask {

/// Where more players join. So far it is empty.
class MultiplayerScreenManager : public CanvasManager {
public:
    static inline engine::Static<bool> s_IsOpen = false;
};

} // namespace Vask
