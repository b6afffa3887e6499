#pragma once

#include "engine/base/Math.h"

namespace Vask {

/// Makes a boss angry when a phase takes long. The rage is 0 for a while, then it rises to 1. Times are seconds.
class EnrageModule {
public:
    explicit EnrageModule(float startTime = 0, float maxTime = 0) : enrageStartTime(startTime), enrageMaxTime(maxTime) {}

    /// Advances the rage by a frame, and returns it. Call it in every frame of the phase.
    float UpdateEnragedFactor(float deltaTime) {
        enrageTimer += deltaTime;
        if (isEnraged) return currentEnragedFactor = enrageTimer < enrageMaxTime ? enrageTimer / enrageMaxTime : 1;
        isEnraged = enrageTimer >= enrageStartTime;
        if (isEnraged) enrageTimer = 0;
        return currentEnragedFactor = 0;
    }
    float GetCurrentEnragedFactor() const { return currentEnragedFactor; }
    /// Returns a value between these two: `calm` without rage, `enraged` at full rage.
    float Between(float calm, float enraged) const { return engine::Lerp(calm, enraged, currentEnragedFactor); }
    bool IsEnraged() const { return isEnraged; }

    void Reset(float newStartTime, float newMaxTime) { *this = EnrageModule(newStartTime, newMaxTime); }
    /// Restarts the calm or the rise, whichever is running; with `resetEnrageState` always the calm.
    void Reset(bool resetEnrageState) {
        enrageTimer = 0;
        isEnraged &= !resetEnrageState;
    }

private:
    float enrageStartTime, enrageMaxTime;       // how long the calm lasts, and the rise after it
    float enrageTimer = 0;                      // since the calm or the rise began
    float currentEnragedFactor = 0;
    bool isEnraged = false;
};

} // namespace Vask
