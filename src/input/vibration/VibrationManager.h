#pragma once

#include "core/types/EngineTypes.h"
#include "core/types/InputTypes.h"
#include "database/VibrationCurve.h"
#include "engine/base/Static.h"
#include "input/vibration/VibrationKey.h"

namespace Vask {

class Collider;

/// Makes pads rumble.
class VibrationManager {
public:
    /// On all players' pads, with a curve for each side.
    static void PlayVibration(VibrationType /*type*/, const VibrationCurve& /*left*/, const VibrationCurve& /*right*/) {}

    /// Of everything: 0 for none, 1 for all.
    static void SetVibrationStrength(float newStrength) { strength = newStrength; }
    static float VibrationStrength() { return strength; }
    /// Whatever plays stands still, and goes on afterwards.
    static void TogglePaused(bool newPaused) { paused = newPaused; }

    /// What the pad in a slot is to do in this frame.
    static VibrationKey GetValue(int /*playerIndex*/) { return {}; }
    /// A player rams something, and feels from which side.
    static void PlayCollisionVibration(const Collider& /*player*/, const Collider& /*other*/) {}
    /// A shot hits a player, who feels from which side.
    static void PlayProjectileVibration(Vec3 /*projectilePosition*/, const Collider& /*projectile*/, const Collider& /*player*/) {}

private:
    static inline engine::Static<float> strength = 1.0f;
    static inline engine::Static<bool> paused = false;
};

} // namespace Vask
