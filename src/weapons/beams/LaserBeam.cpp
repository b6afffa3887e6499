/*
 * Draws a beam that stops at the nearest unit, and two variants that pass through units. For the
 * plain beam, CollisionDetected only remembers the nearest contact; the next Tick fits the drawn
 * length to it, lets Flying burn it, and then forgets it so that the search starts afresh. The
 * piercing variants hand their contacts to Pierce instead and leave the remembered contact empty,
 * so they keep their full length and skip Burn. stateTimer drives growth, burning and fade, while
 * damageTimer spaces out the damage.
 */
#include "weapons/beams/LaserBeam.h"

#include "core/VaskMath.h"
#include "core/constants/Weapons.h"
#include "core/time/VaskTime.h"
#include "engine/draw/LineRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "input/PlayerInput.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "wingmen/hindrances/Hindrance.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

FIELDS(LaserBeam, AttachedShot, laserWidth, laserBeam, endEffect)
FIELDS(LaserCuttingBeam, LaserBeam)
FIELDS(LaserStream, LaserBeam, resetDamageTimer, additionalFxSystem, removeAdditionalFxFromRenderers)

using namespace GameConstants::Weapons;

// The collider keeps this length even when the drawn beam ends at a unit, so units behind that one
// still report contacts.
static constexpr float maxColliderLength = 24.89016f;

void LaserBeam::Initialize(const ProjectileLaunch& launch) {
    const auto pilot = launch.shooter.As<PlayerAircraft>();
    // Read before AttachedShot::Initialize parents the object, because a new parent changes the
    // local rotation. Tick then applies it relative to the weapon. Without a player's aircraft as
    // shooter, the beam simply points along its weapon.
    initialRotation = pilot ? object->LocalRotation() : Quat(1, 0, 0, 0);
    AttachedShot::Initialize(launch);
    damageTimer = DAMAGE_TICK_LASER;
    hit = nullptr;
    shortestDistance = fullLength;
    simulatePlayerControl = pilot && pilot->hindrance && pilot->hindrance->Is(HINDRANCE_TYPE::ENRAGED);
    if (pilot) ListenTo(*pilot);
    // Also works out finalEndWith, the width that Emission grows towards.
    ChangeLayer(altitude);
    SetWidth(START_WIDTH);
    ResetFlicker();
    ShowRenderers(false);
}

void LaserBeam::ChangeLayer(ALTITUDE* newAltitude) {
    altitude = newAltitude;
    finalEndWith = laserWidth * AltitudeScale();
    if (const auto pilot = shooter.As<PlayerAircraft>()) {
        if (!weapon) return;
        const IHaveRenderer* reference = weapon.Get();
        // A weapon without renderers of its own cannot serve as a reference, so the aircraft takes
        // its place.
        if (weapon->baseRenderer.IsEmpty()) reference = pilot.Get();
        LayerManager::SortRelative(this, reference, isFlyingLow ? RelativeHeight::UNDER : RelativeHeight::OVER, RelativeHeight::SAME, false);
        return;
    }
    LayerManager::Sort(this, LayerManager::GetSortingLayerForALtitude(altitude), false);
    if (isFlyingLow) LayerManager::Move(this, RelativeSorting::BOTTOM, true);
}

// ---- every frame

void LaserBeam::Tick() {
    if (!isOut || VaskTime::isPaused) return;
    if (!normalReturn) return InstantRemoval();
    // Both timers advance before Projectile::Tick, because Emission, Flying and CleanUp compare
    // against them.
    stateTimer += deltaTime;
    damageTimer += deltaTime;
    object->SetLocalRotation(initialRotation);
    LieFlat();
    FollowMuzzle();
    // Needs the contact gathered since the last frame, so it has to run before hit is cleared
    // below.
    SetLaserBeamLength();
    UpdateFlicker();
    Projectile::Tick();
    // CleanUp may have returned the beam to the pool in the meantime.
    if (!isOut) return;

    if (!hit) impactSfx.StopNow();
    hit = nullptr;
    shortestDistance = fullLength;
    const bool isBlocked = shooter && shooter->shootingHandler && shooter->shootingHandler->IsShootingBlocked();
    // A fading beam is left alone. BeginFade sets stateTimer to zero, so a shooter that stays
    // blocked would otherwise restart the fade in each frame and the beam would not go away.
    if (state != ProjectileState::CLEANUP && (IsLetGo() || isBlocked)) {
        ShortenReload(false);
        EndLaser();
    }
}

