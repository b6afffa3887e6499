/*
 * Runs one egg through repeated uses, with a single aircraft that is made at load and reused at
 * each hatching. Spawn lays the egg, Movement and Tick bring it to the point of cracking, and a
 * clip event then calls AnimTriggerHatch, which lets the aircraft out. From there the aircraft
 * decides when the egg is free again: ReturnToInternalPool parks it and sends the egg back. If the
 * shell is destroyed earlier, DeathEffect frees the egg instead. IsReadyToBeUsed and
 * aircraftLaunched tell the methods which of these stages the egg is in.
 */
#include "bosses/snake/SnakeEgg.h"

#include "audio/Sounds.h"
#include "bosses/common/Switcher.h"
#include "bosses/snake/Boss_Snake.h"
#include "core/VaskMath.h"
#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/content/Template.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "hud/player/NPCAircraftInfoHUD.h"
#include "motion/MotionHandler.h"
#include "motion/motions/CirclingMotions.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/aircraft/Aircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/DeathHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(SnakeEgg, SimpleCollidingObject, animator, animator_move, eggBaseGfx, setActiveOnRespawn, setInActiveOnRespawn, deathSwitch)

// ---- while the level loads

void SnakeEgg::Setup(Boss_Snake& owner, const Settings& newSettings) {
    constexpr float radius = 0.55f, growing = 0.5f;
    boss = &owner;
    settings = newSettings;
    // From here on the switch doesn't move along with the egg, so DeathEffect has to put it at the
    // egg's place first.
    VaskUtil::SetParentReset(deathSwitch->object, BattleArea::Instance()->MissionRelated.Get());
    SimpleCollidingObject::Setup({.spawner = owner.object, .altitude = owner.altitude, .faction = owner.faction, .baseHealth = settings.health,
                                  .collisionDamage = settings.collisionDamage, .colliderRadius = radius, .damageReference = &owner,
                                  .colliderType = ColliderType::GROUND, .upscaleDuration = growing});
    delayedReturnToSpawner = true;
    hpBar = MakeHealthBar(*this, 50);
    SetupSpawns();
    StopEggAnimation();
}

NPCAircraftInfoHUD* SnakeEgg::MakeHealthBar(VaskModularUnit& unit, float height) const {
    constexpr float shownFor = 4;       // seconds
    const HUDManager& hud = *GameController::Instance()->hudManager;
    auto* bar = engine::Instantiate(hud.healthBoxTemplate->Root(), hud.activeHUDRect->object)->Get<NPCAircraftInfoHUD>();
    bar->SetupDisplay(unit, {0, height}, 1, shownFor, nullptr);
    return bar;
}

void SnakeEgg::SetupSpawns() {
    Ref pool = AircraftPool::Instance();
    hatchlingData = pool->TranslateAircraftID(settings.aircraftId);
    for (Aircraft* made : pool->GenerateAircraftForPrivateUse(settings.aircraftId, 1, object)) pooledAircraft = made;
    if (!pooledAircraft) return;
    ProjectilePool::Instance()->GenerateProjectilesForSpecificAircraft(*hatchlingData, 1);
    Aircraft& hatchling = *pooledAircraft;
    hatchling.Initialize({.faction = boss->faction, .aircraftData = *hatchlingData, .altitude = ALTITUDE::GetEnumFromAltitude(altitude),
                          .modifiers = settings.spawnMods});
    hatchling.backToPoolAlternative = {this, &SnakeEgg::ReturnToInternalPool};
    // The hatchling circles the egg's own object, which therefore has to stay in place after
    // hatching. The direction is drawn once per egg, not at each hatching.
    hatchling.motionHandler->ImmediateBehaviourChange(std::make_shared<SpiralMotion>(
        &hatchling, FACING::PATH, object,
        SpiralMotion::Spiral{.radiusStart = 0.5f, .radiusEnd = settings.circleMaxSize, .radiusChangeDuration = 2, .angleVelocity = 180,
                             .clockwise = engine::Random::Play().Value() > 0.5f}));
    hatchling.shootingHandler->ImmediateBehaviourChange(std::make_shared<BarrageShootingBehaviour>());
    MakeHealthBar(hatchling, 30);
    // aircraftLaunched is still false here, so this only parks the hatchling inside the egg and
    // doesn't go on to ReturnToSpawner.
    ReturnToInternalPool(&hatchling);
}

// ---- from being laid until the shell cracks

void SnakeEgg::Spawn(ALTITUDE* newAltitude, float speed, Vec3 targetPosition, const IHaveRenderer* relativeTo) {
    SimpleCollidingObject::Spawn(newAltitude, relativeTo);
    motionTargetPosition = targetPosition;
    ejectSpeed = speed;
    spawnTimer = 0;
    stationaryPositionReached = IsReadyToBeUsed = aircraftLaunched = hatchingActive = false;
    Start(SetSpawnGameObjectStates());
    // A trigger left over from the last use would crack the new egg as soon as its animator runs.
    animator->ResetTrigger("CrackEgg");
    hpBar->SetForcedInvisibility(false);
}

// Undoes what the last use changed, a frame after Spawn. A part that is in both lists ends up
// inactive, because the second loop runs last.
Routine SnakeEgg::SetSpawnGameObjectStates() {
    co_await NextFrame();
    for (const Ref<SceneObject>& part : setActiveOnRespawn) part->SetActive(true);
    for (const Ref<SceneObject>& part : setInActiveOnRespawn) part->SetActive(false);
}

