/*
 * Prepares a boss of four phases while the level loads, and runs the first, in which the eagle's
 * three young fight in its place. Phase1 flies the eagle in, sends out the young and then calls
 * P1Action in every frame, which moves them and calls in the next one as health drops. The script
 * itself never ends; AllWingmenBeaten decides when the phase is over. Meanwhile the eagle lies at
 * a low altitude, tinted, until P1PhaseEnded brings it back to the altitude of the camera.
 */
#include "bosses/eagle/Boss_Eagle.h"

#include "bosses/common/BossWeapon.h"
#include "bosses/common/Switcher.h"
#include "bosses/eagle/ElectroEgg.h"
#include "core/time/Waits.h"
#include "database/GlobalVibrationData.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/input/Input.h"
#include "engine/particles/ParticleSystem.h"
#include "input/vibration/VibrationManager.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/Projectile.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(Boss_Eagle, GiantEagle, eagleSpriteReference, p1StartPosition, p1IntroSpeed, p1InitialDelayTillWingmanActivation, p1WingmanAirgunner,
       p1WingmanAerobatic, p1WingmanEngineer, p1WingmanAirgunnerMotionAnchor, p1WingmanAerobaticMotionAnchor, p1WingmanEngineerMotionAnchor,
       p1WingmenTargetSwitchDuration, p1GunnerbaseSpeed, p1GunnerDistanceReference, p1GunnerShootingSpeedModMin, p1GunnerShootingSpeedModMax,
       p1AerobaticBaseSpeed, p1AerobaticSpeedChangeDuration, p1AerobaticStrafingHeight, p1AerobaticStrafingExtent, p1AerobaticStrafingSpeedMin,
       p1AerobaticStrafingSpeedMax, p1AerobaticDodgeChance, p1EngineerStrafingHeight, p1EngineerStrafingExtent, p1EngineerBaseSpeed,
       p1EngineerStrafingSpeed, p1EngineerCrankItUpDuration, p1EngineerHealingFactor, p1EngineerExtremeValue, p1EngineerReloadFactorExtreme,
       p1EngineerBurstFactorExtreme, p1EngineerSpeedFactorExtreme, p1EngineerMaxHpFactorExtreme, p1EngineerCrankItUpFx,
       p1AerobaticHpForGunnerSpawn, p1AerobaticHpForEngineerSpawn, p1GunnerHpForEngineerSpawn, p2MotionCenter, p2IntroSpeed, p2ChargeSpeed,
       p2EnrageStartTime, p2EnrageMaxTime, p2spawnDurationBase, p2spawnDurationEnraged, p2DelayTillFirstSpawn, p2DelayCharge, p2EggTransform,
       p2EggStartAnchor, p2Egg, p2EggRecreation, eggEmission, p2EggWarningMessageDisplayDuration, eggText, p3EnrageStartTime, p3EnrageMaxTime,
       p3EagleMaxStrafingSpeed, p3EagleStrafingExtent, electroBombShootingDelayBase, electroBombShootingDelayEnraged, electroBombPositions,
       electroBombHpModifier, p4IntroFallbackSpeed, p4FallbackHeight, p4EagleMaxStrafingSpeed, p4EagleStrafingExtent, rocketName,
       rocketDamageMin, rocketDamageMax, rocketReloadTime, rocketShootingSpeed, upperBoundaryForDeath, lowerBoundaryForDeath,
       p4DeathStruggleDuration, p4DeathLocation, p4finalDeathTilt, p4DeathFinalScaleModifier, theEagleHasLanded)

BossNeeds Boss_Eagle::Needs() const {
    return {.phases = {{.weakSpots = 3, .slots = {GUNNER_SLOT, AEROBATIC_SLOT, ENGINEER_SLOT}},
                       {.weakSpots = 2, .patterns = true},
                       {.weakSpots = 1, .slots = {SCREAM_SLOT, BOMB_SLOT}, .patterns = true},
                       {.weakSpots = 1, .patterns = true}},
            .fields = {"tail", "p1WingmanAirgunner", "p1WingmanAerobatic", "p1WingmanEngineer", "p1WingmanAirgunnerMotionAnchor",
                       "p1WingmanAerobaticMotionAnchor", "p1WingmanEngineerMotionAnchor", "p2EggTransform", "p2EggStartAnchor", "p2Egg",
                       "p2EggRecreation", "electroBombPositions"},
            .clipEvents = {"Bukawk", "EggInTheHole", "EagleScream"}};
}

// The order here gives the indices used elsewhere: `phases[2]` is the third phase, and
// EndCurrentPhase switches on the same numbers. Phase1 loops without end, so it needs a finish
// test of its own.
void Boss_Eagle::GeneratePhases() {
    AddPhase({.script = &Boss_Eagle::Phase1, .PhaseIsFinished = &Boss_Eagle::AllWingmenBeaten, .PhaseEnded = &Boss_Eagle::P1PhaseEnded});
    AddPhase({.script = &Boss_Eagle::Phase2, .PhaseIsFinished = &Boss_Eagle::P2WeakSpotsDestroyed, .PhaseEnded = &Boss_Eagle::P2PhaseEnded});
    AddPhase({.script = &Boss_Eagle::Phase3, .PhaseEnded = &Boss_Eagle::P3PhaseEnded});
    AddPhase({.script = &Boss_Eagle::Phase4, .PhaseIsFinished = &Boss_Eagle::Parricide, .PhaseEnded = &Boss_Eagle::P4PhaseEnded});
}

