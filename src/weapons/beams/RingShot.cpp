/*
 * Spreads rings, or segments of them, from the spot where they were fired. ShockWave owns the
 * growing radius, sizes the collider to it and decides which contacts count. RingShot shows the
 * radius as a mesh and can send harmless ripples after itself, while ParticleRingShot scales a
 * particle effect. During the flight the picture is parented to the battle area and not to the
 * shot, so ReturnToPool has to fetch it back before the object is reused.
 */
#include "weapons/beams/RingShot.h"

#include "bosses/common/Boss.h"
#include "bosses/common/BossWeapon.h"
#include "core/VaskMath.h"
#include "core/VaskUtil.h"
#include "engine/base/Hash.h"
#include "engine/particles/ParticleSystem.h"
#include "missions/drops/PoolDict.h"
#include "units/aircraft/SmallSatellite.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/beams/SonicRingMesh.h"
#include "weapons/pool/ProjectilePool.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

#include <cmath>

namespace Vask {

FIELDS(ShockWave, Projectile, degreeForSegment)
FIELDS(RingShot, ShockWave, rippleCount, rippleColor, rippleMinSpeedFactor, constantSpeed, invisibleRing, fullColor)
FIELDS(RingShotSpecial, RingShot, overrideFaction, newFaction)
FIELDS(ParticleRingShot, ShockWave, stretchedFx)

// ---- all rings

void ShockWave::PoolingSetup(float hitPoints, bool flyingLow) {
    Projectile::PoolingSetup(hitPoints, flyingLow);
    // A ring goes on growing after a hit and must be able to reach further units.
    disableCollidersOnCollision = false;
    continousShot = true;
    alreadyDamaged.Reserve(50);
    colliderHandler->InitializeSimpleCollider(ColliderType::PROJECTILE, 0, this, nullptr);
}

void ShockWave::Initialize(const ProjectileLaunch& launch) {
    Projectile::Initialize(launch);
    emissionSpot = object->Position();
    // The object is reused, and colliders hurt by its last launch must be open to damage again.
    alreadyDamaged.Clear();
    isSpent = false;
    // Rings have no growth phase of their own and start in flight.
    state = ProjectileState::FLYING;
    radius = 0;
    // Brings the collider of a reused ring back to INITIAL_RADIUS.
    Grow(0);
}

void ShockWave::SetOut(SceneObject& look) const {
    // Position, rotation and scale are all set below, so nothing of the old placement has to
    // survive the change of parent.
    look.SetParent(battleArea ? battleArea->object : nullptr, engine::KeepLocal);
    look.SetPosition(emissionSpot);
    look.SetRotation(object->Rotation());
    look.SetLocalScale(1);
}

void ShockWave::Grow(float distance) {
    radius += distance;
    colliderHandler->Colliders.front()->mainColliderRadius = radius + INITIAL_RADIUS;
}

bool ShockWave::NoLongerVisibleCheck() {
    // Compares squares to save a root. In a view of 12 by 16 the diagonal is 20, so the ring is
    // done once its radius exceeds 20: from a spot inside the view, no corner is farther away.
    return cameraSystem && radius * radius > VaskMath::SqrMagnitudeNoZ(cameraSystem->gameCameraBounds.Size());
}

bool ShockWave::IsOnFrontOfArc(Vec2 point) const {
    const float reach = radius + INITIAL_RADIUS;
    const Vec2 middle = Vec2(emissionSpot) + Vec2(object->Up()) * reach;
    const float fromMiddle = glm::distance(point, middle);
    const float fromStart = glm::distance(point, Vec2(emissionSpot));
    // The chord from the middle of the arc to one end spans half the segment, hence the quarter
    // angle in the sine. With 120 degrees and a reach of 2 it is 2 * 2 * sin(30°) = 2, and the
    // factor 0.9 trims it to 1.8.
    const float toItsEnds = 2 * 0.9f * reach * std::sin(degreeForSegment * engine::RadiansPerDegree / 4);
    // The last condition accepts a point only within 0.1 of the front, so a unit that the arc has
    // already passed is left out.
    return fromMiddle <= fromStart && fromMiddle <= toItsEnds && std::abs(reach - fromStart) <= 0.1f;
}

bool ShockWave::InValidCollision(const Collider& ownCollider, const Collider& otherCollider) {
    if (alreadyDamaged.Contains(otherCollider) || Projectile::InValidCollision(ownCollider, otherCollider)) return true;
    const Vec2 point(otherCollider.colliderHandler->object->Position());
    if (degreeForSegment < 360 && !IsOnFrontOfArc(point)) return true;
    // The point of the ring that faces the unit. It must lie in the camera's view, so the ring
    // does not hurt where the player cannot see it.
    const Vec2 onRing = Vec2(emissionSpot) + VaskMath::Normalize(point - Vec2(emissionSpot)) * radius;
    if (cameraSystem && !cameraSystem->IsInsideGameCamera(Vec3(onRing, 0))) return true;
    // This check has a side effect: it destroys satellites. It must stay behind the rejections
    // above, or satellites that the ring does not validly touch would die too.
    if (auto* satellite = dynamic_cast<SmallSatellite*>(UnitOf(otherCollider))) satellite->healthHandler->KillIt(nullptr, true);
    return false;
}

void ShockWave::SimulateImpact() {
    isSpent = true;
    Projectile::SimulateImpact();
}

// ---- rings drawn as a mesh

void RingShot::PoolingSetup(float hitPoints, bool flyingLow) {
    visualRing = object->GetInChildren<SonicRingMesh>(engine::WithInactive);
    if (visualRing) visualRing->GenerateMesh(degreeForSegment);
    ShockWave::PoolingSetup(hitPoints, flyingLow);
}

void RingShot::Initialize(const ProjectileLaunch& launch) {
    ShockWave::Initialize(launch);
    if (visualRing) {
        SetOut(*visualRing->object);
        visualRing->radius = 0;
        visualRing->UpdateMesh();
    }
    // SendRipple sets the flag just before the launch. Taking it back here lets the pooled object
    // serve as a normal ring next time, and the early return keeps ripples from sending ripples of
    // their own.
    if (std::exchange(isRipple, false)) {
        DisableColliders();
        Show(false);
        return;
    }
    // The object may have been a ripple before, so its slower speed and its pause are undone.
    rippleSpeedModifier = 1;
    rippleEmissionPause = 0;
    isSeen = !invisibleRing;
    Show(true);
    for (int number = 1; number <= rippleCount; ++number) SendRipple(number);
}

void RingShot::SendRipple(int number) {
    constexpr int blue = PoolDict::Projectiles::SHOT_SONICWAVE, yellow = PoolDict::Projectiles::SHOT_LIGHTBOMB;
    const int kind = rippleColor == RingColor::BLUE ? blue : rippleColor == RingColor::YELLOW ? yellow : nameHash;
    // Yields null when there is no pool or the pooled object is not a RingShot; that ripple is
    // then left out.
    auto* ripple = projectilePool ? dynamic_cast<RingShot*>(projectilePool->Get(kind)) : nullptr;
    if (!ripple) return;
    ripple->object->SetPosition(emissionSpot);
    ripple->object->SetRotation(object->Rotation());
    // These fields must be set before Initialize, which reads isRipple and, through Show, the
    // speed and isSeen.
    ripple->isRipple = true;
    ripple->isSeen = isSeen;
    ripple->rippleEmissionPause = float(number) * RIPPLE_PAUSE_STEP_DURATION;
    // Later ripples are slower. With 4 ripples and a rippleMinSpeedFactor of 0.6, the second runs
    // at 0.8 and the last at 0.6 of the ring's speed.
    ripple->rippleSpeedModifier = constantSpeed ? 1 : engine::Lerp(1, rippleMinSpeedFactor, float(number) / float(rippleCount));
    ripple->Initialize({.speed = flyingSpeed, .shooter = shooter, .weaponData = weaponData, .criticalChance = critChance, .critMod = critMulti});
}

void RingShot::Show(bool visible) {
    static const int tint = engine::ParameterId("_Color");
    if (visualRing) visualRing->ToggleMeshRenderer(visible && isSeen);
    // Slower ripples are fainter too: a speed factor of 0.8 gives an alpha of 0.8.
    const Color color = rippleSpeedModifier < 1 ? fullColor.WithAlpha(rippleSpeedModifier) : fullColor;
    for (const Ref<engine::Renderer>& renderer : projectileRenderers)
        if (renderer) renderer->parameters.Set(tint, color);
}

void RingShot::Flying() {
    // A waiting ripple stays hidden at radius 0. It appears in the frame in which the pause ends
    // and grows from the next one.
    if (rippleEmissionPause > 0) {
        rippleEmissionPause -= deltaTime;
        if (rippleEmissionPause <= 0) Show(true);
        return;
    }
    Grow(deltaDistance * rippleSpeedModifier);
    if (visualRing) visualRing->radius = radius;
}

void RingShot::ReturnToPool() {
    if (visualRing) {
        visualRing->ToggleMeshRenderer(false);
        // Undoes SetOut, so that the mesh belongs to the pooled object again.
        VaskUtil::SetParentReset(visualRing->object, object);
    }
    ShockWave::ReturnToPool();
}

void RingShotSpecial::Initialize(const ProjectileLaunch& launch) {
    RingShot::Initialize(launch);
    // Set after the base launch, so that the new faction has the last word.
    if (overrideFaction) faction = newFaction;
}

bool RingShotSpecial::InValidCollision(const Collider& ownCollider, const Collider& otherCollider) {
    const IHasColliderHandler* unit = UnitOf(otherCollider);
    const auto* spot = dynamic_cast<const WeakSpot*>(unit);
    // Bosses, their weapons and their weak spots are rejected before the base check.
    return dynamic_cast<const Boss*>(unit) || dynamic_cast<const BossWeapon*>(unit) || (spot && spot->unit.As<Boss>()) ||
           RingShot::InValidCollision(ownCollider, otherCollider);
}

float RingShotSpecial::DealDamage(IHasHealthHandler& unit) {
    if (!dynamic_cast<SmallSatellite*>(&unit)) return RingShot::DealDamage(unit);
    SimulateImpact();
    // All its health counts as damage, because `InValidCollision` has already destroyed the satellite.
    return unit.healthHandler->currentMaxHp;
}

// ---- rings drawn as particles

void ParticleRingShot::Initialize(const ProjectileLaunch& launch) {
    ShockWave::Initialize(launch);
    if (!stretchedFx) return;
    SetOut(*stretchedFx->object);
    // Scales the effect to radius 0 before the restart, so that no particle appears at the size of
    // the last flight.
    Stretch();
    stretchedFx->Restart();
    cleanUpTimer = stretchedFx->duration;
}

void ParticleRingShot::Flying() {
    Grow(deltaDistance);
    Stretch();
}

void ParticleRingShot::Stretch() {
    // The effect is scaled by the ratio of the radii: a ring of 6 with a shape radius of 2 needs
    // scale 3. The test prevents a division by zero.
    if (stretchedFx && stretchedFx->shape.radius > 0) stretchedFx->object->SetLocalScale(radius / stretchedFx->shape.radius);
}

bool ParticleRingShot::CleanUpDelayed() {
    if (stretchedFx) stretchedFx->Stop();
    cleanUpTimer -= deltaTime;
    // True means that the ring still has to wait. The timer starts at the effect's duration, which
    // gives particles in the air time to burn out.
    return cleanUpTimer > 0;
}

void ParticleRingShot::ReturnToPool() {
    if (stretchedFx) {
        stretchedFx->Stop();
        VaskUtil::SetParentReset(stretchedFx->object, object);
    }
    ShockWave::ReturnToPool();
}

} // namespace Vask
