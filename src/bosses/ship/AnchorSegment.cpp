/*
 * Swings one link by moving a phase at steady speed between -pi/2 and pi/2 and turning the link by
 * the sine of it, so it slows towards each side.
 */
#include "bosses/ship/AnchorSegment.h"

namespace Vask {

bool AnchorSegment::Update(float deltaTime) {
    const float goal = endSwing ? 0 : (swingLeft ? engine::Pi : -engine::Pi) / 2;
    currentAngle = engine::MoveTowards(currentAngle, goal, swingSpeed * deltaTime);
    segment->SetLocalAngles({0, 0, std::sin(currentAngle) * deltaAngleMax});
    return finished = std::abs(currentAngle - goal) <= 0.01f;
}

void AnchorSegment::EndSwing() {
    finished = false;
    endSwing = true;
}

void AnchorSegment::ChangeSwingDirection(bool left) {
    swingLeft = left;
    finished = false;
}

} // namespace Vask
