#pragma once

namespace engine {

/// Moves a value to another one at a constant speed.
class Fade {
public:
    /// If `seconds` is 0, the value changes at once, and the next Advance returns true.
    void Start(float& value, float to, float seconds) {
        target = to;
        left = seconds > 0 ? seconds : 0;
        if (left == 0) value = to;
        isRunning = true;
    }
    void Stop() { isRunning = false; }
    bool IsRunning() const { return isRunning; }

    /// Returns true if the value has just arrived.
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
