/*
 * Keeps numbered counters and adds the gameplay clock's frame time to each running one, multiplied
 * by its speed.
 */
#include "core/time/Timer.h"

#include "core/time/VaskTime.h"
#include "engine/base/Text.h"
#include "engine/object/Fields.h"

#include <stdexcept>

namespace Vask {

FIELDS(Timer, UpdateBaseMono)

void Timer::OnCreate() {
    Singleton::OnCreate();
    if (timers.empty()) Create(0, 5);
}

void Timer::Create(int id, float speed) {
    // try_emplace leaves an existing timer untouched and reports false, which leads to the
    // exception.
    if (!timers.try_emplace(id, TimerData{.speed = speed}).second)
        throw std::invalid_argument(engine::ToText("There is a timer ", id, " already"));
}

void Timer::SetRunning(int id, bool run) { timers.at(id).isRunning = run; }
float Timer::GetTime(int id) const { return timers.at(id).time; }
void Timer::ResetTimer(int id, float setTo) { timers.at(id).time = setTo; }

void Timer::UpdateMe() {
    // At speed 5, a frame of 0.02 seconds adds 0.1.
    for (auto& [id, timer] : timers)
        if (timer.isRunning) timer.time += VaskTime::gameplayAndFX.deltaTime * timer.speed;
}

} // namespace Vask
