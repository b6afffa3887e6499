#pragma once

#include "core/Singleton.h"

#include <map>

namespace Vask {

/// Timers that follow the gameplay's clock, each at a speed of its own. They are known by numbers, and number 0 always exists.
class Timer : public Singleton<Timer> {
public:
    /// Creates a timer and starts it. Throws if the number is taken; the calls below throw for a number without a timer.
    void Create(int id, float speed);
    void SetRunning(int id, bool run);
    float GetTime(int id) const;
    void ResetTimer(int id, float setTo);

    void OnCreate() override;
    void UpdateMe() override;

private:
    struct TimerData {
        float time = 0;
        float speed = 1;
        bool isRunning = true;
    };
    std::map<int, TimerData> timers;
};

} // namespace Vask
