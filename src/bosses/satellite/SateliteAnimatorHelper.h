#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Beside the satellite's animators: its clips tell the boss how far they are.
class SateliteAnimatorHelper : public Component {
public:
    void PanelsReady();
    void GunUnfolded();
    void PlayWingFlipSound();
};

} // namespace Vask
