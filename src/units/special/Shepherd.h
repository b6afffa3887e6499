#pragma once

#include "units/aircraft/Aircraft.h"

#include <deque>

namespace engine {
class Animator;
class ParticleSystem;
}

namespace Vask {

class FormationManager;
class NPCAircraftInfoHUD;
class Weapon;

/// An enemy that calls ghosts and heals when they are shot down. As it loses health, it grows twice and gets more weapons.
///
/// Its record has three colliders for its body, one for each size, which only hurt others, and a last one for its face, the only
/// place where it can be hit. Weapon slot 0 fires from the start, 1 and 2 after the first growth, 3 and 4 after the second.
class Shepherd : public Aircraft {
public:
    static constexpr int MAX_GROWTH_LEVEL = 2;

    Ref<engine::Animator> myAnimator;                           // gets the trigger "Grow"
    Ref<engine::ParticleSystem> healEffect;
    std::vector<float> growthSteps{0.75f, 0.4f};                // parts of the maximum health at which the shepherd grows
    float firstGhostSpawn = 3;                                  // seconds until the first ghosts come
    // By growth level.
    std::vector<float> ghostSpawningTimeGrowthFactor{6, 4, 2};  // seconds between two formations
    std::vector<float> growthDamageIncreaseFactor{0, 0.5f, 1};
    std::vector<float> perGhostHealingAmount{0.01f, 0.05f, 0.1f};       // parts of the maximum health
    // Names of spawn presets for EASY, NORMAL and HARD.
    std::vector<std::string> ghostFormationIdNormal{""}, ghostFormationIdHard{""}, ghostFormationIdExtreme{""};

    int growthLevel = 0;

    using Aircraft::Initialize;
    void Initialize(const AircraftSetup& setup) override;
    void BackToPool(bool countsForAchievements) override;

    /// Heals the shepherd. Called when the soul of a ghost that was shot down reaches it.
    void HealMe();
    /// Lets the shepherd grow by one step if its health is low enough. Called at each hit, before the hit takes health.
    void GrowthCheck(DamageInfo* dmginfo);
    void GrowthLevelDamageIncrease(Projectile* projectileToModify);

protected:
    void ResizeColliders(float factor) override;

private:
    static constexpr int SPAWN_POOL_COUNT = 6;                  // formations of each preset, used in turn

    void RegisterCallbacks();
    void PrepareSpawns();
    void PrepareFormations(const SpawnUnitData& preset);
    void SplitColliders();
    void SetupHealthBar();

    float AtThisLevel(const std::vector<float>& byLevel) const;
    Weapon* FirstWeapon(std::size_t slot) const;
    void WearBody(int level);
    void RestartWeapons();

    void SpawnEnemies(Aircraft*);
    void ActivateFormation(std::deque<Ref<FormationManager>>& formations);
    void CallSoul(std::string, std::string, DamageInfo* record);
    void KillAllEnemySpawns();

    bool callbacksRegistered = false;
    bool avmWillofOfDeath = true;                               // the shepherd has not healed yet
    float healingAmountPerGhostHit = 0;
    Ref<NPCAircraftInfoHUD> healthBar;

    std::vector<std::deque<Ref<FormationManager>>> spawns;      // by preset
    std::vector<std::size_t> formationsSpawnSequence;
    std::size_t spawnSequencePointer = 0;
    float enemySpawnTimer = 0;
    float ghostSpawnTimingCurrent = 0;

    std::vector<std::unique_ptr<Collider>> growthColliders;     // by growth level; null for the one in use
    int wornLevel = -1;
};

} // namespace Vask