// ---- while the level loads

void Boss_Eagle::Preload(const BossData& data, const EventData_Boss& bossEventData) {
    constexpr int SPAWN_POOL_COUNT = 4;
    GiantEagle::Preload(data, bossEventData);
    SetupWingmen();
    // Found even while the egg is switched off. The egg's Initialize takes the weak spot by
    // reference, so the search must come first and must succeed.
    p2EggWeakspot = p2EggTransform->GetInChildren<WeakSpot>(engine::WithInactive);
    p2Egg->Initialize(*p2EggWeakspot);
    // From here on the egg moves with the battle area and no longer with its former parent.
    // KeepWorld leaves it where it is at this moment.
    p2EggTransform->SetParent(BattleArea::Instance()->MissionRelated.Get(), engine::KeepWorld);
    eggLine = BossLine(CharacterIdentity::AXIS_LISBET_MORROW, {.textMakro = eggText, .duration = 6, .entryPosition = DialogueBoxDirection::BOTTOM});
    PrepareScream(phases[2]);
    SetupBombs();
    SetupRockets();
    PrepareAdds(SPAWN_POOL_COUNT, false);
    p2Weapons = PrepareShootingPatternWeapons(1);
    p3Weapons = PrepareShootingPatternWeapons(2);
    p4Weapons = PrepareShootingPatternWeapons(3);
    // The first phase has no gun pattern, so the module starts with the weapons of the second.
    shootingPatternModule = ShootingPatternModule(p2Weapons, timeRef);
}

// The array owns the young, and each is given the eagle it belongs to. All three places must be
// filled, because the code of the first phase uses them without a test for null.
void Boss_Eagle::SetupWingmen() {
    p1EagleWingmen[AEROBATIC] = std::make_unique<AerobaticWingman>(*this);
    p1EagleWingmen[GUNNER] = std::make_unique<GunnerWingman>(*this);
    p1EagleWingmen[ENGINEER] = std::make_unique<EngineerWingman>(*this);
}

// Keeps the gun for ball lightning from firing by itself, because CheckForElectrobombs tells each ball where to go.
void Boss_Eagle::SetupBombs() {
    // Only the first weapon in the slot is used, and the slot must hold at least one.
    electroBombWeapon = phases[2].WeaponsInSlot(BOMB_SLOT).at(0);
    electroBombWeapon->shootingHandler->ToggleShooting(false, true);
    for (const Ref<SceneObject>& place : electroBombPositions) {
        // Hung under the battle area, the places for the balls stay put there when the eagle
        // moves.
        place->SetParent(BattleArea::Instance()->MissionRelated.Get(), engine::KeepWorld);
        electroBombAnchors.push_back({place});
    }
}

void Boss_Eagle::SetupRockets() {
    constexpr int stock = 120;
    Ref pool = ProjectilePool::Instance();
    // The stock of rockets is made now, while the level loads, and not when the first of them is
    // fired.
    pool->GenerateNewPoolObject(*pool->GetProjectileData(rocketName), stock, true);
    rocketProjectile = std::make_shared<ProjectileData>();
    rocketData = std::make_shared<WeaponData>();
    rocketData->soundEffect = WeaponSounds::MissileShort;
    rocketData->timeToReload = rocketReloadTime;
    ProjectileWeaponData& shot = rocketData->projectileWeaponData.emplace();
    // This is a bare pointer, which owns nothing. The member `rocketProjectile` keeps the
    // projectile data alive and must not be replaced or released while `rocketData` is in use.
    shot.projectileData = rocketProjectile.get();
    shot.flightSpeed = rocketShootingSpeed;
    shot.damageMin = rocketDamageMin;
    shot.damageMax = rocketDamageMax;
    shot.useSpawnVibration = true;
    shot.spawnVibrationType = VibrationType::Skill_Rockets;
    shot.spawnVibrationCurve = VibrationManager::Curves().specialSkillData.skillRocketLaunch;
}

// ---- skips

// Skips the phase. In the first phase, in which the eagle's three young fight (`p1EagleWingmen`), holding right Control beats
// only one of them, and holding left Control only hurts the aerobatic one.
void Boss_Eagle::EndCurrentPhase() {
    switch (currentPhaseIndex) {
        case 0:
            if (engine::Input::IsHeld(engine::Key::RightControl)) {
                // Takes the first one in the array that is not beaten yet, so repeated presses
                // beat them one by one. When none is left, the search gives the end and nothing
                // happens.
                const auto next = std::ranges::find_if(p1EagleWingmen, [](const auto& young) { return !young->IsBeaten(); });
                if (next != p1EagleWingmen.end()) (*next)->KnockOut();
            } else if (engine::Input::IsHeld(engine::Key::LeftControl)) {
                p1EagleWingmen[AEROBATIC]->DealOneThirdHpDamage();
            } else {
                // The skip may come while the eagle is still flying in, so it is put where that
                // flight would have ended.
                object->SetPosition(Vec3(InBattleArea(p1StartPosition), 0));
                for (const auto& young : p1EagleWingmen) young->KnockOut();
            }
            // Leaves without the base class: with all the young beaten, AllWingmenBeaten ends the
            // phase in the usual way.
            return;
        // Breaks the egg, too. After laying it, the eagle leaves and comes back only when the egg is broken, and the phase cannot
        // end before that.
        case 1: DestroyWeakSpot(p2EggWeakspot.Get()); [[fallthrough]];
        case 2: return Boss::EndCurrentPhase();
        default: return;                                // the retreat cannot be skipped
    }
}

