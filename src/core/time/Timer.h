#pragma once

#include "core/Singleton.h"

#include <map>

namespace Vask {

/// Counters of play time, each at a speed of its own, known by numbers. Number 0 is always there.
class Timer : public Singleton<Timer> {
public:
    /// It runs from now on. These throw for a number that is taken, or that nobody has created.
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
