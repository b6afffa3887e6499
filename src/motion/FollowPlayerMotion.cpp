/*
 * Moves a unit by smoothed steps towards a point near its target, and straight along its nose when
 * there is none. Each frame ChooseTarget settles whom to follow, AimPoint works out the spot, and
 * UpdateBaseMotion takes the step and keeps the time. A formation target is checked anew each
 * frame, so one that dies or leaves the battle area is dropped and can be taken up again; an
 * object given directly is kept.
 */
#include "motion/FollowPlayerMotion.h"

#include "core/GameConstants.h"
#include "core/VaskMath.h"
#include "database/SpawnUnitData.h"
#include "motion/MotionHandler.h"
#include "save/SaveProfile.h"
#include "save/UserProfile.h"
#include "units/Aircraft.h"
#include "units/HealthHandler.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/WingmanManager.h"
#include "world/BattleArea.h"

namespace Vask {

// The first pilot stands for whoever leads the campaign.
static WINGMAN_NAME PilotToFollow(WINGMAN_NAME named) {
    Ref user = UserProfile::Instance();
    if (named != WINGMAN_NAME::DORRAN_QUILL || !user || !user->selectedProfile || !user->selectedProfile->currentCampaign) return named;
    return GameConstants::GetFirstPlayerWingmanName(user->selectedProfile->currentCampaign->campaign);
}

FollowPlayerMotion::FollowPlayerMotion(IHasMotion* movingObject, const SpawnUnitData& spawnUnitData, float followDuration)
    : BasicFlightMotion(movingObject, FACING::PATH, float(spawnUnitData.facingAngle)), distance(spawnUnitData.distanceToTarget),
      followDuration(followDuration), useFormationTarget(true) {
    returnsGlobalPosition = true;
    Ref wingmen = WingmanManager::Instance();
    // Without a manager or target info formationTarget stays empty, so ChooseTarget finds nobody
    // and the unit flies straight on.
    if (!wingmen || !spawnUnitData.targetInfo) return;
    const SpawnUnitData::TargetingInfo& target = *spawnUnitData.targetInfo;
    if (target.targetEnum == TargetInfoEnum::MissionObject) formationTarget = wingmen->GetRandomTarget(nullptr);
    else formationTarget = wingmen->GetSpecificWingmanTarget(PilotToFollow(target.priorityTarget));
}

FollowPlayerMotion::FollowPlayerMotion(IHasMotion* movingObject, FormationTarget* target, float distance, float followDuration,
                                       bool stayAtBottom)
    : BasicFlightMotion(movingObject, FACING::PATH, 0), distance(distance), followDuration(followDuration),
      stayAtBottom(stayAtBottom), useFormationTarget(true), formationTarget(target) {
    returnsGlobalPosition = true;
}

FollowPlayerMotion::FollowPlayerMotion(IHasMotion* movingObject, FACING facing, float facingAngle, float distance, SceneObject* target,
                                       float followDuration, bool stayAtBottom)
    : BasicFlightMotion(movingObject, facing, facingAngle), distance(distance), followDuration(followDuration),
      stayAtBottom(stayAtBottom) {
    returnsGlobalPosition = true;
    motionTarget = target;
}

void FollowPlayerMotion::ChooseTarget() {
    if (!useFormationTarget) return;
    motionTarget = nullptr;
    Ref battleArea = BattleArea::Instance();
    const Ref<IHasHealthHandler> target = formationTarget ? formationTarget->target : nullptr;
    // A target with no health handler counts as alive.
    if (!target || !battleArea || (target->healthHandler && target->healthHandler->IsDead())) return;
    if (battleArea->IsInsideBattleArea(target->transform()->Position())) motionTarget = target->transform();
}

void FollowPlayerMotion::UpdateBaseMotion() {
    constexpr float smoothTime = 0.1f;
    ChooseTarget();
    BasicFlightMotion::UpdateBaseMotion();
    const Vec3 position = Moved().Position();
    const bool isTimed = followDuration != forEver;
    if (!motionTarget || (isTimed && followTimer > followDuration)) {
        newPosition = position + Moved().Up() * (Speed() * DeltaTime());
        return;
    }
    // Only frames with a target count, so losing it stops the clock.
    if (isTimed) followTimer += DeltaTime();
    // The smoothing carries its velocity from frame to frame in currentSpeed, with Speed() as the
    // upper limit.
    newPosition = Vec3(engine::SmoothDamp(Vec2(position), AimPoint(position), currentSpeed, smoothTime, Speed(), DeltaTime()), 0);
    if (!isTimed || followTimer <= followDuration) return;
    // Reached in the frame that passes the limit; from the next one on, the check above sends the
    // unit straight ahead.
    reachedEnd = true;
    facing = FACING::PATH;
}

Vec2 FollowPlayerMotion::AimPoint(Vec2 position) const {
    const Vec2 target = motionTarget->Position();
    if (stayAtBottom) {
        Ref battleArea = BattleArea::Instance();
        const auto* aircraft = dynamic_cast<const Aircraft*>(movingObject.Get());
        // The radius and one more unit keep the aircraft above the lower edge: an edge at -20 and
        // a radius of 2 give -17.
        return {target.x, (battleArea ? battleArea->battleAreaBounds.Min().y : 0) + (aircraft ? aircraft->radius() : 0) + 1};
    }
    // The offset points from the target back to the unit. With a distance of 5, a target at (0,
    // 10) and the unit at (0, 0), it is (0, -5), and the aim is (0, 5).
    const Vec2 offset = VaskMath::Normalize(position - target) * distance;
    // One that is too near heads for the middle of the playfield, and so makes room.
    return glm::distance(position, target) > distance ? target + offset : offset;
}

} // namespace Vask
