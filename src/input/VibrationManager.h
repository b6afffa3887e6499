#pragma once

#include "engine/base/Static.h"
#include "input/VibrationKey.h"

namespace Vask {

/// Makes pads rumble.
class VibrationManager {
public:
    /// Of everything: 0 for none, 1 for all.
    static void SetVibrationStrength(float newStrength) { strength = newStrength; }
    static float VibrationStrength() { return strength; }
    /// Whatever plays stands still, and goes on afterwards.
    static void TogglePaused(bool newPaused) { paused = newPaused; }

    /// What the pad in a slot is to do in this frame.
    static VibrationKey GetValue(int /*playerIndex*/) { return {}; }

private:
    static inline engine::Static<float> strength = 1.0f;
    static inline engine::Static<bool> paused = false;
};

} // namespace Vask
