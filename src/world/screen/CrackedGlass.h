#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace Vask {

class PlayerAircraft;

/// The pane in front of the battle, which cracks as the players lose health.
class CrackedGlass : public Component {
public:
    void InitializeGlassCrackSystem(const std::vector<PlayerAircraft*>& /*aircraft*/) {}
    void UpdateCracks() {}
    /// Whole again, for who has a new life.
    void OnRevivePlayer() {}
    void SetGlassCrackSystemAlpha(float /*newAlpha*/) {}
};

} // namespace Vask
