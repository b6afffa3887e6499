#pragma once

#include <optional>

namespace engine {

/// Tells how many steps of 1/60 s the game must take for each picture, so that it runs at the same speed on every display.
class FramePacer {
public:
    static constexpr int mostSteps = 4;

    /// Pictures that the display shows in a second; 0 if unknown.
    void SetRate(int rate);
    /// True for displays of other rates than 60 Hz. They would show some steps longer than others, so their pictures are
    /// interpolated between the last two steps.
    bool IsBetween() const { return isBetween; }
    /// Where the next picture lies between the last two steps: 0 is the older one, 1 the newer.
    float Part() const { return float(owed / step); }

    /// Returns how many steps to take for the next picture, or none if there is nothing new to show yet. `now` is in seconds.
    std::optional<int> StepsUntil(double now);
    /// Call it after loading, which takes long: the next picture gets a single step all the same.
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