// ---- the first phase: the eagle's three young

void Boss_Eagle::SignalWingmanActivation(WingmanType wingman) {
    // P1Action asks again in every frame while health is low, so a young one that has already been
    // activated must be passed over.
    if (p1EagleWingmen[wingman]->IsInactive()) p1EagleWingmen[wingman]->Activate();
}

Routine Boss_Eagle::Phase1() {
    co_await FlyTo(InBattleArea(p1StartPosition), p1IntroSpeed);
    // The young set out only when the eagle has arrived. The aerobatic one is activated after a
    // further wait, and P1Action calls the other two.
    for (const auto& young : p1EagleWingmen) young->LeaveNest();
    co_await WaitOn(*timeRef, p1InitialDelayTillWingmanActivation);
    SignalWingmanActivation(AEROBATIC);
    colliderHandler->DisableAllColliders(false);
    ChangeLayer(&ALTITUDE::LOW);
    for (;; co_await NextFrame()) P1Action();
}

// Moves the eagle's young for a frame, and calls the next one into the fight when another's health is low.
void Boss_Eagle::P1Action() {
    for (const auto& young : p1EagleWingmen) young->Update(DeltaTime());
    const float aerobat = p1EagleWingmen[AEROBATIC]->Health(), gunner = p1EagleWingmen[GUNNER]->Health();
    if (aerobat <= p1AerobaticHpForGunnerSpawn) SignalWingmanActivation(GUNNER);
    // Either of the two can bring in the engineer. The tests do not exclude each other: with
    // limits of 0.6 for the gunner and 0.3 for the engineer, a hit that takes the aerobatic one
    // from 0.7 to 0.2 calls both in the same frame.
    if (aerobat <= p1AerobaticHpForEngineerSpawn || gunner <= p1GunnerHpForEngineerSpawn) SignalWingmanActivation(ENGINEER);
}

// The algorithm applies the member function through each unique_ptr, so no lambda is needed. An
// empty place in the array would be dereferenced, too.
bool Boss_Eagle::AllWingmenBeaten() { return std::ranges::all_of(p1EagleWingmen, &EagleWingman::IsBeaten); }

void Boss_Eagle::P1PhaseEnded() {
    ChangeLayer(CameraSystem::Instance()->currentAltitude);
}

// Moves the eagle to another altitude. At LOW it is tinted blue-grey, as if far away, so that players attack its young instead.
void Boss_Eagle::ChangeLayer(ALTITUDE* newAltitude) {
    const SortingLayers layer = LayerManager::GetSortingLayerForALtitude(newAltitude);
    for (const Ref<SceneObject>& part : eagleSpriteReference)
        LayerManager::SetSortingLayer(part->GetAllInChildren<engine::Renderer>(engine::WithInactive), layer, RelativeSorting::MIDDLE);
    // Altitudes are compared by address, so callers must pass ALTITUDE::LOW itself and not a copy.
    // Fade and tilt are started side by side, and the caller does not wait for them.
    Start(Fade(newAltitude == &ALTITUDE::LOW ? Color(0.42f, 0.47f, 0.58f, 1) : Color()));
    Start(TiltToAltitude(newAltitude));
}

Routine Boss_Eagle::Fade(Color to) {
    // `shade` remembers the tint between calls and takes its new value at once. After a fade to
    // blue-grey, the next one therefore starts from blue-grey.
    const Color from = std::exchange(shade, to);
    std::vector<Ref<engine::SpriteRenderer>> pictures;
    for (const Ref<SceneObject>& part : eagleSpriteReference)
        for (engine::SpriteRenderer* picture : part->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive)) pictures.emplace_back(picture);
    // Pictures are tested in each frame, since one may be gone before the fade ends. Each keeps
    // its own alpha, so that transparent parts stay transparent. A red of 1 that goes to 0.42 is
    // at 0.71 halfway.
    for (Tween fade(*timeRef, 1.2f); fade; co_await fade.Next())
        for (const Ref<engine::SpriteRenderer>& picture : pictures)
            if (picture) picture->color = engine::Lerp(from, to, fade.Part()).WithAlpha(picture->color.a);
}

Routine Boss_Eagle::DelyaedWingmenDeactivation() {
    co_await WaitOn(*timeRef, 3);
    // The young are hidden but not deleted, so AllWingmenBeaten can still ask them.
    for (const auto& young : p1EagleWingmen) young->Hide();
}

} // namespace Vask
