/*
 * Drives an aircraft that gets stronger as its health falls, while it sends in formations of
 * ghosts and is healed by their souls. Initialize resets the flight's state and hooks up the
 * callbacks that run the rest: hits lead to GrowthCheck, updates to SpawnEnemies, kills to
 * CallSoul and death to KillAllEnemySpawns. The shared state is growthLevel, by which AtThisLevel
 * picks the spawn interval, the healing and the extra damage. It must be reset before those values
 * are read, and the colliders must be split before WearBody puts on the first body.
 */
#include "units/special/Shepherd.h"

#include "audio/Sounds.h"
#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalData.h"
#include "engine/animation/Animator.h"
#include "engine/content/Template.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "hud/player/NPCAircraftInfoHUD.h"
#include "level/timeline/EventDataPreloader.h"
#include "motion/formations/FormationManager.h"
#include "motion/formations/FormationPreloader.h"
#include "save/profile/CurrentProfile.h"
#include "save/statistics/AchievementManager.h"
#include "save/statistics/RunStatisticsManager.h"
#include "story/cutscenes/SkipHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/AircraftPool.h"
#include "units/special/GhostPlane.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/Projectile.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(Shepherd, Aircraft, myAnimator, healEffect, growthSteps, firstGhostSpawn, ghostSpawningTimeGrowthFactor,
       growthDamageIncreaseFactor, perGhostHealingAmount, ghostFormationIdNormal, ghostFormationIdHard, ghostFormationIdExtreme)

// ---- set-up

void Shepherd::Initialize(const AircraftSetup& setup) {
    Aircraft::Initialize(setup);
    growthLevel = 0;
    avmWillofOfDeath = true;
    healingAmountPerGhostHit = AtThisLevel(perGhostHealingAmount) * healthHandler->currentMaxHp;
    ghostSpawnTimingCurrent = firstGhostSpawn;
    enemySpawnTimer = 0;
    // The callbacks stay registered when a pooled aircraft flies again. A second set could call
    // SpawnEnemies twice in an update and run its timer at double speed.
    if (!std::exchange(callbacksRegistered, true)) RegisterCallbacks();
    PrepareSpawns();
    // Slot 0 is left alone. The others may still be active from an earlier flight in which the
    // shepherd grew.
    for (std::size_t slot = 1; slot < weaponHandler->weaponSlots.size(); ++slot)
        if (Weapon* weapon = FirstWeapon(slot); weapon && weapon->isActive()) weapon->SetActive(false);
    // Done once only: afterwards the handler holds just the face and the worn body, too few to
    // split again.
    if (growthColliders.empty()) SplitColliders();
    WearBody(0);
    SetupHealthBar();
}

void Shepherd::RegisterCallbacks() {
    healthHandler->OnPossibleDamage.Add(this, &Shepherd::GrowthCheck);
    if (Ref game = GameController::Instance(); game && game->runStatisticsManager)
        game->runStatisticsManager->OnKilled.Add(this, &Shepherd::CallSoul);
    DoOnUpdate.Add(this, &Shepherd::SpawnEnemies);
    onDeath.Add(this, &Shepherd::KillAllEnemySpawns);
}

// Builds formations only when there are none, as on the first flight or after a death, when
// KillAllEnemySpawns has emptied the list. A shepherd that flew away keeps its formations and just
// gets them in a new order.
void Shepherd::PrepareSpawns() {
    const GameDifficulty difficulty = CurrentDifficulty();
    const auto& names = difficulty == GameDifficulty::EASY     ? ghostFormationIdNormal
                        : difficulty == GameDifficulty::NORMAL ? ghostFormationIdHard
                                                               : ghostFormationIdExtreme;
    Ref events = EventDataPreloader::Instance();
    if (const GlobalData* global = events ? events->globalData.Get() : nullptr; global && spawns.empty())
        for (const std::string& name : names)
            if (const auto* preset = global->GetSpawnPresetByName(name); preset && preset->spawnUnitData)
                PrepareFormations(*preset->spawnUnitData);

    // Each preset is entered once for each of its formations, so two presets give 12 entries, six
    // of each. The order is shuffled once here, and SpawnEnemies starts over after the last entry.
    spawnSequencePointer = 0;
    formationsSpawnSequence.clear();
    for (std::size_t preset = 0; preset < spawns.size(); ++preset)
        formationsSpawnSequence.insert(formationsSpawnSequence.end(), SPAWN_POOL_COUNT, preset);
    VaskUtil::Shuffle(formationsSpawnSequence);
}

