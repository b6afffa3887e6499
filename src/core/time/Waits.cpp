/*
 * Builds waits that subtract each frame's time from a captured remainder and end once it reaches
 * zero or less.
 */
#include "core/time/Waits.h"

#include "engine/object/Time.h"

namespace Vask {

engine::Wait WaitOn(const VaskTimeInformation& clock, float seconds) {
    return WaitOn(clock, seconds, [] { return false; });
}

float MenuDeltaTime() { return engine::Time::deltaTime > 0 ? engine::Time::deltaTime : VaskTime::generalUITimeInfo.deltaTime; }

engine::Wait WaitInMenu(float seconds) {
    if (!(seconds > 0)) return {};
    return Until([seconds]() mutable { return (seconds -= MenuDeltaTime()) <= 0; });
}

engine::Wait Tween::Next() {
    // Tested before time advances, so the loop still gets one pass with Part() at exactly 1.
    isOver = !(time < seconds);
    if (isOver) return {};
    return Until([this] {
        time += clock ? clock->deltaTime : MenuDeltaTime();
        return true;
    });
}

} // namespace Vask
