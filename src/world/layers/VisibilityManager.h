#pragma once

#include "core/Singleton.h"

namespace Vask {

/// Tones down what hides the battle when several players look at one screen.
class VisibilityManager : public Singleton<VisibilityManager> {
public:
    void Initialize() {}
    /// Of shakes when somebody is hit.
    float GetShakeMod() const { return 1; }
};

} // namespace Vask
