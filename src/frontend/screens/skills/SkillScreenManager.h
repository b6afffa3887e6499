#pragma once

#include "frontend/widgets/CanvasManager.h"

namespace Vask {

/// The pilots' skill trees. So far it is empty.
class SkillScreenManager : public CanvasManager {
public:
    // In a level: as little as a closed screen needs, and the rest before it first opens.
    void InitializeMinimal() { CanvasManager::Initialize(false, nullptr); }
    void TransitionOutMinimal() { CanvasManager::TransitionOut({}); }
    void InitializeFully() {}
    void InitializeSkillArea() {}
    /// Whether there is anything to reset.
    bool TryResetSkills() { return false; }
    void ClickSelectedSkill() {}

    void Tick() override;
};

} // namespace Vask
