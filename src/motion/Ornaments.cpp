/*
 * Two small movers: a unit that hovers at high altitude by a random motion, and a component that
 * slides to and fro around the local position it had on its first tick.
 */
#include "motion/Ornaments.h"

#include "core/VaskMath.h"
#include "core/VaskTime.h"
#include "motion/MotionHandler.h"
#include "motion/RelativeMotions.h"
#include "world/ALTITUDE.h"

namespace Vask {

FIELDS(Spirograph, VaskModularUnit)
FIELDS(BackAndForth, Component, extent, speed)

void Spirograph::OnFirstTick() {
    altitude = &ALTITUDE::HIGH;
    motionHandler->Initialize(this, 1, 1, Vec2(30), true, true, true);
    motionHandler->RegisterBehaviour(std::make_shared<RandomHoverMotion>(this, 1));
}

void BackAndForth::OnFirstTick() { localStartingPosition = object->LocalPosition(); }

void BackAndForth::Tick() {
    const float step = speed * VaskTime::gameplayAndFX.deltaTime * (back ? -1.0f : 1.0f);
    object->SetLocalPosition(object->LocalPosition() + object->Right() * step);
    // Only outwards, so that it cannot get stuck beyond the end.
    const Vec2 way = Vec2(object->LocalPosition()) - localStartingPosition;
    // With an extent of 0.2, an object at 0.21 to its right turns back. If the next step only
    // reaches 0.205, the product is still positive, so it keeps going inwards.
    if (VaskMath::SqrMagnitude(way) > extent * extent) back = glm::dot(way, Vec2(object->Right())) > 0;
}

} // namespace Vask
