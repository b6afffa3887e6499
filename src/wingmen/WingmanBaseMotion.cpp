/*
 * Moves a wingman towards its anchor beside the leader, or lets it coast on. UpdateBaseMotion
 * works out one position per call from where the moved object is now and stores it in newPosition,
 * which GetPosition hands out. The velocity left by the last smoothing step carries over into the
 * next one and into the straight flight.
 */
#include "wingmen/WingmanBaseMotion.h"

#include "core/VaskMath.h"
#include "motion/MotionHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"

namespace Vask {

WingmanBaseMotion::WingmanBaseMotion(Wingman* wingman, bool blockedDuringCutsceneMotion)
    : BasicFlightMotion(wingman, FACING::ANGLE, 90), wingman(wingman), blockedDuringCutsceneMotion(blockedDuringCutsceneMotion) {
    returnsGlobalPosition = true;
    Reset();
}

void WingmanBaseMotion::Reset() { newPosition = Moved().Position(); }

void WingmanBaseMotion::UpdateBaseMotion() {
    constexpr float smoothTime = 0.1f;
    if (blockedDuringCutsceneMotion && wingman->GetAircraftState(AircraftStateType::CUTSCENE)) return;
    const Vec3 position = Moved().Position();
    Ref wingmen = WingmanManager::Instance();
    if (!followLeader || !wingman->anchor || !wingmen || !wingmen->leader) {
        newPosition = position + velocity * DeltaTime();
        return;
    }
    const Vec2 target = wingman->anchor->LocalPosition() + wingmen->leader->motionHandler->realPosition;
    // The target takes the wingman's own z, so following the formation leaves its depth alone.
    newPosition = engine::SmoothDamp(position, Vec3(target, position.z), velocity, smoothTime, Speed(), DeltaTime());
    if (ClampToBattleArea) newPosition = ClampedToBattleArea(newPosition);
}

Vec3 WingmanBaseMotion::ClampedToBattleArea(Vec3 position) const {
    Ref battleArea = BattleArea::Instance();
    if (!battleArea) return position;
    // The margin follows the altitude's scale: with a scale of 2, bounds from -10 to 10 leave -8
    // to 8.
    const Vec3 margin(AltitudeScale());
    const Vec3 low = battleArea->battleAreaBounds.Min() + margin, high = battleArea->battleAreaBounds.Max() - margin;
    return {VaskMath::Clamp(position.x, low.x, high.x), VaskMath::Clamp(position.y, low.y, high.y), position.z};
}

} // namespace Vask