bool LaserBeam::IsLetGo() const {
    if (!playerControlReference) return false;
    Ref screen = ScreenEffects::Instance();
    // An enraged pilot overrides only the fire button. Cinematic bars and a ban on wingman
    // shooting still end the beam.
    return (!playerControlReference->GetFireState() && !simulatePlayerControl) ||
           (screen && screen->cinematicBars && screen->cinematicBars->CurrentlyCovering()) ||
           (gameController && !gameController->IsShootingForWingmanAllowed());
}

void LaserBeam::SetLaserBeamLength() {
    float length = fullLength;
    if (const float scale = std::abs(object->Scale().x); hit && hitPositionReference && battleArea && scale > 0) {
        const Vec2 centre(battleArea->battleAreaBounds.center);
        const Vec2 extents(battleArea->battleAreaBounds.extents);
        // Keeps the end of the beam inside the battle area, even if the unit it touches sticks
        // out.
        const Vec2 end = glm::clamp(Vec2(hitPositionReference->Position()), centre - extents, centre + extents);
        // The line is drawn in local units, so a distance of 12 at scale 2 becomes a length of 6.
        length = glm::distance(Vec2(object->Position()), end) / scale;
    }
    if (laserBeam) laserBeam->SetPoint(1, {0, length, 0});
    if (!endEffect) return;
    endEffect->SetLocalPosition({0, length, 0});
    endEffect->SetAngles(Vec3(0));
}

// Sets the width of the beam. The collider is half as wide, so that the core of the beam hurts, but not its glow.
void LaserBeam::SetWidth(float width) {
    if (laserBeam) laserBeam->SetWidth(width);
    ShapeColliderAsBox(width / 2, 0, maxColliderLength);
}

void LaserBeam::Emission() {
    // During a flicker the renderers are left to UpdateFlicker, so that growth does not light up a
    // dark phase.
    if (flickerCount < 1) ShowRenderers(true);
    SetWidth(engine::Lerp(START_WIDTH, finalEndWith, stateTimer / EXTEND_DURATION));
    if (stateTimer < EXTEND_DURATION) return;
    // From here on stateTimer counts the burning time, so growth does not use up activeDuration.
    stateTimer = 0;
    state = ProjectileState::FLYING;
}

void LaserBeam::Flying() {
    if (state != ProjectileState::FLYING) return;
    SetWidth(finalEndWith + engine::Random::Play().Value() * WOBLLING_FACTOR * AltitudeScale());
    if (hit && damageTimer >= DAMAGE_TICK_LASER) Burn();
    // Burn can set off events that remove the beam, so isOut is checked again.
    if (isOut && stateTimer >= activeDuration) EndLaser();
}

void LaserBeam::Burn() {
    // Holds on to the unit in a local reference, because ReturnToPool clears hit if the damage
    // ends the beam.
    const Ref<IHasHealthHandler> unit = hit;
    // With a baseDamage of 100 a tick deals 3, which adds up to about 100 per second.
    const float damage = baseDamage * DAMAGE_TICK_LASER;
    damageTimer = 0;
    if (shooter) dmgInfo.SetInfo(shooter->rootUnit.Get(), unit->rootUnit.Get(), this, damage);
    dmgInfo.m_IsCritical = false;
    dmgInfo.m_CriticalMultiplier = 1;
    PlayImpactSoundAt(*unit);
    unit->healthHandler->DealDamage(damage, &dmgInfo, false);
    // The damage may have destroyed the unit, so the reference is tested once more.
    if (unit) ApplyDebuff(*unit, Vec2(0));
}

// ---- contacts

bool LaserBeam::InValidCollision(const Collider& ownCollider, const Collider& otherCollider) {
    const IHasColliderHandler* unit = UnitOf(otherCollider);
    if (!isOut || !unit || static_cast<const IVaskModularUnitInterface*>(unit) == shooter.Get()) return true;
    const auto* aircraft = dynamic_cast<const Aircraft*>(unit);
    // The colliders swap places because the question is put to the aircraft, whose own collider
    // comes first.
    if (aircraft && (aircraft->unbreakable || aircraft->CheckInValidCollision(otherCollider, ownCollider))) return true;
    return IsOutOfReach(ownCollider, otherCollider);
}

void LaserBeam::CollisionDetected(Collider& ownCollider, Collider& otherCollider) {
    auto* unit = dynamic_cast<IHasHealthHandler*>(UnitOf(otherCollider));
    if (!unit || !otherCollider.anchor || InValidCollision(ownCollider, otherCollider)) return;
    const float distance = VaskMath::DistanceTo2D(object->Position(), otherCollider.anchor->Position());
    // Contacts may arrive in any order: of units at 8 and 5, the one at 5 stays. At equal distance
    // the first one is kept, and nothing at fullLength or beyond counts.
    if (distance >= shortestDistance) return;
    hit = unit;
    hitPositionReference = otherCollider.anchor;
    shortestDistance = distance;
}

