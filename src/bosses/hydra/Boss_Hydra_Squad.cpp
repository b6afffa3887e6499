#include "bosses/hydra/Boss_Hydra.h"

#include "engine/particles/ParticleSystem.h"
#include "hud/player/NPCAircraftInfoHUD.h"
#include "units/aircraft/Aircraft.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

namespace {
// Indices into `axisSquad`. An ace fires at a signal of the shooting pattern. The signal's number is the ace's index plus one,
// because signal 0 calls in a formation (see specialSignalNames).
enum AceRole : std::size_t { Airgunner, Engineer, Aerobatic };
}

// ---- while the level loads

void Boss_Hydra::GenerateSquad() {
    constexpr float forGood = 666;
    SceneObject* formation = SceneObject::Make("EnemySquadFormation", BattleArea::Instance()->object);
    const auto add = [&](const std::string& record, const Effect& dodgeEffect, const Ref<engine::Material>& outline, void (Boss_Hydra::*bequeath)()) {
        dodgeEffect->material = outline;
        Aircraft& aircraft = *axisSquad.emplace_back(record, *this, formation, Vec2(0), dodgeEffect.Get()).aircraft;
        aircraft.onDeath.Add(this, bequeath);
        NPCAircraftInfoHUD::Make()->SetupDisplay(aircraft, {0, 62}, 1.5f, forGood, nullptr);
    };
    add(axisAirgunnerAircraftDbID, dodgeEffectAirgunner, outlineAirgunner, &Boss_Hydra::TransferRocketAbility);
    add(axisEngineerAircraftDbID, dodgeEffectEngineer, outlineEngineer, &Boss_Hydra::TransferRepairAbility);
    add(axisAerobaticAircraftDbID, dodgeEffectAerobatic, outlineAerobatic, &Boss_Hydra::TransferAdvancedDodgeAbility);
    SetupSquadAbilities();
}

void Boss_Hydra::SetupSquadAbilities() {
    constexpr int stock = 50;
    Ref pool = ProjectilePool::Instance();
    pool->GenerateNewPoolObject(*pool->GetProjectileData(EnemySquadMember::rocketName), stock, true);

    const WeaponData& original = *originalRocketWeaponData;
    rocketProjectile = std::make_shared<ProjectileData>();
    rocketData = std::make_shared<WeaponData>();
    rocketData->soundEffect = WeaponSounds::MissileShort;
    rocketData->muzzleFxSize = original.muzzleFxSize;
    rocketData->timeToReload = original.timeToReload;
    rocketData->numberOfBullets = original.numberOfBullets;
    rocketData->delayBetweenShots = original.delayBetweenShots;
    rocketData->shotsBeforeReload = original.shotsBeforeReload;
    rocketData->volleyWidth = original.volleyWidth;
    rocketData->difficultyModule = original.difficultyModule;
    ProjectileWeaponData& shot = rocketData->projectileWeaponData.emplace();
    shot.projectileData = rocketProjectile.get();
    shot.flightSpeed = original.projectileWeaponData->flightSpeed;
    shot.damageMin = original.projectileWeaponData->damageMin;
    shot.damageMax = original.projectileWeaponData->damageMax;

    axisSquad[Airgunner].rocketsUnlocked = true;        // its own guns are rockets already
    axisSquad[Engineer].UnlockRepairAura();
    axisSquad[Aerobatic].AdjustDodge();
}

// ---- the fight

Routine Boss_Hydra::Phase3() {
    P3PhaseSetup();
    co_await GlideTo(InBattleArea(p3RestingPosition), p3MaxMovementSpeed * float(altitude->scaleFactor));
    co_await Start(TiltToAltitude(&ALTITUDE::LOW));
    P3WakeSquad();
    while (!P3SquadArrives()) co_await NextFrame();
    for (;; co_await NextFrame()) P3Action();
}

