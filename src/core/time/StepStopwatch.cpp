/*
 * Records a list of timed steps and writes them to the log as a report. Beginning a step closes
 * the one before, but the last needs EndStep or Stop before DumpToLog, or it counts as 0 seconds.
 */
#include "core/time/StepStopwatch.h"

#include "engine/base/Log.h"

#include <chrono>

namespace Vask {

static double Now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

void StepStopwatch::BeginStep(std::string stepName) {
    EndStep();
    const double now = Now();
    // Equal start and end mark the step as open, which is what EndStep tests.
    steps.push_back({std::move(stepName), now, now});
}

void StepStopwatch::EndStep() {
    if (!steps.empty() && steps.back().Duration() == 0) steps.back().End = Now();
}

void StepStopwatch::DumpToLog() const {
    std::string report = engine::Format("===== Stopwatch '{0}' Report:\n", name);
    double total = 0;
    for (std::size_t i = 0; i < steps.size(); ++i) {
        report += engine::Format("[{0}/{1}] {2:00.000}s {3}\n", i + 1, steps.size(), steps[i].Duration(), steps[i].Name);
        total += steps[i].Duration();
    }
    report += engine::Format("Step Total: {0:00.000}s\n", total);
    // Runs from the first start to the last end, so gaps between steps count here but not in the
    // step total.
    report += engine::Format("Time Total: {0:00.000}s\n", steps.empty() ? 0 : steps.back().End - steps.front().Start);
    engine::LogInfo(report + "===== Report End");
}

} // namespace Vask
