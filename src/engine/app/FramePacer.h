#pragma once

#include <optional>

namespace engine {

/// How many steps of the game a picture is worth, so that the game runs at the same speed on every display.
class FramePacer {
public:
    static constexpr int mostSteps = 4;

    /// Pictures that the display shows in a second, 0 when nobody knows.
    void SetRate(int rate);
    /// Such a display would show some steps longer than others: let pictures lie between the last two.
    bool IsBetween() const { return isBetween; }
    /// How far from the step before to the last one.
    float Part() const { return float(owed / step); }

    /// Call it for every picture with the time in seconds. None: there is nothing new to show yet.
    std::optional<int> StepsUntil(double now);
    /// The time since the last picture went into loading; the next one is an ordinary step.
    void Forget() { isFirst = true; }

private:
    static constexpr double step = 1.0 / 60;

    int rate = 0;
    bool isBetween = false;
    bool isFirst = true;
    double last = 0;
    double owed = 0;        // seconds that no step has covered yet
};

} // namespace engine
