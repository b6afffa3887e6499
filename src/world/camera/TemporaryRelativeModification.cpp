/*
 * Runs one modification as a small state machine that passes through its four states in order,
 * driven by the caller's Update calls. Each state has its own timer, and Apply swaps the old
 * factor for the new one.
 */
#include "world/camera/TemporaryRelativeModification.h"

#include "engine/base/Math.h"

#include <algorithm>

namespace Vask {

TemporaryRelativeModification::TemporaryRelativeModification(float targetModification, float durationChange, float durationStay,
                                                             float durationReset)
    : targetModification(targetModification), durationChange(std::max(0.0f, durationChange)),
      durationStay(std::max(0.0f, durationStay)), durationForReset(std::max(0.0f, durationReset)) {}

bool TemporaryRelativeModification::Update(float deltaTime, float& currentValue) {
    timer += deltaTime;
    switch (status) {
        case Status::CHANGING:
            // A duration of 0 jumps straight to the target, which also avoids a division by zero.
            Apply(durationChange > 0 ? engine::Lerp(1, targetModification, timer / durationChange) : targetModification, currentValue);
            GoOnWith(Status::STAYING, durationChange);
            break;
        case Status::STAYING:
            GoOnWith(Status::RESETING, durationStay);
            break;
        case Status::RESETING:
            Apply(durationForReset > 0 ? engine::Lerp(targetModification, 1, timer / durationForReset) : 1, currentValue);
            GoOnWith(Status::FINISH, durationForReset);
            break;
        case Status::FINISH:
            return true;
    }
    return false;
}

void TemporaryRelativeModification::Apply(float modification, float& currentValue) {
    // Going from factor 1.25 to 1.5 turns 50 into 50 / 1.25 * 1.5 = 60. The target must not be 0,
    // because the next call divides by it.
    currentValue = currentValue / currentModification * modification;
    currentModification = modification;
}

void TemporaryRelativeModification::GoOnWith(Status next, float afterSeconds) {
    if (timer < afterSeconds) return;
    status = next;
    timer = 0;
}

} // namespace Vask