void LaserBeam::Pierce(const Collider& ownCollider, const Collider& otherCollider) {
    auto* unit = dynamic_cast<IHasHealthHandler*>(UnitOf(otherCollider));
    // The unit is added to touched last, so that contacts rejected by the other checks do not use
    // up its entry.
    if (!unit || damageTimer < DAMAGE_TICK_LASER || InValidCollision(ownCollider, otherCollider) || !touched.Add(unit->rootUnit)) return;
    if (shooter) dmgInfo.SetInfo(shooter->rootUnit.Get(), unit->rootUnit.Get(), this, baseDamage * DAMAGE_TICK_LASER);
    PlayImpactSoundAt(*unit);
    DealDamage(*unit);
}

// ---- flicker

void LaserBeam::Flicker(int count, float duration) {
    if (count < 1 || duration <= 0) return;
    flickerCount = count;
    inbetweenFlicker = true;
    // Each flicker is a dark and a lit phase: 3 flickers in 1.2 s give phases of 0.2 s. The timer
    // starts full, so the next UpdateFlicker turns the beam dark at once.
    timeBetweenFlicker = flickerTimer = duration / float(2 * count);
    DisableColliders();
    hit = nullptr;
}

void LaserBeam::UpdateFlicker() {
    if (flickerCount < 1) return;
    flickerTimer += timeRef->deltaTime;
    if (flickerTimer < timeBetweenFlicker) return;
    flickerTimer = 0;
    inbetweenFlicker = !inbetweenFlicker;
    if (laserBeam) laserBeam->SetEnabled(inbetweenFlicker);
    // A flicker counts as done when the beam lights up again. The last one restores the colliders,
    // except in a fade, which must stay harmless.
    if (inbetweenFlicker && --flickerCount < 1 && state != ProjectileState::CLEANUP) colliderHandler->EnableAllColliders(false);
}

void LaserBeam::ResetFlicker() {
    flickerCount = 0;
    flickerTimer = 0;
    if (laserBeam) laserBeam->SetEnabled(true);
}

// ---- end of the beam

void LaserBeam::EndLaser() {
    if (!isOut) return;
    BeginFade();
    impactSfx.End(object);
}

void LaserBeam::CleanUp() {
    SetWidth(engine::Lerp(finalEndWith, START_WIDTH, stateTimer / RETRACT_DURATION));
    impactSfx.StopNow();
    if (stateTimer >= RETRACT_DURATION) ReturnToPool();
}

void LaserBeam::OnShooterDeath() {
    ShortenReload(true);
    InstantRemoval();
}

void LaserBeam::ReturnToPool() {
    // Without a contact the length falls back to fullLength, so the next launch does not begin
    // with the old, shortened beam.
    hit = nullptr;
    SetLaserBeamLength();
    AttachedShot::ReturnToPool();
}

// ---- piercing beams

void LaserCuttingBeam::Tick() {
    // The full timer has to survive until the contacts after the last Tick were handled, so it is
    // cleared only here. With frames of 0.02 s it reads 0.02, then 0.04, which hurts, then 0.02
    // again: damage in every second frame.
    if (damageTimer >= DAMAGE_TICK_LASER) damageTimer = 0;
    LaserBeam::Tick();
}

void LaserStream::PoolingSetup(float hitPoints, bool flyingLow) {
    LaserBeam::PoolingSetup(hitPoints, flyingLow);
    if (!additionalFxSystem) return;
    // 30 units times 5 gives 150, used as particle limit, rate and speed. At 150 units per second
    // a particle crosses the full beam in 0.2 s.
    constexpr int sparks = int(fullLength) * 5;
    additionalFxSystem->maxParticles = sparks;
    additionalFxSystem->emission.rate = additionalFxSystem->velocityY = float(sparks);
    int top = 0, bottom = 0;
    if (removeAdditionalFxFromRenderers) baseRenderer.Remove(LayerManager::SetupBaseRenderers(additionalFxSystem->object, top, bottom));
}

void LaserStream::Tick() {
    // After this one reset nothing sets the timer back during the shot, so once it has passed the
    // threshold Pierce accepts contacts in each frame.
    if (std::exchange(resetDamageTimer, false)) damageTimer = 0;
    LaserBeam::Tick();
}

} // namespace Vask
