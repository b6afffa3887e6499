/*
 * Steps through a list of timed places and damps the unit's position towards the current one.
 * Places are turned into world units in every frame, so they follow a change of the battle area's
 * size.
 */
#include "motion/motions/BattleSimulationMotion.h"

#include "world/camera/BattleArea.h"

namespace Vask {

BattleSimulationMotion::BattleSimulationMotion(IHasMotion* movingObject, std::vector<Vec3> targetPositionAndTime, bool isRelative)
    : BasicFlightMotion(movingObject, FACING::ANGLE, 90), targets(std::move(targetPositionAndTime)), isRelative(isRelative),
      relativeStart(Moved().Position()) {
    returnsGlobalPosition = true;
    // An empty list has nothing to fly, so the next motion may take over at once.
    reachedEnd = targets.empty();
}

void BattleSimulationMotion::UpdateBaseMotion() {
    constexpr float smoothTime = 0.1f;
    const Vec2 position = Moved().Position();
    newPosition = Vec3(position, 0);
    Ref battleArea = BattleArea::Instance();
    if (targets.empty() || !battleArea) return;
    // With times 0, 2 and 5, the second place becomes current once the timer has reached 2. It
    // moves on by at most one place a frame, and the time of the first place is not read.
    if (currentTarget + 1 < targets.size() && timer >= targets[currentTarget + 1].z) ++currentTarget;
    timer += DeltaTime();
    const engine::Bounds& area = battleArea->battleAreaBounds;
    const Vec2 goal = Vec2(targets[currentTarget]) * Vec2(area.Size()) + (isRelative ? relativeStart : Vec2(area.center));
    newPosition = Vec3(engine::SmoothDamp(position, goal, currentSpeed, smoothTime, Speed(), DeltaTime()), 0);
}

} // namespace Vask
