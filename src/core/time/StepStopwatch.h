#pragma once

#include <string>
#include <vector>

namespace Vask {

/// Times the steps of a long task, and logs them. Uses the machine's clock, so that steps that block the game are timed, too.
class StepStopwatch {
public:
    struct Step {
        std::string Name;
        double Start;       // seconds on the machine's clock
        double End;         // seconds on the machine's clock; the same as Start while the step lasts

        double Duration() const { return End - Start; }
    };

    explicit StepStopwatch(std::string name) : name(std::move(name)) {}

    /// Also ends the step before.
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
