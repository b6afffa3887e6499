/*
 * Steers a puppet smoothly towards a place measured from the squad's leader, and turns it
 * gradually to its set angle. Each update looks up the leader again, so the puppet follows a new
 * one after a change. The velocity is kept between frames, since the smoothing builds on it.
 */
#include "motion/motions/LeaderPuppetMotion.h"

#include "motion/MotionHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

LeaderPuppetMotion::LeaderPuppetMotion(IHasMotion* puppet, SceneObject* ownAnchor)
    : BasicFlightMotion(puppet, FACING::ANGLE, 90), anchor(ownAnchor) {
    returnsGlobalPosition = true;
    if (Ref wingmen = WingmanManager::Instance(); wingmen && !anchor) anchor = wingmen->puppeteerAnchor;
    newPosition = Moved().Position();
}

void LeaderPuppetMotion::UpdateBaseMotion() {
    const Vec3 position = Moved().Position();
    // If there is no leader at the moment, the last known one stays in use.
    if (Ref wingmen = WingmanManager::Instance(); wingmen && wingmen->leader) leader = wingmen->leader;
    if (!anchor || !leader) {
        // With nothing to follow, the puppet drifts on at its last velocity.
        newPosition = position + velocity * DeltaTime();
        return;
    }
    // Only x and y come from the leader; the puppet keeps its own depth.
    const Vec3 place(Vec2(anchor->LocalPosition() + leader->motionHandler->realPosition), position.z);
    newPosition = engine::SmoothDamp(position, place, velocity, 0.1f, Speed(), DeltaTime());
}

float LeaderPuppetMotion::GetRotation() {
    if (facing != FACING::ANGLE) return BasicFlightMotion::GetRotation();
    // The constructor's angle of 90 becomes a heading of 0, nose up. Speed() serves here as
    // degrees a second.
    return newRotation = engine::MoveTowardsAngle(Moved().LocalAngles().z, angle - 90, Speed() * DeltaTime());
}

} // namespace Vask
