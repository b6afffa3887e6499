#pragma once

#include "engine/base/Static.h"

namespace Vask {

/// Makes pads rumble.
class VibrationManager {
public:
    /// Of everything: 0 for none, 1 for all.
    static void SetVibrationStrength(float newStrength) { strength = newStrength; }
    static float VibrationStrength() { return strength; }

private:
    static inline engine::Static<float> strength = 1.0f;
};

} // namespace Vask
