#pragma once

#include "frontend/widgets/CanvasManager.h"

namespace Vask {

/// The pilots' skill trees. So far it is empty.
class SkillScreenManager : public CanvasManager {
public:
    void InitializeSkillArea() {}
    /// Whether there is anything to reset.
    bool TryResetSkills() { return false; }
    void ClickSelectedSkill() {}
};

} // namespace Vask