void SnakeEgg::Movement() {
    constexpr float isThere = 0.3f;
    if (stationaryPositionReached) return;
    const Vec2 place = engine::MoveTowards(Vec2(object->Position()), Vec2(motionTargetPosition), ejectSpeed * timeRef->deltaTime);
    object->SetPosition(Vec3(place, 0));
    // The egg stops up to 0.3 units short of its target and isn't moved onto it. Both animators
    // were off during the flight and start together here.
    if (glm::distance(place, Vec2(motionTargetPosition)) >= isThere) return;
    stationaryPositionReached = true;
    object->SetAngles({0, 0, 180});
    for (const auto& part : {animator, animator_move}) {
        part->SetEnabled(true);
        part->Restart();
        part->StartPlayback();
    }
}

void SnakeEgg::SetAnimationSpeed(float speed) {
    for (const auto& part : {animator, animator_move}) part->speed = speed;
}

void SnakeEgg::Tick() {
    constexpr float fastest = 3;
    SimpleCollidingObject::Tick();
    if (isDead || hatchingActive || VaskTime::isPaused) return;
    spawnTimer += timeRef->deltaTime;
    // With a spawnDuration of 4, the speed is 2 after two seconds and 3 after four. If the flight
    // takes longer than that, the speed stays at 3 and the egg cracks once it has arrived.
    SetAnimationSpeed(engine::Lerp(1.0f, fastest, engine::Clamp01(spawnTimer / settings.spawnDuration)));
    if (spawnTimer < settings.spawnDuration || !stationaryPositionReached) return;
    // Makes the egg crack only once per use. It also ends the speeding up above, which would
    // otherwise overwrite the normal speed that the cracking clip gets below.
    hatchingActive = true;
    animator->SetTrigger("CrackEgg");
    animator->speed = 1;
    Sounds::Play(SoundFxLabel::SnakeEggCrack, {.source = object, .follow = false});
}

// ---- hatching

void SnakeEgg::AnimTriggerHatch() {
    if (isDead || aircraftLaunched || !pooledAircraft) return;
    // The empty egg stays in use until its aircraft is done, so nothing may destroy or touch it
    // meanwhile. ReturnToInternalPool makes it mortal again.
    healthHandler->SetImmortal(true);
    colliderHandler->DisableAllColliders(false);
    hpBar->SetForcedInvisibility(true);
    aircraftLaunched = true;
    TriggerSpawn();
}

void SnakeEgg::TriggerSpawn() {
    Aircraft& hatchling = *pooledAircraft;
    hatchling.BeginLife({.part = NewLife::Part::Extra, .altitude = CameraSystem::Instance()->currentAltitude,
                         .parent = BattleArea::Instance()->MissionRelated.Get(), .place = object->Position(), .heading = object->Angles().z});
    hatchling.formationTarget = WingmanManager::Instance()->GetRandomPlayerTarget(nullptr);
    hatchling.weaponHandler->ResetAllWeaponShootingTimings(true);
    LayerManager::SortRelative(&hatchling, this, RelativeHeight::UNDER, RelativeHeight::SAME, true);
    for (const Ref<SceneObject>& part : eggBaseGfx) part->SetActive(false);
    Sounds::Play(SoundFxLabel::SnakeEggSpawn, {.source = hatchling.object});
}

void SnakeEgg::ReturnToInternalPool(Aircraft* aircraft) {
    aircraft->debuffHandler->CleanUpDebuffs(false);
    aircraft->SetGotActivated(false);
    aircraft->ToggleAllComponents(false);
    VaskUtil::SetParentReset(aircraft->object, object);
    aircraft->object->SetActive(false);
    IsReadyToBeUsed = true;
    // Only an aircraft that had hatched takes the egg back with it. The flag is cleared in the
    // same step, so a second call can't return the egg twice.
    if (!std::exchange(aircraftLaunched, false)) return;
    healthHandler->SetImmortal(false);
    ReturnToSpawner();
}

// ---- when the egg or its aircraft is destroyed

void SnakeEgg::KillMe() {
    if (IsReadyToBeUsed) return;
    // The egg is immortal by now, so the kill has to go to the aircraft.
    if (aircraftLaunched) return pooledAircraft->healthHandler->KillIt(nullptr, true);
    SetAnimationSpeed(0);
    healthHandler->KillIt(nullptr, true);
}

void SnakeEgg::DeathEffect() {
    Sounds::Play(SoundFxLabel::SnakeEggCrack, {.source = object, .follow = false});
    deathSwitch->object->SetPosition(object->Position());
    deathSwitch->Undo();
    deathSwitch->Activate();
    // An egg destroyed before hatching can be laid again at once. After hatching, its aircraft is
    // still out, so the egg stays taken until ReturnToInternalPool.
    IsReadyToBeUsed = !aircraftLaunched;
}

void SnakeEgg::ReturnToSpawner() {
    SimpleCollidingObject::ReturnToSpawner();
    StopEggAnimation();
    // Setup makes the bar only after the base class is set up, so an earlier return finds none.
    if (hpBar) hpBar->SetForcedInvisibility(true);
}

void SnakeEgg::StopEggAnimation() {
    for (const auto& part : {animator, animator_move}) part->SetEnabled(false);
}

} // namespace Vask
