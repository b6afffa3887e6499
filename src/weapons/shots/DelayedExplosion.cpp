/*
 * Makes shots that wait, burst at a chosen point and hurt each unit there at most once.
 * PostInitialization aims, Flying counts down and then switches the colliders on, and Impact
 * switches them off in the next frame. `nextState` carries these steps from frame to frame: Tick
 * copies it to `state`, and collisions count only while it is IMPACT. Derived classes supply the
 * target and the point, either at the launch through Aim or at the burst through BurstPoint.
 */
#include "weapons/shots/DelayedExplosion.h"

#include "core/VaskMath.h"
#include "core/VaskUtil.h"
#include "flow/game/GameController.h"
#include "units/contacts/ColliderHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/Weapon.h"
#include "wingmen/DirectionTracker.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"

#include <cmath>

namespace Vask {

FIELDS(DelayedExplosion, Projectile)
FIELDS(CatchUpExplosion, DelayedExplosion, timeTillExplosion, accuracyFactor)
FIELDS(ChainedExplosion, DelayedExplosion, timeTillExplosion)
FIELDS(PredictiveExplosion, DelayedExplosion, randomnessFactor)
FIELDS(FriendlyFlak, DelayedExplosion, randomnessFactor)

void DelayedExplosion::PoolingSetup(float hitPoints, bool flyingLow) {
    Projectile::PoolingSetup(hitPoints, flyingLow);
    alreadyDamaged.Reserve(10);
    // The blast must be able to reach several units, so the first hit may not switch its colliders
    // off.
    disableCollidersOnCollision = false;
}

void DelayedExplosion::Aim() {
    if (const Ref<IHasHealthHandler> target = ChooseTarget()) {
        targetedPosition = StrikePoint(*target);
        // The shot takes over its target's altitude, so that it bursts on the level where the
        // target flies.
        altitude = target->altitude;
    } else {
        targetedPosition = RandomPoint();
    }
}

void DelayedExplosion::PostInitialization() {
    // Aim comes first because the picture is placed at the point it chooses. The list of hurt
    // units is cleared because a pooled shot still holds those of its last use.
    Aim();
    alreadyDamaged.Clear();
    state = nextState = ProjectileState::FLYING;
    object->SetLocalScale(finalEmissionScale);
    // Only a separate picture is moved. If it is the shot's own object, this would move the shot
    // itself before it bursts.
    if (graphicalRepresentation && graphicalRepresentation != object) graphicalRepresentation->SetPosition(Vec3(targetedPosition, 0));
}

void DelayedExplosion::Tick() {
    // The state planned in the last frame wins over whatever the collisions left in `state`.
    state = nextState;
    Projectile::Tick();
}

void DelayedExplosion::Flying() {
    if (stateTimer < timeTillExplosion) {
        stateTimer += deltaTime;
        return;
    }
    // The place is asked for only now, which lets FriendlyFlak follow its target during the wait.
    // The move must come before the colliders are switched on, or they would touch units at the
    // old place.
    object->SetPosition(Vec3(BurstPoint(), 0));
    ShowRenderers(false);
    colliderHandler->EnableAllColliders(true);
    nextState = ProjectileState::IMPACT;
}

void DelayedExplosion::Impact() {
    // Planned before the base method runs, and it also makes InValidCollision refuse further hits.
    nextState = ProjectileState::CLEANUP;
    DisableColliders();
    Projectile::Impact();
}

bool DelayedExplosion::InValidCollision(const Collider& ownCollider, const Collider& otherCollider) {
    return nextState != ProjectileState::IMPACT || alreadyDamaged.Contains(otherCollider) ||
           Projectile::InValidCollision(ownCollider, otherCollider);
}

float DelayedExplosion::DealDamage(IHasHealthHandler& unit) {
    // Recorded by unit, so another collider of the same unit does not bring a second hit.
    alreadyDamaged.Add(unit);
    return Projectile::DealDamage(unit);
}

// ---- the place of the explosion

Ref<IHasHealthHandler> DelayedExplosion::ChooseTarget() const {
    // The target is the one that the shooter's whole unit is following. If any link is missing the
    // result is null, and Aim takes a random point.
    const Ref<VaskModularUnit> unit = shooter ? shooter->rootUnit : nullptr;
    return unit && unit->formationTarget ? unit->formationTarget->target : nullptr;
}

float DelayedExplosion::BurstProgress() const {
    // Shot 3 of a burst of 5 gives 0.6. The check also keeps a burst length of 0 out of the
    // division.
    if (!weapon || weapon->shotsPerBurst <= 0) return 0;
    return engine::Clamp01(float(weapon->shotsFiredPerBurst) / float(weapon->shotsPerBurst));
}

Vec2 DelayedExplosion::RandomPoint() const {
    // The size of the battle area depends on the altitude, so without one the shot stays where it
    // is.
    if (!battleArea || !altitude) return Vec2(object->Position());
    const Vec2 extents = battleArea->GetCorrespondingBattleAreaExtents(altitude);
    engine::Random& random = engine::Random::Play();
    const float x = random.Float(-extents.x, extents.x);
    return Vec2(battleArea->object->Position()) + Vec2(x, random.Float(-extents.y, extents.y));
}

static const DirectionTracker* TrackerOf(const IHasHealthHandler& unit) { return unit.transform()->Get<DirectionTracker>(); }

// With an accuracy of 0.5 and a burst of 4, the shots ask for 0.125, 0.25, 0.375 and 0.5 of the
// way, so they stop halfway to the target's present place.
Vec2 CatchUpExplosion::StrikePoint(const IHasHealthHandler& target) const {
    if (const DirectionTracker* tracker = TrackerOf(target))
        return tracker->GetInterpolatedPosition(accuracyFactor * BurstProgress(), 1);
    // Without a tracker, the explosion strays from the target at random. Shots of a weapon's burst stray further than shots that
    // other code fires.
    const float inaccuracy = 1 - accuracyFactor;
    // With an accuracy of 0.5, the spread is 0.5 for a single shot and 0.5 * (1 + 0.5 * 2) = 1
    // within a burst. With an accuracy of 1 it is 0.
    const float spread = inaccuracy * (BurstProgress() > 0 ? 1 + inaccuracy * 2 : 1);
    return Vec2(target.transform()->Position()) + engine::Random::Play().InsideDisc() * spread;
}

Vec2 ChainedExplosion::StrikePoint(const IHasHealthHandler& target) const {
    if (!weapon) return Vec2(target.transform()->Position());
    const Vec3 start = weapon->object->Position();
    const SceneObject* mount = weapon->TurningTransform->Parent();      // the weapon's angle is relative to its mount
    // An angle of 0 points up, but sine and cosine count from the x axis, hence the 90 degrees.
    const float radians = ((mount ? mount->Angles().z : 0) + weapon->angle + 90) * engine::RadiansPerDegree;
    // For a target 10 units away and a burst of 5, the blasts lie 2, 4, 6, 8 and 10 units from the
    // weapon. Only the distance comes from the target. The direction is the weapon's, so the chain
    // misses if the weapon points elsewhere.
    const float distance = VaskMath::DistanceTo2D(target.transform()->Position(), start) * BurstProgress();
    return Vec2(start) + Vec2(std::cos(radians), std::sin(radians)) * distance;
}

// Ignores the shooter's own target and takes a random player. If there is none, Aim falls back to
// a random point.
Ref<IHasHealthHandler> PredictiveExplosion::ChooseTarget() const {
    Ref wingmen = WingmanManager::Instance();
    const FormationTarget* player = wingmen ? wingmen->GetRandomPlayerTarget(nullptr) : nullptr;
    return player ? player->target : nullptr;
}

Vec2 PredictiveExplosion::StrikePoint(const IHasHealthHandler& target) const {
    constexpr float ahead = 0.5f;       // seconds
    Vec2 point = Vec2(target.transform()->Position());
    // Leads the target by half a second of its average movement: at 4 units a second, that is 2
    // units. `randomnessFactor` sets both how many saved points are asked for and how far the
    // blast strays.
    if (const DirectionTracker* tracker = TrackerOf(target))
        point += tracker->GetAverageMovementVector(int(randomnessFactor * DirectionTracker::savePoints)) * ahead;
    return point + engine::Random::Play().InsideDisc() * randomnessFactor * 2.0f;
}

Ref<IHasHealthHandler> FriendlyFlak::ChooseTarget() const {
    if (!gameController || !gameController->activeBattleParticipants) return nullptr;
    // Searches at the shot's own altitude, so Aim must call this before it changes the altitude.
    return VaskUtil::ChooseRandomly(gameController->activeBattleParticipants->GetPlayerEnemiesOnAltitude(altitude, false));
}

// Keeps the enemy itself instead of a point, because BurstPoint works out the place later. Without
// an enemy, the shot takes the leader's altitude, or keeps its own if there is no leader.
void FriendlyFlak::Aim() {
    enemyTarget = ChooseTarget();
    Ref wingmen = WingmanManager::Instance();
    if (enemyTarget) altitude = enemyTarget->altitude;
    else if (wingmen && wingmen->leader) altitude = wingmen->leader->altitude;
}

Vec2 FriendlyFlak::StrikePoint(const IHasHealthHandler& target) const {
    return Vec2(target.transform()->Position()) + engine::Random::Play().InsideDisc() * randomnessFactor * AltitudeScale();
}

Vec2 FriendlyFlak::BurstPoint() const {
    // The enemy may have died during the wait. The flak then bursts at random within an ellipse
    // that fits the battle area.
    if (enemyTarget && enemyTarget->GetCurrentHealth() > 0) return StrikePoint(*enemyTarget);
    if (!battleArea) return Vec2(transformPosition);
    return Vec2(battleArea->object->Position()) + engine::Random::Play().InsideDisc() * Vec2(battleArea->battleAreaBounds.extents);
}

} // namespace Vask
