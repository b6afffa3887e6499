#pragma once

#include <string>
#include <vector>

namespace Vask {

/// Times the steps of a long task, and reports them in the log. It uses the machine's clock, so that a step that blocks is seen, too.
class StepStopwatch {
public:
    struct Step {
        std::string Name;
        double Start;       // seconds
        double End;         // the same as Start while the step lasts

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