void Shepherd::PrepareFormations(const SpawnUnitData& preset) {
    Ref pool = AircraftPool::Instance();
    Ref preloader = FormationPreloader::Instance();
    // The faction is set on a copy, because the preset belongs to the global data and must stay as
    // it is.
    const std::shared_ptr<SpawnUnitData> spawn = preset.CloneMe();
    spawn->isFaction = FACTION::ALLIES;
    const auto& kinds = spawn->aircraftDataIDs;
    const AircraftData* ghost = pool ? pool->TranslateAircraftID(kinds[std::size_t(engine::Random::Play().Int(0, int(kinds.size())))]) : nullptr;
    if (!ghost || !preloader) return;
    if (Ref projectiles = ProjectilePool::Instance()) projectiles->GenerateProjectilesForSpecificAircraft(*ghost, SPAWN_POOL_COUNT);
    // Added only after the checks above, so that a preset without a known aircraft leaves no empty
    // entry to take up turns.
    auto& formations = spawns.emplace_back();
    for (int i = 0; i < SPAWN_POOL_COUNT; ++i) {
        pool->GenerateNewPoolObject(*ghost, spawn->GetAircraftCount(-1), true);
        formations.push_back(preloader->GenerateFormation(spawn));
    }
}

// Moves the three bodies into growthColliders, in the order of the record, and leaves the face as
// the handler's only collider. With fewer than four colliders nothing is split, and WearBody then
// does nothing.
void Shepherd::SplitColliders() {
    auto& colliders = colliderHandler->Colliders;
    if (colliders.size() <= MAX_GROWTH_LEVEL + 1) return engine::LogError(*object, " needs three colliders for its body and one for its face");
    for (std::size_t level = 0; level <= MAX_GROWTH_LEVEL; ++level) {
        colliders[level]->colliderType = ColliderType::PROJECTILE;
        growthColliders.push_back(std::move(colliders[level]));
    }
    colliders.erase(colliders.begin(), colliders.end() - 1);
    colliders.front()->colliderType = ColliderType::AIRCRAFT;
}

void Shepherd::SetupHealthBar() {
    Ref game = GameController::Instance();
    Ref hud = game ? game->hudManager : nullptr;
    if (healthBar || !hud || !hud->healthBoxTemplate || !hud->activeHUDRect) return;
    healthBar = engine::Instantiate(hud->healthBoxTemplate->Root(), hud->activeHUDRect->object)->Get<NPCAircraftInfoHUD>();
    if (healthBar) healthBar->SetupDisplay(*this, {0, 60}, 1.5f, 3, nullptr);
}

// ---- growth

float Shepherd::AtThisLevel(const std::vector<float>& byLevel) const {
    // A list that is too short repeats its last value: with {6, 4}, level 2 also gets 4. An empty
    // list gives 0.
    return byLevel.empty() ? 0 : byLevel[std::min(std::size_t(growthLevel), byLevel.size() - 1)];
}

Weapon* Shepherd::FirstWeapon(std::size_t slot) const {
    return slot < weaponHandler->weaponSlots.size() ? weaponHandler->weaponSlots[slot]->WeaponAt(0) : nullptr;
}

// Swaps the body at the back of the handler's list; the face stays at the front. The old body
// returns to its own place in growthColliders first, so putting on the level already worn works
// too.
void Shepherd::WearBody(int level) {
    if (growthColliders.empty()) return;
    auto& colliders = colliderHandler->Colliders;
    if (wornLevel >= 0) {
        colliders.back()->DeregisterFormCollisionSystem(true);
        growthColliders[std::size_t(wornLevel)] = std::move(colliders.back());
        colliders.pop_back();
    }
    wornLevel = level;
    colliders.push_back(std::move(growthColliders[std::size_t(level)]));
    // A spare body misses changes made to the handler's colliders, so it takes over the setting of
    // the face. Otherwise it could collide while the face does not.
    colliders.back()->collisionEnabled = colliders.front()->collisionEnabled;
}

void Shepherd::ResizeColliders(float factor) {
    Aircraft::ResizeColliders(factor);
    // Spares are outside the handler's list and would have the wrong size when put on later.
    for (const auto& spare : growthColliders)
        if (spare) spare->Resize(factor, false);
}

