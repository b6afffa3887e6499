/*
 * Starts the unit's motion handler on the first tick and gives it a hover motion, the one
 * behaviour that is registered here.
 */
#include "motion/motions/Spirograph.h"

#include "engine/object/Fields.h"
#include "motion/MotionHandler.h"
#include "motion/motions/RelativeMotions.h"

namespace Vask {

FIELDS(Spirograph, VaskModularUnit)

void Spirograph::OnFirstTick() {
    constexpr float speed = 1, maxTilt = 30;
    motionHandler->Initialize(this, speed, 1, Vec2(maxTilt), true, true, true);
    motionHandler->RegisterBehaviour(std::make_shared<RandomHoverMotion>(this, 1));
}

} // namespace Vask
