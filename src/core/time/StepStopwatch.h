#pragma once

#include <string>
#include <vector>

namespace Vask {

/// Times the steps of a long task by the game's clock, and tells them in the log.
class StepStopwatch {
public:
    struct Step {
        std::string Name;
        double Start;       // real seconds since the start of the game
        double End;         // as Start while it is open

        double Duration() const { return End - Start; }
    };

    explicit StepStopwatch(std::string name) : name(std::move(name)) {}

    /// Ends the step before.
    void BeginStep(std::string stepName);
    void EndStep();
    void Reset() { steps.clear(); }
    void DumpToLog() const;

    const std::string& Name() const { return name; }
    const std::vector<Step>& Steps() const { return steps; }

private:
    std::string name;
    std::vector<Step> steps;
};

} // namespace Vask
