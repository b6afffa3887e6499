#pragma once

#include <cstdint>

namespace Vask {

/// Multiplies a value by a factor that changes from 1 to its target, stays there for a while, and changes back to 1. Several
/// modifications can work on the same value, because each takes back only its own factor.
class TemporaryRelativeModification {
public:
    /// Durations are seconds.
    TemporaryRelativeModification(float targetModification, float durationChange, float durationStay, float durationReset);

    /// Applies the current factor. Returns true once the modification is over, which is one call after the factor is back at 1.
    bool Update(float deltaTime, float& currentValue);

private:
    enum class Status : std::uint8_t { CHANGING, STAYING, RESETING, FINISH };

    void Apply(float modification, float& currentValue);
    void GoOnWith(Status next, float afterSeconds);

    float targetModification;
    float durationChange;
    float durationStay;
    float durationForReset;
    float timer = 0;
    float currentModification = 1;
    Status status = Status::CHANGING;
};

} // namespace Vask
