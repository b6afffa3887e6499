#pragma once

namespace engine {

/// A value on its way to another in a straight line.
class Fade {
public:
    /// Without time it arrives at once, and the next Advance says so.
    void Start(float& value, float to, float seconds) {
        target = to;
        left = seconds > 0 ? seconds : 0;
        if (left == 0) value = to;
        isRunning = true;
    }
    void Stop() { isRunning = false; }
    bool IsRunning() const { return isRunning; }

    /// True when it has just arrived.
    bool Advance(float& value, float seconds) {
        if (!isRunning) return false;
        if (seconds < left - 0.0001f) {
            value += (target - value) * seconds / left;
            left -= seconds;
            return false;
        }
        value = target;
        isRunning = false;
        return true;
    }

private:
    float target = 0;
    float left = 0;         // seconds
    bool isRunning = false;
};

} // namespace engine
