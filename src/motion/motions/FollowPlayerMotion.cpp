#include "motion/motions/FollowPlayerMotion.h"

#include "core/VaskMath.h"
#include "core/types/GameConstants.h"
#include "database/levels/SpawnUnitData.h"
#include "missions/kinds/Mission_Defense.h"
#include "save/profile/CurrentProfile.h"
#include "units/health/HealthHandler.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"

namespace Vask {

// Returns the pilot to follow. WINGMAN_NAME(0), the record's default, means the first pilot of the current campaign.
static WINGMAN_NAME PilotOf(const SpawnUnitData::TargetingInfo& target) {
    const bool isLeader = target.priorityTarget == WINGMAN_NAME(0);
    return isLeader ? GameConstants::GetFirstPlayerWingmanName(CurrentCampaign()) : target.priorityTarget;
}

FollowPlayerMotion::FollowPlayerMotion(IHasMotion* movingObject, const SpawnUnitData& spawnUnitData, float followDuration)
    : FollowPlayerMotion(movingObject, FACING::PATH, float(spawnUnitData.facingAngle), nullptr,
                         {.distance = spawnUnitData.distanceToTarget, .followDuration = followDuration}) {
    const SpawnUnitData::TargetingInfo target = spawnUnitData.targetInfo ? *spawnUnitData.targetInfo : SpawnUnitData::TargetingInfo();
    targetIsMissionObject = target.targetEnum == TargetInfoEnum::MissionObject;
    useFormationTarget = !targetIsMissionObject;
    Ref wingmen = WingmanManager::Instance();
    if (useFormationTarget && wingmen) formationTarget = wingmen->GetSpecificWingmanTarget(PilotOf(target));
}

FollowPlayerMotion::FollowPlayerMotion(IHasMotion* movingObject, FACING facing, float facingAngle, SceneObject* target,
                                       const Manner& manner)
    : BasicFlightMotion(movingObject, facing, facingAngle), manner(manner) {
    returnsGlobalPosition = true;
    motionTarget = target;
}

FollowPlayerMotion::FollowPlayerMotion(IHasMotion* movingObject, FormationTarget* target, const Manner& manner)
    : FollowPlayerMotion(movingObject, FACING::PATH, 0, nullptr, manner) {
    formationTarget = target;
    useFormationTarget = true;
}

void FollowPlayerMotion::ChooseTarget() {
    if (targetIsMissionObject) {
        const Ref<Aircraft> fosterling = Mission_Defense::fosterling;
        const bool isThere = fosterling && !fosterling->alreadyDeadOrGone && fosterling->GetCurrentHealth() > 0;
        motionTarget = isThere ? fosterling->object : nullptr;
        if (isThere) return;
        targetIsMissionObject = false;
        useFormationTarget = true;
        if (Ref wingmen = WingmanManager::Instance()) formationTarget = wingmen->GetRandomTarget(nullptr);
    }
    if (!useFormationTarget) return;
    const Ref<IHasHealthHandler> unit = formationTarget ? formationTarget->target : nullptr;
    Ref battleArea = BattleArea::Instance();
    const bool isValid = unit && !unit->healthHandler->IsDead() && battleArea && battleArea->IsInsideBattleArea(unit->transform()->Position());
    motionTarget = isValid ? unit->transform() : nullptr;
}

void FollowPlayerMotion::UpdateBaseMotion() {
    constexpr float smoothTime = 0.1f;
    ChooseTarget();
    BasicFlightMotion::UpdateBaseMotion();
    const bool hasTimeLimit = manner.followDuration > untilDeath;
    const Vec2 position = Moved().Position();
    if (!IsFollowing()) {
        newPosition = Moved().Position() + Moved().Up() * (Speed() * DeltaTime());
        return;
    }
    if (hasTimeLimit) followTimer += DeltaTime();
    const Vec2 target = motionTarget->Position();
    const Vec2 place = manner.stayAtBottom ? PlaceBelow(target) : PlaceNear(target);
    if (hasTimeLimit && followTimer > manner.followDuration && !manner.stayAtBottom) {
        reachedEnd = true;
        facing = FACING::PATH;
    }
    newPosition = Vec3(engine::SmoothDamp(position, place, currentSpeed, smoothTime, Speed(), DeltaTime()), 0);
}

bool FollowPlayerMotion::IsFollowing() const {
    return motionTarget && (manner.followDuration <= untilDeath || followTimer <= manner.followDuration);
}

// With FACING::PATH, the nose usually points where the unit flies. Near a target, that direction can flip in every frame. So a
// unit that follows a target points its nose at the target instead.
float FollowPlayerMotion::GetRotation() {
    constexpr float agility = 240;      // degrees a second
    if (facing != FACING::PATH) return BasicFlightMotion::GetRotation();
    const Vec3 ahead = IsFollowing() && !manner.stayAtBottom ? motionTarget->Position() : newPosition;
    return newRotation = engine::MoveTowardsAngle(Moved().LocalAngles().z, RotationTowardsTarget(ahead), agility * DeltaTime());
}

Vec2 FollowPlayerMotion::PlaceBelow(Vec2 target) const {
    Ref battleArea = BattleArea::Instance();
    const auto* aircraft = dynamic_cast<const Aircraft*>(movingObject.Get());
    const float height = 1 + (aircraft ? aircraft->radius() : 0);
    return {target.x, (battleArea ? battleArea->battleAreaBounds.Min().y : 0) + height};
}

// Returns the place to fly to, so that the unit is `manner.distance` away from the target. A unit that is closer flies to a place
// at this distance from the middle of the battle area. With `backsOff`, it flies straight away from the target instead, or from
// another aircraft of the squad if that is nearer.
Vec2 FollowPlayerMotion::PlaceNear(Vec2 target) const {
    const Vec2 here(Moved().Position());
    Ref wingmen = WingmanManager::Instance();
    if (manner.backsOff && wingmen)
        for (const Wingman* wingman : wingmen->GetGoodGuys(false, true))
            if (const Vec2 place(wingman->object->Position()); glm::distance(here, place) < glm::distance(here, target)) target = place;
    const Vec2 way = here - target;
    const Vec2 offset = VaskMath::Normalize(way) * manner.distance;
    Ref battleArea = BattleArea::Instance();
    if (manner.backsOff && battleArea) return Vec2(battleArea->battleAreaBounds.ClosestPoint(Vec3(target + offset, 0)));
    return glm::length(way) >= manner.distance ? target + offset : offset;
}

} // namespace Vask
