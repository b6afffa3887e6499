#pragma once

#include "core/time/VaskTime.h"

namespace Vask {

/// For `co_await`: waits for some seconds on one of the game's clocks, or until `isOver` returns true. 0 seconds do not wait at all.
template<class Condition>
engine::Wait WaitOn(const VaskTimeInformation& clock, float seconds, Condition isOver) {
    if (!(seconds > 0) || isOver()) return {};
    return Until([clock = &clock, seconds, isOver]() mutable { return (seconds -= clock->deltaTime) <= 0 || isOver(); });
}
engine::Wait WaitOn(const VaskTimeInformation& clock, float seconds);

/// Returns the seconds of this frame for menus: the engine's, or real seconds while a paused level stops the engine's time.
float MenuDeltaTime();
engine::Wait WaitInMenu(float seconds);

/// A change over some seconds on a clock. The loop runs at once with 0, then in every frame, the last time with exactly 1:
///
///     for (Tween fade(VaskTime::gameUITimeInfo, 0.5f); fade; co_await fade.Next()) group->alpha = fade.Part();
class Tween {
public:
    Tween(const VaskTimeInformation& clock, float seconds) : clock(&clock), seconds(seconds) {}
    /// Advances by `MenuDeltaTime`.
    static Tween InMenu(float seconds) { return Tween(seconds); }

    explicit operator bool() const { return !isOver; }
    engine::Wait Next();

    /// Returns the part of the time that has passed, from 0 to 1.
    float Part() const { return time < seconds ? time / seconds : 1; }

private:
    explicit Tween(float seconds) : seconds(seconds) {}

    const VaskTimeInformation* clock = nullptr;
    float seconds;
    float time = 0;
    bool isOver = false;
};

} // namespace Vask
