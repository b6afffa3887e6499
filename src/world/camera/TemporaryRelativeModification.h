#pragma once

#include <cstdint>

namespace Vask {

/// A factor on a value that comes, stays and goes. Several may work on the same value: each takes back only its own.
class TemporaryRelativeModification {
public:
    /// Seconds.
    TemporaryRelativeModification(float targetModification, float durationChange, float durationStay, float durationReset);

    /// True when it is over, in the call after it has taken back the last of its factor.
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
