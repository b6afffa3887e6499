#pragma once

#include "core/update/UpdateBase.h"

namespace Vask {

/// Makes a propeller look as if it turned: its width swings.
class RotorAnimator : public UpdateBaseMono {
public:
    Vec3 scaleVector{1};

    void OnCreate() override;
    void UpdateMe() override;

private:
    bool backwards = false;
};

} // namespace Vask
