#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Passes the events of the satellite's animation clips on to the boss. Must be on the same object as the clips' animator.
class SateliteAnimatorHelper : public Component {
public:
    void PanelsReady();
    void GunUnfolded();
    void PlayWingFlipSound();
};

} // namespace Vask
