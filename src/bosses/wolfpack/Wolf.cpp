/*
 * Carries a wolf through its fight, and adds the styles of the ice, wind and fire wolves. Activate
 * sends it off and starts ComeUp, which makes it ACTIVE at the formation's altitude. Update then
 * calls Arrive once the wolf has reached activeTarget, and Fight on the frames after that. Retreat
 * leads back to the resting place, where Update sets INACTIVE. Waits run as routines on the boss
 * while `state` may change, so ComeUp checks it again after its waits. Subclasses extend Arrive
 * and StopFighting, and call the base version first.
 */
#include "bosses/wolfpack/Wolf.h"

#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/wolfpack/Boss_WolfPack.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "engine/particles/ParticleSystem.h"
#include "motion/MotionHandler.h"
#include "motion/motions/RelativeMotions.h"
#include "motion/motions/SimpleFlightMotions.h"
#include "skills/active/HellRing.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"
#include "world/layers/ShaderManager.h"

namespace Vask {

static constexpr float noseDown = 270;          // degrees, counterclockwise from the right

Wolf::Wolf(Boss_WolfPack& pack, const WolfParts& wolfParts, std::vector<Ref<BossWeapon>> weapons)
    : parts(wolfParts), weakSpot(parts.body->Get<WeakSpot>()), wolfWeapons(std::move(weapons)), boss(pack) {
    SceneObject* sky = BattleArea::Instance()->MissionRelated.Get();
    activeTarget = SceneObject::Make("Target", sky);
    // The effect hangs from the sky, not from the wolf, so it stays where ComeUp puts it while the
    // wolf flies on.
    if (parts.appears) parts.appears->object->SetParent(sky, engine::KeepWorld);
    shaderManager = parts.body->GetOrAdd<ShaderManager>();
    shaderManager->Initialize(true);
    SetupMotion();
    // Keeps the last point of health, so a beaten wolf can come back for phase 3. Die lifts this.
    weakSpot->healthHandler->keepHealthAtOne = true;
    weakSpot->healthHandler->ReinitializeHighlighting({parts.wings.Get(), parts.lamp.Get()});
    // The wolf starts protected and silent. ComeUp lifts the protection in phase 1, and Arrive
    // turns on the guns.
    SetImmortal(true);
    ToggleShooting(false);
    // With a delay, a strong squad would beat the wolf before its first shot.
    for (const Ref<BossWeapon>& weapon : wolfWeapons) weapon->shootingHandler->SetNewActivationDelay(0, true);
}

void Wolf::SetupMotion() {
    constexpr float degreesPerSecond = 90, maxTilt = 20, hover = 1.5f;
    MotionHandler& handler = *weakSpot->motionHandler;
    handler.Initialize(weakSpot.Get(), boss.wolfBaseSpeed, 1, std::nullopt, false, true, true);
    // Kept as a member because FlyTo later swaps its target and TurnDown changes its angle.
    motion = std::make_shared<MoveToSpotMotion>(weakSpot.Get(), parts.restingPlace.Get(), MoveToSpotMotion::RotationType::FIXED,
                                                degreesPerSecond, noseDown);
    handler.RegisterBehaviour(motion);
    handler.RegisterBehaviour(std::make_shared<TiltMotion>(weakSpot.Get(), 1.0f, maxTilt, false, 2.0f));
    handler.RegisterBehaviour(std::make_shared<RandomHoverMotion>(weakSpot.Get(), 1.0f));
    handler.SetMaxHoverAmplitude(hover);
}

bool Wolf::IsAlive() const { return !weakSpot->healthHandler->IsDead(); }

// ---- coming and going

void Wolf::LieDown() {
    Ref area = BattleArea::Instance();
    parts.restingPlace->SetParent(area->object, engine::KeepWorld);
    parts.body->SetParent(area->MissionRelated.Get(), engine::KeepWorld);
    weakSpot->motionHandler->StandStill(false);
    // Until now, the wolf's body was a child of the boss. The boss faces down, so the wolf swayed the other way round. To hide
    // the change, the sway fades in anew.
    weakSpot->motionHandler->FadeInRelativeMotion(1);
    boss.Start(ChangeAltitude(&ALTITUDE::LOW));
}

void Wolf::Activate(Vec3 place) {
    constexpr float speedOnTheWay = 6;
    // SendBack leaves this subscription in place if the wolf was still on its way, so AddUnique
    // keeps a later Activate from adding it twice.
    weakSpot->healthHandler->OnDealDamage.AddUnique(this, &Wolf::BeatenForNow);
    GetNewRandomTarget();
    state = WolfState::GETTING_ACTIVE;
    hasArrived = false;
    // The wolf follows this object, not a fixed point, so a subclass can steer it by moving the
    // object, as DarknessWolf::Wander does.
    activeTarget->SetPosition(place);
    FlyTo(*activeTarget, speedOnTheWay);
    boss.Start(ComeUp());
}

Routine Wolf::ComeUp() {
    const engine::ParticleSystem& glow = *parts.appears;
    parts.appears->object->SetPosition(parts.body->Position());
    parts.appears->Play();
    for (const SoundFxLabel sound : {SoundFxLabel::BossSteam, SoundFxLabel::BossSpecial}) Sounds::Play(sound, {.source = parts.body});
    // Waits until the last particle is gone: with 1 second of emission and lifetimes of up to 0.5
    // seconds, that is 1.5 seconds.
    co_await WaitOn(*boss.timeRef, glow.duration + glow.startLifetime.max);
    // SendBack may have turned the wolf back during the wait. It has not begun to climb yet, so
    // there is nothing to reverse.
    if (state != WolfState::GETTING_ACTIVE) co_return;
    co_await ChangeAltitude(WingmanManager::Instance()->FormationAltitude());
    // By now the wolf is up, so a wolf that was turned back during the climb has to be lowered
    // again. SendBack leaves this to the routine.
    if (state != WolfState::GETTING_ACTIVE) {
        co_await ChangeAltitude(RestingAltitude());
        co_return;
    }
    state = WolfState::ACTIVE;
    // In phase 1 the wolf can be hurt from here on. In phase 3 it stays protected.
    SetImmortal(combinedAssault);
    boss.GiveTimeToLeave(weakSpot.Get());
    // Must follow the change of state, which decides whether the colliders are on.
    UpdateColliders();
    weakSpot->motionHandler->baseSpeed = boss.wolfBaseSpeed;
}

// Moves the wolf to an altitude. If it is still on the way to another one, it gets there first.
Routine Wolf::ChangeAltitude(ALTITUDE* newAltitude) {
    co_await Until([this] { return !isChangingAltitude; });
    // While this is set, other altitude changes wait above. A retreat during a change therefore
    // starts its descent after the guns have received the altitude below, and two changes do not
    // overwrite each other's results.
    isChangingAltitude = true;
    LayerManager::Move(weakSpot.Get(), newAltitude, true);
    Boss_WolfPack::LieInHaze(shaderManager, newAltitude, haze);
    co_await Boss::TiltToAltitude(weakSpot, newAltitude);
    for (const Ref<BossWeapon>& weapon : wolfWeapons) weapon->altitude = newAltitude;
    isChangingAltitude = false;
}

void Wolf::FlyTo(SceneObject& place, float speed) {
    // The motion keeps a pointer, so the place must outlive the flight. Both callers pass objects
    // that the wolf itself refers to.
    motion->motionTarget = &place;
    boss.Start(TurnDown());
    weakSpot->motionHandler->baseSpeed = speed;
}

// Turns the wolf's nose down from where the fight has left it.
Routine Wolf::TurnDown() {
    constexpr float degreesPerSecond = 180;
    // The body's own angle is 0 when its nose points up, while the motion counts from the right,
    // hence the 90. A body turned by 180 degrees points down: 180 + 90 = 270, which is noseDown.
    motion->ChangeRotationType(MoveToSpotMotion::RotationType::FIXED, parts.body->LocalAngles().z + 90);
    // The loop ends on exact equality, so it relies on the last step landing on noseDown instead
    // of passing it. A turn by 90 degrees takes half a second.
    for (; motion->angle != noseDown; co_await NextFrame())
        motion->angle = engine::MoveTowardsAngle(motion->angle, noseDown, degreesPerSecond * boss.timeRef->deltaTime);
}

bool Wolf::IsAt(const SceneObject& place, const ALTITUDE* altitude) const {
    constexpr float nearEnough = 0.3f;
    // Place and altitude must both match: a wolf right over its goal but still climbing has not
    // arrived.
    return weakSpot->altitude == altitude && glm::distance(Vec2(weakSpot->motionHandler->realPosition), Vec2(place.Position())) <= nearEnough;
}

ALTITUDE* Wolf::RestingAltitude() const { return ALTITUDE::GetAltitudeFromEnum(boss.p1RestingAltitude); }

void Wolf::Update(float deltaTime) {
    // A retreating wolf becomes INACTIVE once it is both back at its place and down at its
    // altitude.
    if (state == WolfState::RETREAT && IsAt(*parts.restingPlace, RestingAltitude())) state = WolfState::INACTIVE;
    if (state != WolfState::ACTIVE || !IsAlive()) return;
    if (hasArrived) return Fight(deltaTime);
    hasArrived = IsAt(*activeTarget, WingmanManager::Instance()->FormationAltitude());
    // Arrive gets this frame to itself, and Fight starts with the next call. The flag stays set
    // until the next Activate.
    if (hasArrived) Arrive();
}

// Sends the wolf back once it has two points of health or less. It does not wait for zero, because the last point cannot be lost.
void Wolf::BeatenForNow(float, HealthHandler* damagedWolf) {
    if (combinedAssault || state != WolfState::ACTIVE || damagedWolf->GetCurrentHealth() > 2) return;
    // Comes before the signal, so the boss finds the wolf already in RETREAT when it hears of the
    // defeat.
    Retreat();
    boss.SignalWolfBeaten();
}

void Wolf::Retreat() {
    weakSpot->healthHandler->OnDealDamage.Remove(this, &Wolf::BeatenForNow);
    // A wolf that has not arrived has not turned on its guns or its special effects, so there is
    // nothing to stop.
    if (hasArrived) StopFighting();
    // Set before UpdateColliders, which reads it and switches the colliders off.
    state = WolfState::RETREAT;
    SetImmortal(true);
    UpdateColliders();
    FlyTo(*parts.restingPlace, boss.wolfBaseSpeed);
    boss.Start(ChangeAltitude(RestingAltitude()));
}

void Wolf::SendBack() {
    HealthHandler& health = *weakSpot->healthHandler;
    if (state == WolfState::ACTIVE) Retreat();
    // Does not run after the Retreat above, which has already changed the state. ComeUp notices
    // the new state and brings the wolf down if needed.
    if (state == WolfState::GETTING_ACTIVE) {
        state = WolfState::RETREAT;
        FlyTo(*parts.restingPlace, boss.wolfBaseSpeed);
    }
    // Deals the whole remaining health as damage. As keepHealthAtOne is still set, one point is
    // left and the wolf stays alive.
    health.ForcedDamage(health.hp, false);
}

void Wolf::Die() {
    if (!IsAlive()) return;
    if (hasArrived) StopFighting();
    else ToggleShooting(false);
    weakSpot->motionHandler->StandStill(true);          // StopFighting lets some wolves fly on
    HealthHandler& health = *weakSpot->healthHandler;
    // Without this, the damage below would leave one point and IsAlive would stay true.
    health.keepHealthAtOne = false;
    health.ForcedDamage(health.hp, false);
    // Comes last, because the colliders go off on the strength of IsAlive being false.
    UpdateColliders();
}

// ---- fighting

void Wolf::GetNewRandomTarget() {
    formationTarget = WingmanManager::Instance()->GetRandomPlayerTarget(formationTarget.Get());
    weakSpot->formationTarget = formationTarget;
}

SceneObject* Wolf::Target() const { return formationTarget && formationTarget->target ? formationTarget->target->transform() : nullptr; }

// Resets the default weapons as well as switching the guns: on makes them shoot, off makes them
// reload. This covers wolfWeapons alone, so the judgement guns and the fire trail are handled by
// their own classes.
void Wolf::ToggleShooting(bool enabled) {
    for (const Ref<BossWeapon>& weapon : wolfWeapons) {
        weapon->shootingHandler->ToggleShooting(enabled, false);
        if (enabled) weapon->defaultWeapon()->ResetWeaponAndShoot(false, true);
        else weapon->defaultWeapon()->ResetWeaponAndReload(true, true);
    }
}

// Works out the colliders anew from state, isHidden and health, so call it after changing one of
// them. A wolf beaten at night thus stays untouchable when the night's end clears isHidden.
void Wolf::UpdateColliders() {
    if (state == WolfState::ACTIVE && !isHidden && IsAlive()) weakSpot->colliderHandler->EnableAllColliders(false);
    else weakSpot->colliderHandler->DisableAllColliders(false);
}

void Wolf::SetImmortal(bool immortal) {
    // Assigning an empty Block gives up the hold. The night's protection is a separate hold, kept
    // in `until`.
    protection = immortal ? weakSpot->Hold(Freedom::BE_HURT) : engine::Block();
}

// ---- the night, which the dark wolf brings: see DarknessWolf

void Wolf::Hide(Changes& until) {
    const auto hide = [](Wolf& wolf, bool hidden) {
        wolf.isHidden = hidden;
        wolf.UpdateColliders();
    };
    hide(*this, true);
    until.OnUndo(Ref(this), [hide](Wolf& wolf) { hide(wolf, false); });
    until.Hold(*weakSpot, Freedom::BE_HURT);
}

// Turns the wolf into a shadow that nothing can touch or hurt. In phase 3, the hunt, the wolf also stands still, silences its
// guns, and opens fire when the night is over.
void Wolf::JoinNight(Changes& until) {
    if (!IsAlive()) return;
    Hide(until);
    Boss_WolfPack::Shade(shaderManager, ShaderManager::HIGH_PRIORITY, Boss_WolfPack::nightColor, until);
    // In phase 1 the guns are left as they are, and no undo step is registered for them.
    if (!combinedAssault) return;
    ToggleShooting(false);
    until.Hold(*weakSpot, Freedom::MOVE);
    until.OnUndo(Ref(this), [](Wolf& wolf) {
        // The wolf may have died with the alpha during the night, and a dead wolf must not open
        // fire.
        if (wolf.IsAlive()) wolf.ToggleShooting(true);
    });
}

// ---- the ice wolf

void IceWolf::Arrive() {
    Wolf::Arrive();
    // Until now the nose was fixed downwards for the flight. From here on it follows the target.
    motion->ChangeRotationTarget(Target());
}

void IceWolf::GetNewRandomTarget() {
    Wolf::GetNewRandomTarget();
    // Activate picks a target before the wolf is ACTIVE, and the nose must stay down on the way. A
    // change of target during the fight turns the wolf at once.
    if (state == WolfState::ACTIVE) motion->ChangeRotationTarget(Target());
}

// ---- the wind wolf

void WindWolf::Arrive() {
    Wolf::Arrive();
    center = weakSpot->motionHandler->realPosition;
    movementTimer = 0;
    // Fight places the body itself in phase 1, so the motion handler must not pull it back to
    // activeTarget. In phase 3 the handler stays on and makes the wolf hover.
    if (!combinedAssault) weakSpot->motionHandler->StandStill(true);
}

// Flies a figure of eight, which grows out of its middle.
void WindWolf::Fight(float deltaTime) {
    if (combinedAssault) return;
    movementTimer += deltaTime;
    // x equals -sin(t) and y is sin(2t), so the path starts in the middle, reaches (-1, 0) after
    // about 1.6 seconds, crosses the middle after 3.1 and closes after 6.3.
    const Vec3 place(std::cos(movementTimer + engine::Pi / 2), std::sin(2 * movementTimer), 0);
    // The size grows during the first second. At 0.5 seconds the place (-0.48, 0.84) is halved to
    // (-0.24, 0.42), so the wolf does not jump.
    parts.body->SetPosition(center + place * engine::Clamp01(movementTimer));
}

void WindWolf::StopFighting() {
    Wolf::StopFighting();
    weakSpot->motionHandler->StandStill(false);
}

// ---- the fire wolf

FireWolf::FireWolf(Boss_WolfPack& pack, const WolfParts& wolfParts, std::vector<Ref<BossWeapon>> weapons, Ref<BossWeapon> trail)
    : Wolf(pack, wolfParts, std::move(weapons)), fireTrailWeapon(trail) {
    SetupRing();
    fireTrailWeapon->UseTrigger();
    // This gun does not shoot by itself. LeaveFireTrail fires it by distance flown.
    fireTrailWeapon->shootingHandler->ToggleShooting(false, false);
}

// Makes the ring of fire around the wolf. The flames are attached after the ring's Setup. Otherwise they would vanish with the
// ring, instead of burning out.
void FireWolf::SetupRing() {
    constexpr float radius = 1.5f;
    hellRing = SceneObject::Make("Hell Ring", parts.body.Get())->Add<HellRing>();
    hellRing->Setup({.spawner = parts.body, .altitude = boss.altitude, .faction = boss.faction, .baseHealth = 666,
                     .collisionDamage = boss.wolfFireInitialDPS, .colliderRadius = radius, .damageReference = weakSpot, .isActiveAbility = true});
    hellRing->colliderHandler->SetElementalType(DebuffEffectType::FIRE, boss.wolfFireDebuffDps, boss.wolfFireDebuffDpsInterval,
                                                boss.wolfFireDebuffDpsDuration);
    hellRing->colliderHandler->elementalDebuffData->stackable = true;
    SceneObject* flames = boss.wolfFireRing->object;
    VaskUtil::SetParentReset(flames, hellRing->object);
    flames->SetActive(true);
    LayerManager::SetupBaseRenderers(*hellRing, flames);
}

void FireWolf::Arrive() {
    Wolf::Arrive();
    ToggleFireRing(true);
    // Fight moves the body itself, so the motion handler has to let go of it until StopFighting.
    weakSpot->motionHandler->StandStill(true);
    fireTrailSpacingCounter = 0;
}

void FireWolf::Fight(float deltaTime) {
    constexpr float degreesPerSecond = 180;
    SceneObject& body = *parts.body;
    // Without a target the wolf keeps flying straight on. The limited turning speed makes it miss
    // and come round in an arc: at 6 units per second, the circle has a radius of 6 / pi, about
    // 1.9 units.
    if (const SceneObject* prey = Target()) VaskUtil::RotateTowards(&body, prey->Position(), degreesPerSecond, deltaTime, 360, 0);
    const float step = boss.RamSpeed() * deltaTime;
    // Drops z, so the wolf stays in the plane of the fight.
    body.SetPosition(Vec3(Vec2(body.Position() + body.Up() * step), 0));
    LeaveFireTrail(step);
}

void FireWolf::LeaveFireTrail(float deltaDistance) {
    constexpr float spacing = 0.7f;             // units at the highest altitude
    // The spacing shrinks with the altitude's scale: a factor of 0.5 gives 0.35 units. At full
    // scale and steps of 0.2, the flame comes at 0.8, and the extra 0.1 is dropped, so there is at
    // most one flame per frame.
    if ((fireTrailSpacingCounter += deltaDistance) < spacing * weakSpot->altitude->scaleFactor) return;
    fireTrailSpacingCounter = 0;
    fireTrailWeapon->altitude = weakSpot->altitude;
    fireTrailWeapon->weaponHandler->ShootAllWeapons(true);
}

void FireWolf::StopFighting() {
    Wolf::StopFighting();
    ToggleFireRing(false);
    weakSpot->motionHandler->StandStill(false);
}

// The ring burns on, but touches nobody, because players have been told to keep still.
void FireWolf::JoinNight(Changes& until) {
    Wolf::JoinNight(until);
    // The ring has its own collider handler, which hiding the wolf does not cover.
    until.Hold(*hellRing, Freedom::BE_TOUCHED);
}

void FireWolf::ToggleFireRing(bool ringEnabled) {
    if (!ringEnabled) {
        boss.wolfFireRing->Stop();
        hellRing->Despawn();
        return fireRingSfx.StopNow();
    }
    // The flames are children of the ring, so the ring comes first and then they restart.
    hellRing->Spawn(weakSpot->altitude, weakSpot.Get());
    boss.wolfFireRing->Restart();
    // The handle is kept so that switching the ring off can stop this sound.
    fireRingSfx = Sounds::Play(SoundFxLabel::Boss_WolfPack_HellRing, {.source = parts.body, .alwaysHearable = true});
}

} // namespace Vask