// Sends the aces to their places. On a narrow screen the outer places move in, so that players can reach them.
void Boss_Hydra::P3PhaseSetup() {
    constexpr float roomToCircle = 1;
    const float side = std::min(8.0f, InBattleArea({1, 0}).x - roomToCircle);
    formationPositions = {Vec2(0, 0), Vec2(-side, 2), Vec2(side, 2)};
    const Vec2 edge(BattleArea::Instance()->battleAreaExtendedBounds.extents);
    const Vec2 entrances[] = {{0, edge.y + 3}, {-edge.x - 1, edge.y}, {edge.x + 1, edge.y}};
    for (std::size_t i = 0; i < axisSquad.size(); ++i) {
        axisSquad[i].aircraft->object->SetLocalPosition(Vec3(entrances[i], 0));
        axisSquad[i].MoveSignal(formationPositions[i]);
        axisSquad[i].SpawnSignal();
    }
    targetSwitchTimer = 0;
    UpdateRandomTargetsForSquad();
    shootingPatternModule.Reset(p3Weapons);
}

// Shows the hydra being repaired at the low altitude, and takes the aces to the altitude of the players.
void Boss_Hydra::P3WakeSquad() {
    if (bloodBoltEffect) bloodBoltEffect->Play();
    PutOutWingFlames();
    for (EnemySquadMember* ace : LivingAces()) {
        ace->aircraft->object->SetLocalAngles({0, 0, 180});
        ace->aircraft->SetNewAltitude(ALTITUDE::GetEnumFromAltitude(CameraSystem::Instance()->currentAltitude), true, true);
    }
}

bool Boss_Hydra::P3SquadArrives() {
    bool areThere = true;
    for (EnemySquadMember* ace : LivingAces()) areThere &= ace->Arrive();
    if (!areThere) return false;
    for (EnemySquadMember* ace : LivingAces()) ace->Toggle(true);
    // The aces first change places after half the time. Otherwise a strong squad would shoot one of them down before that.
    targetSwitchTimer = p3SquadTargetSwitchDuration / 2;
    axisSquad[Engineer].aircraft->shootingHandler->SetNewActivationDelay(4, true);
    axisSquad[Aerobatic].aircraft->shootingHandler->SetNewActivationDelay(2, true);
    return true;
}

void Boss_Hydra::P3Action() {
    if ((squadRepairTimer += DeltaTime()) >= squadRepairDelay) {
        squadRepairTimer = 0;
        for (EnemySquadMember* ace : LivingAces()) ace->CureDaPain();
    }
    if (IsTimeToSwitchTargets(p3SquadTargetSwitchDuration)) {
        UpdateRandomTargetsForSquad();
        ChangeSquadFormationPositions();
    }
    shootingPatternModule.Update();
    for (std::size_t i = 0; i < axisSquad.size(); ++i) {
        EnemySquadMember& ace = axisSquad[i];
        if (!ace.IsAlive()) continue;
        ace.TurnToTarget();
        ace.UpdateFormationPosition();
        if (shootingPatternModule.SignalBegan(int(i) + 1)) ace.TriggerShooting();
    }
}

std::vector<EnemySquadMember*> Boss_Hydra::LivingAces() {
    std::vector<EnemySquadMember*> living;
    for (EnemySquadMember& ace : axisSquad)
        if (ace.IsAlive()) living.push_back(&ace);
    return living;
}

void Boss_Hydra::UpdateRandomTargetsForSquad() {
    for (EnemySquadMember& ace : axisSquad) ace.target = WingmanManager::Instance()->GetRandomPlayerTarget(nullptr);
}

// Gives the aces new places. Three aces change places in a circle, two aces swap sides, and a single ace stays in the middle.
void Boss_Hydra::ChangeSquadFormationPositions() {
    const auto turn = std::size_t(++formationPositionSwitcher);
    const std::vector<EnemySquadMember*> living = LivingAces();
    for (std::size_t i = 0; i < living.size(); ++i) living[i]->MoveSignal(formationPositions[(turn + i) % living.size() + (living.size() == 2)]);
}

// ---- an ace that falls leaves its ability to the others

void Boss_Hydra::TransferRocketAbility() {
    for (EnemySquadMember* ace : LivingAces()) ace->RocketTime(*rocketData);
}

void Boss_Hydra::TransferRepairAbility() {
    for (EnemySquadMember* ace : LivingAces()) ace->UnlockRepairAura();
}

void Boss_Hydra::TransferAdvancedDodgeAbility() {
    for (EnemySquadMember* ace : LivingAces()) ace->AdjustDodge();
}

} // namespace Vask
