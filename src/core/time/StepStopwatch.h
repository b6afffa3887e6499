#pragma once

#include <string>
#include <vector>

namespace Vask {

/// Times the steps of a long task, and tells them in the log. The machine's clock counts, so a step that blocks is seen too.
class StepStopwatch {
public:
    struct Step {
        std::string Name;
        double Start;       // seconds
        double End;         // as Start while it is open

        double Duration() const { return End - Start; }
    };

    explicit StepStopwatch(std::string name) : name(std::move(name)) {}

    /// Ends the step before.
    void BeginStep(std::string stepName);
    void EndStep();
    void Stop() { EndStep(); }
    void Reset() { steps.clear(); }
    void DumpToLog() const;

    const std::string& Name() const { return name; }
    const std::vector<Step>& Steps() const { return steps; }

private:
    std::string name;
    std::vector<Step> steps;
};

} // namespace Vask
