#pragma once

#include "frontend/widgets/CanvasManager.h"

namespace Vask {

/// What the player has achieved. So far it is empty.
class AchievementScreenManager : public CanvasManager {
public:
    void OpenSystemAchievementScreen() {}
};

} // namespace Vask
