#pragma once

#include "core/Singleton.h"

#include <memory>
#include <vector>

namespace Vask {

/// Counts real seconds, and stands still in a pause with all others.
class VaskStopwatch {
public:
    explicit VaskStopwatch(bool start);

    const int ID;

    void Start(bool reset);
    /// Both give the elapsed seconds.
    double Stop();
    double Reset();
    double TotalSeconds() const;
    double TotalMinutes() const { return TotalSeconds() / 60; }

private:
    double counted = 0;         // up to the last stop
    double startedAt = 0;
    bool isRunning = false;
};

class VaskStopwatchManager : public Singleton<VaskStopwatchManager> {
public:
    std::shared_ptr<VaskStopwatch> GetNewStopwatch(bool start);
    /// None when there is no such number.
    std::shared_ptr<VaskStopwatch> GetStopwatchByID(int id) const;
    void PauseAllStopwatches();
    /// Also those that their owners had stopped before the pause.
    void ContinueAllStopwatches();

    int NextID() { return m_CurID++; }

private:
    std::vector<std::shared_ptr<VaskStopwatch>> m_Stopwatches;
    int m_CurID = 0;
};

} // namespace Vask
