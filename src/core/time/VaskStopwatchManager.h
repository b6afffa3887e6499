#pragma once

#include "core/Singleton.h"

#include <memory>
#include <vector>

namespace Vask {

/// Counts real seconds, but stands still in a pause.
class VaskStopwatch {
public:
    explicit VaskStopwatch(bool start);

    const int ID;

    void Start(bool reset);
    /// Stop and Reset both stop the stopwatch, and return the seconds that it has counted. Reset also sets it back to 0.
    double Stop();
    double Reset();
    double TotalSeconds() const;
    double TotalMinutes() const { return TotalSeconds() / 60; }

private:
    double counted = 0;         // seconds up to the last stop
    double startedAt = 0;
    bool isRunning = false;
};

class VaskStopwatchManager : public Singleton<VaskStopwatchManager> {
public:
    std::shared_ptr<VaskStopwatch> GetNewStopwatch(bool start);
    /// Returns null if no stopwatch has this ID.
    std::shared_ptr<VaskStopwatch> GetStopwatchByID(int id) const;
    void PauseAllStopwatches();
    /// Starts all stopwatches, even those that their owners had stopped before the pause.
    void ContinueAllStopwatches();

    int NextID() { return m_CurID++; }

private:
    std::vector<std::shared_ptr<VaskStopwatch>> m_Stopwatches;
    int m_CurID = 0;
};

} // namespace Vask