// By default, level 0 waits for 75% of the health and level 1 for 40%. A call grows one step at
// most, so after a hit that takes the health from 80% to 30%, the next two hits bring one growth
// each.
void Shepherd::GrowthCheck(DamageInfo*) {
    if (growthLevel >= MAX_GROWTH_LEVEL || healthHandler->GetCurrentHealthPercentage() > AtThisLevel(growthSteps)) return;
    Sounds::Play(growthLevel == 0 ? SoundFxLabel::Crow_Transformation_1 : SoundFxLabel::Crow_Transformation_2, {.source = object});
    ++growthLevel;
    if (myAnimator) myAnimator->SetTrigger("Grow");
    // The new interval applies at once, while enemySpawnTimer runs on. If 5 of 6 seconds have
    // passed at the growth to level 1, the new 4 seconds are already over, and the next formation
    // is due.
    ghostSpawnTimingCurrent = AtThisLevel(ghostSpawningTimeGrowthFactor);
    healingAmountPerGhostHit = AtThisLevel(perGhostHealingAmount) * healthHandler->currentMaxHp;
    WearBody(growthLevel);
    for (int slot : {2 * growthLevel - 1, 2 * growthLevel})
        if (Weapon* weapon = FirstWeapon(std::size_t(slot))) weapon->SetActive(true);
    RestartWeapons();
}

// Restarts all weapons, so that old and new ones fire together.
void Shepherd::RestartWeapons() {
    for (std::size_t slot = 0; slot < weaponHandler->weaponSlots.size(); ++slot) {
        Weapon* weapon = FirstWeapon(slot);
        if (!weapon) continue;
        weapon->ResetWeaponAndReload(false, true);
        weapon->SetFirstShot(true);
        weapon->burstStarted = false;
    }
}

void Shepherd::GrowthLevelDamageIncrease(Projectile* projectileToModify) {
    projectileToModify->spawnDamageModifier += AtThisLevel(growthDamageIncreaseFactor);
}

// ---- ghosts

void Shepherd::SpawnEnemies(Aircraft*) {
    Ref game = GameController::Instance();
    if (VaskTime::isPaused || SkipHandler::IsSkippingActive() || !game || game->currentGameState() != GameState::GAMEPLAY) return;
    // The timer advances only here, after the checks above, so pauses and skipped cutscenes do not
    // shorten the wait.
    if (formationsSpawnSequence.empty() || (enemySpawnTimer += timeRef->deltaTime) < ghostSpawnTimingCurrent) return;
    ActivateFormation(spawns[formationsSpawnSequence[spawnSequencePointer]]);
    spawnSequencePointer = (spawnSequencePointer + 1) % formationsSpawnSequence.size();
    enemySpawnTimer = 0;
    ghostSpawnTimingCurrent = AtThisLevel(ghostSpawningTimeGrowthFactor);
}

void Shepherd::ActivateFormation(std::deque<Ref<FormationManager>>& formations) {
    Ref camera = CameraSystem::Instance();
    if (formations.empty() || !camera) return;
    const Ref<FormationManager> formation = formations.front();
    // The formation goes to the end of the line, so it comes again only after the others of its
    // preset.
    formations.pop_front();
    formations.push_back(formation);
    formation->ResetFormation(camera->currentAltitude);
    formation->ToggleFormationActivity(true, true);
}

// A GhostPlane counts whether or not this shepherd called it. The healing itself waits until the
// soul arrives and HealMe is called.
void Shepherd::CallSoul(std::string, std::string, DamageInfo* record) {
    if (alreadyDeadOrGone || !enteredBattleArea || !record) return;
    if (const auto ghost = record->m_Victim.As<GhostPlane>()) ghost->GiveMeYourSoul(*this);
}

void Shepherd::HealMe() {
    healthHandler->Heal(healingAmountPerGhostHit, nullptr);
    avmWillofOfDeath = false;
    if (healEffect && !healEffect->IsPlaying()) healEffect->Play();
}

// Both lists are emptied before a ghost is hurt, so SpawnEnemies has nothing more to send, and
// whatever a ghost's death sets off cannot change the list being walked.
void Shepherd::KillAllEnemySpawns() {
    formationsSpawnSequence.clear();
    for (const auto& formations : std::exchange(spawns, {}))
        for (const auto& formation : formations)
            for (Aircraft* ghost : formation ? formation->GetAircrafts() : std::vector<Aircraft*>())
                if (ghost->isUpdating && ghost->GetCurrentHealth() > 0) ghost->healthHandler->ForcedDamage(ghost->GetCurrentHealth(), false);
}

// Unlocks an achievement if the shepherd was killed before it could heal. A shepherd that flies away does not count.
void Shepherd::BackToPool(bool countsForAchievements) {
    Aircraft::BackToPool(countsForAchievements);
    if (Ref achievements = AchievementManager::Instance(); achievements && avmWillofOfDeath && IsDead)
        achievements->UnlockAchievement("com.norvi.vask2.willowofdeath");
}

} // namespace Vask
