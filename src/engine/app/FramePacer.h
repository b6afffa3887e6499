#pragma once

namespace engine {

/// How many steps of the game a picture is worth, so that the game runs at the same speed on every display.
class FramePacer {
public:
    static constexpr int mostSteps = 4;

    /// Call it for every picture with the time in seconds. 0: there is nothing new to show yet.
    int StepsUntil(double now);
    /// The time since the last picture went into loading; the next one is an ordinary step.
    void Forget() { isFirst = true; }

private:
    bool isFirst = true;
    double last = 0;
    double owed = 0;        // seconds that no step has covered yet
};

} // namespace engine
