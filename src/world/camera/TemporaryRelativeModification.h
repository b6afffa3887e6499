#pragma once

#include <cstdint>

namespace Vask {

/// Multiplies a value for a while. Several can work on the same value, because each takes back only its own factor.
class TemporaryRelativeModification {
public:
    /// Durations are seconds.
    TemporaryRelativeModification(float targetModification, float durationChange, float durationStay, float durationReset);

    /// Returns true when it is over, one call after the factor is back at 1.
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
