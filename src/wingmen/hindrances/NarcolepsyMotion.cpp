/*
 * Works out where a sleeping aircraft is in each update. It sinks once, then rests and sleepwalks
 * by turns at the lower edge. `tumblingTimer` serves two states: it drives the swings while
 * sinking and measures the pause while resting, so Rest sets it back to 0.
 */
#include "wingmen/hindrances/NarcolepsyMotion.h"

#include "engine/base/Random.h"
#include "units/aircraft/Aircraft.h"
#include "world/camera/BattleArea.h"

namespace Vask {

NarcolepsyMotion::NarcolepsyMotion(Aircraft& aircraft, Vec2 extent)
    : BasicFlightMotion(&aircraft, FACING::ANGLE, aircraft.object->LocalAngles().z + 90), extent(extent), radius(aircraft.radius()),
      tumblingCenter(aircraft.object->Position().x) {
    returnsGlobalPosition = true;
}

void NarcolepsyMotion::ChangeSleepwalkingArea(Vec2 newExtent, bool changeInstant) {
    // Doubled to fit the constructor's scale: -0.5 and 0.5 become -1 and 1. Without
    // `changeInstant` the aircraft first finishes its present walk; with it, a resting aircraft
    // sets off at the next update.
    extent = newExtent * 2.0f;
    if (!changeInstant) return;
    nextTargetPosition = GetNextSleepwalkingTarget(Moved().Position().x);
    if (state == NarcolepsyStates::RESTING) tumblingTimer = restDuration;
}

void NarcolepsyMotion::UpdateBaseMotion() {
    newPosition = Moved().Position();
    tumblingTimer += DeltaTime();
    // The radius and a margin of 1 keep the whole aircraft in view: a lower bound of -10 and a
    // radius of 1.5 give -7.5.
    const float visibleEdge = BattleArea::Instance()->battleAreaBounds.Min().y + radius + 1;
    switch (state) {
        case NarcolepsyStates::SINKING: return Sink(visibleEdge);
        case NarcolepsyStates::SLEEPWALKING: return Sleepwalk(visibleEdge);
        case NarcolepsyStates::RESTING:
            if (tumblingTimer < restDuration) return;
            state = NarcolepsyStates::SLEEPWALKING;
            nextTargetPosition = GetNextSleepwalkingTarget(newPosition.x);
    }
}

// Sinks to the lower edge, and swings from side to side. The swings get wider with time, and narrow again just above the edge.
void NarcolepsyMotion::Sink(float visibleEdge) {
    constexpr float arrived = 0.35f;
    newPosition.y = engine::SmoothDamp(Vec2(newPosition), Vec2(newPosition.x, visibleEdge), sleepySpeed, 4, 2, DeltaTime()).y;
    const float bottomDistance = std::abs(newPosition.y - visibleEdge);
    // The width grows by 0.1 per second up to 4, and fades over the last stretch from 1.35 to 0.35
    // above the edge. After 20 seconds, at a distance of 0.85, it is 2 * 0.5 = 1. At the point of
    // rest it is 0, so the aircraft ends at `tumblingCenter`.
    const float swing = std::min(tumblingTimer / 10, 4.0f) * engine::Clamp01(bottomDistance - arrived);
    newPosition.x = tumblingCenter + swing * std::sin(2 * tumblingTimer);
    if (bottomDistance <= arrived) Rest();
}

void NarcolepsyMotion::Sleepwalk(float visibleEdge) {
    const float x = newPosition.x;
    newPosition = Vec3(engine::SmoothDamp(Vec2(newPosition), Vec2(nextTargetPosition, visibleEdge), sleepySpeed, 1, 3, DeltaTime()), newPosition.z);
    // `x` is the position before this step, so arrival is noticed one update later. Then chance
    // decides between a rest and another walk.
    if (std::abs(x - nextTargetPosition) > 0.05f) return;
    if (engine::Random::Play().Value() >= 0.5f) Rest();
    else nextTargetPosition = GetNextSleepwalkingTarget(x);
}

void NarcolepsyMotion::Rest() {
    state = NarcolepsyStates::RESTING;
    restDuration = engine::Random::Play().Float(0.5f, 2);
    tumblingTimer = 0;
}

// Returns a random x in the right half of the sleepwalking area if `x` lies in the left half, and the other way round.
float NarcolepsyMotion::GetNextSleepwalkingTarget(float x) const {
    const engine::Bounds& area = BattleArea::Instance()->battleAreaBounds;
    // With a centre of 0, a half width of 10 and an extent of -1 to 0.5, the ends are -10 and 5
    // and the split is -2.5. From x = 0 the next target lies between -10 and -2.5.
    const float left = area.center.x + extent.x * area.extents.x, right = area.center.x + extent.y * area.extents.x;
    const float split = (left + right) / 2;
    return x > split ? engine::Random::Play().Float(left, split) : engine::Random::Play().Float(split, right);
}

} // namespace Vask
