/*
 * Turns a row's change of heading between frames into a bank angle, and spreads that over seven
 * slots as a size factor and a fore-and-aft offset. UpdateRelativeMotion writes size and offset
 * straight to the aircraft, while the bank itself leaves through GetDeltaRotation. Heading and
 * size factors of the last frame are kept, because an update works from the difference to them.
 */
#include "motion/formations/SubformationTiltMotion.h"

#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "motion/formations/SubFormation.h"
#include "units/aircraft/Aircraft.h"
#include "world/camera/ALTITUDE.h"

#include <cmath>

namespace Vask {

SubformationTiltMotion::SubformationTiltMotion(SubFormation* subFormation, float tiltSpeed)
    : subFormation(subFormation), tiltSpeed(tiltSpeed), last(subFormation->object->Angles().z) {
    scaling.fill(1);
}

// The size factors stay, since the aircraft still carry them and the next update divides by them.
void SubformationTiltMotion::Reset() {
    currentXMovementTilt = 0;
    last = subFormation->object->Angles().z;
}

void SubformationTiltMotion::UpdateRelativeMotion() {
    constexpr float maxTilt = 15, intoTurns = 20, maxScaleChange = 0.333f, maxFallback = 0.333f;
    const float step = subFormation->timeRef->deltaTime, altitudeScale = subFormation->altitude->scaleFactor;
    const float heading = subFormation->object->Angles().z;
    const float turn = engine::DeltaAngle(heading, std::exchange(last, heading));
    // A turn of 0.05 degrees in a frame already asks for the full bank: 0.05 * 15 * 20 = 15.
    const float target = VaskMath::Clamp(turn * maxTilt * intoTurns, -maxTilt, maxTilt);
    currentXMovementTilt = engine::MoveTowards(currentXMovementTilt, target, tiltSpeed * step);

    const float shift = std::sin(turn * engine::RadiansPerDegree) * altitudeScale;
    const auto& slots = subFormation->GetSlots();
    for (std::size_t i = 0; i < std::min(slots.size(), scaling.size()); ++i) {
        const float fromMiddle = float(i) - 3, side = fromMiddle > 0 ? 1 : -1;
        const float before = scaling[i];
        // Slot 3 is the middle and keeps its size. At a tilt of 15, slot 6 gets 1.333 and slot 0
        // gets 0.667.
        scaling[i] = 1 + side * maxScaleChange * currentXMovementTilt / maxTilt * std::abs(fromMiddle) / 3;
        Aircraft* aircraft = slots[i].Get();
        if (!aircraft || aircraft->alreadyDeadOrGone || !subFormation->Holds(aircraft)) continue;
        Vec3 place = aircraft->object->LocalPosition();
        place.y = engine::MoveTowards(place.y + shift * side, 0, step * altitudeScale);
        place.y = VaskMath::Clamp(place.y, -maxFallback * altitudeScale, maxFallback * altitudeScale);
        aircraft->object->SetLocalPosition(place);
        // The ratio takes off the old factor, so that other scaling of the aircraft is kept.
        aircraft->object->SetLocalScale(aircraft->object->LocalScale() * (scaling[i] / before));
    }
}

} // namespace Vask
