/*
 * Hands out stopwatches and keeps a share of each, so that VaskTime::SetPause can stop and restart
 * them all. A stopwatch adds up its finished stretches in one number and measures the running
 * stretch against the engine's real time.
 */
#include "core/time/VaskStopwatchManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(VaskStopwatchManager, UpdateBaseMono)

VaskStopwatch::VaskStopwatch(bool start) : ID(VaskStopwatchManager::Instance()->NextID()) {
    if (start) Start(false);
}

void VaskStopwatch::Start(bool reset) {
    if (reset) Reset();
    // Only for a stopped stopwatch: a new start time on a running one would drop the seconds since
    // the last start.
    if (!isRunning) startedAt = engine::Time::realTime;
    isRunning = true;
}

double VaskStopwatch::Stop() {
    // Must come before isRunning is cleared, because TotalSeconds adds the current stretch only
    // while running.
    counted = TotalSeconds();
    isRunning = false;
    return counted;
}

double VaskStopwatch::Reset() {
    double elapsed = Stop();
    counted = 0;
    return elapsed;
}

double VaskStopwatch::TotalSeconds() const { return isRunning ? counted + engine::Time::realTime - startedAt : counted; }

std::shared_ptr<VaskStopwatch> VaskStopwatchManager::GetNewStopwatch(bool start) {
    return m_Stopwatches.emplace_back(std::make_shared<VaskStopwatch>(start));
}

std::shared_ptr<VaskStopwatch> VaskStopwatchManager::GetStopwatchByID(int id) const {
    for (const auto& stopwatch : m_Stopwatches)
        if (stopwatch->ID == id) return stopwatch;
    return nullptr;
}

void VaskStopwatchManager::PauseAllStopwatches() {
    for (const auto& stopwatch : m_Stopwatches) stopwatch->Stop();
}

void VaskStopwatchManager::ContinueAllStopwatches() {
    for (const auto& stopwatch : m_Stopwatches) stopwatch->Start(false);
}

} // namespace Vask
