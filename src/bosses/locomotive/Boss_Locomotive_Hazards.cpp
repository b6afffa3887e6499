/*
 * Runs the boss's two hazards, air mines and a trail of fire. SetupAirMines fills a fixed stock
 * that must exist before DropAirMine takes from it. Waves and single targeted mines share one
 * timer and one interval: DrawNextWave draws the interval for waves, while Enrage sets it for
 * targeted mines. The fire trail depends on the distance flown instead, which LeaveFireTrail adds
 * up from speed and time.
 */
#include "bosses/locomotive/Boss_Locomotive.h"

#include "bosses/common/BossWeapon.h"
#include "engine/content/Template.h"
#include "motion/MotionHandler.h"
#include "units/contacts/SimpleCollidingObject.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"

namespace Vask {

// ---- mines

void Boss_Locomotive::SetupAirMines() {
    constexpr std::size_t airMinePoolingAmount = 30;
    // Only fills the stock up to 30, so a repeated call adds nothing.
    while (airMines.size() < airMinePoolingAmount) {
        auto* mine = engine::Instantiate(airMinePrefab->Root())->Get<SimpleCollidingObject>();
        mine->Setup({.spawner = object, .altitude = altitude, .faction = FACTION::ATTACK_ALL, .baseHealth = airMineHealth,
                     .collisionDamage = airMineCollisionDamage, .colliderRadius = airMineCollisionRadius, .damageReference = this,
                     .colliderType = ColliderType::AIRCRAFT});
        mine->delayedReturnToSpawner = true;
        airMines.emplace_back(mine);
    }
}

void Boss_Locomotive::BeginAirMineWaves(Vec2 counts, Vec2 intervals) {
    spawnedAirminesMinMax = counts;
    airMineSpawnRateMinMax = intervals;
    allowAirmineSpawn = true;
    // Must come after the ranges are stored, since it draws from them. The first wave comes after
    // a full interval.
    DrawNextWave();
}

void Boss_Locomotive::DrawNextWave() {
    airMineSpawnTimer = 0;
    airMineSpawnTiming = engine::Random::Play().Float(airMineSpawnRateMinMax.x, airMineSpawnRateMinMax.y);
    // The cast cuts off the fraction: 5.9 gives 5 mines, and a range of 5 to 5 gives 5.
    spawnedAirminesCount = int(engine::Random::Play().Float(spawnedAirminesMinMax.x, spawnedAirminesMinMax.y));
}

// Drops a mine from above the screen: the one that was dropped longest ago, even if it is still in play.
SimpleCollidingObject& Boss_Locomotive::DropAirMine(float x) {
    // Moves the front mine to the back, so A, B, C becomes B, C, A and A is dropped. The stock
    // must not be empty.
    std::ranges::rotate(airMines, airMines.begin() + 1);
    SimpleCollidingObject& mine = *airMines.back();
    mine.Spawn(altitude, nullptr);
    const Vec2 place(x, 1.2f * BattleArea::Instance()->battleAreaBounds.Max().y);
    mine.object->SetPosition(Vec3(place + engine::Random::Play().InsideDisc() * airMineSpawnPositionRandomizeFactor, 0));
    return mine;
}

void Boss_Locomotive::SpawnAirMines() {
    if (airMineSpawnTimer < airMineSpawnTiming) {
        airMineSpawnTimer += DeltaTime();
        return;
    }
    const float width = BattleArea::Instance()->battleAreaBounds.Size().x;
    // Puts one mine in the middle of each of equally wide strips. A width of 20 and 5 mines give
    // -8, -4, 0, 4 and 8, before the random shift.
    for (int i = 0; i < spawnedAirminesCount; ++i) DropAirMine((float(i) + 0.5f) * width / float(spawnedAirminesCount) - width / 2);
    DrawNextWave();
}

void Boss_Locomotive::SpawnSingleTargetetdAirMine() {
    if (airMineSpawnTimer < airMineSpawnTiming) {
        airMineSpawnTimer += DeltaTime();
        return;
    }
    const FormationTarget* player = WingmanManager::Instance()->GetRandomPlayerTarget(nullptr);
    // Without a player to aim at, no mine falls, but the timer still starts again.
    if (player && player->target) DropAirMine(player->target->transform()->Position().x).faction = faction;
    airMineSpawnTimer = 0;
}

// Destroys all mines, and sends no more waves.
void Boss_Locomotive::DestroyAllActiveAirmines() {
    allowAirmineSpawn = false;
    // One point more than the remaining health is dealt, so a mine with 100 left takes 101.
    for (const Ref<SimpleCollidingObject>& mine : airMines)
        if (!mine->IsDead()) mine->healthHandler->DealDamage(mine->healthHandler->hp + 1, nullptr, false);
}

// ---- fire

void Boss_Locomotive::SetupFireTrailWeapons() {
    fireTrailSpacing = fireTrailDropDistance * altitude->scaleFactor;
    // Borrows the first gun of the first phase, which must have one, and ties it to the locomotive
    // so that it travels along.
    fireTrailWeapon = phases[0].bossWeaponUnits.front();
    fireTrailWeapon->UseTrigger();
    fireTrailWeapon->object->SetParent(locomotive->object, engine::KeepWorld);
    fireTrailWeapon->shootingHandler->ToggleShooting(true, false);
    fireTrailWeapon->shootingHandler->SetNewActivationDelay(0, true);
}

void Boss_Locomotive::LeaveFireTrail() {
    fireTrailSpacingCounter += DeltaTime() * Head().motionHandler->GetSpeed();
    if (fireTrailSpacingCounter < fireTrailSpacing) return;
    // The surplus is dropped, so a call fires once at most. At speed 10, spacing 1.5 and frames of
    // 0.02 seconds, the eighth frame reaches 1.6 and fires.
    fireTrailSpacingCounter = 0;
    fireTrailWeapon->weaponHandler->ShootAllWeapons(false);
}

} // namespace Vask
