#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Stands beside the satellite's animators, and passes the events of their clips on to the boss.
class SateliteAnimatorHelper : public Component {
public:
    void PanelsReady();
    void GunUnfolded();
    void PlayWingFlipSound();
};

} // namespace Vask
