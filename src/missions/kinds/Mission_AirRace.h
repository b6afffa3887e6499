#pragma once

#include "audio/HeldSound.h"
#include "core/types/ComponentTypes.h"
#include "engine/base/BlockCount.h"
#include "engine/base/Static.h"
#include "missions/Mission.h"

#include <deque>
#include <memory>

namespace engine {
class ParticleSystem;
}

namespace Vask {

class Aircraft;
class ChaseMotion;
class Projectile;

/// A race against one rival, who flies ahead of the players or behind them and cannot be hurt. Every hit on a player lets the
/// rival gain ground. After too many hits in a short time the race is lost; if it lasts to the end of the level, it is won.
class Mission_AirRace : public Mission {
public:
    static inline engine::LevelStatic<Ref<Aircraft>> enemy;          // the rival
    static inline engine::LevelStatic<Ref<ChaseMotion>> enemyChaseMotion;       // null until the rival has come
    static inline engine::LevelStatic<PlayerRole> currentPlayerRole = PlayerRole::Chaser;
    static inline engine::LevelStatic<bool> onlyFake = false;        // it looks like a race, but hits do not count
    /// Shifts the rival by so many units at the highest altitude, and by less at lower ones.
    static inline engine::LevelStatic<Vec2> positionOffset = Vec2(0);

    void Initialize(const MissionData& missionData) override;
    void RegisterCallbacks(bool listens) override;
    void DoUpdate() override;

    // ---- called by the level's events
    /// Brings in the rival; only the first call counts. The rival does not shoot until `ToggleShooting(true)`. ModifyMission, and
    /// ChangePosition with `reset`, make it stop again.
    void SpawnRaceEnemy();
    void ToggleShooting(bool shootingAllowed);
    void SetMissionCounting(bool counts, bool /*noSlow*/) { onlyFake = !counts; }
    /// Brings the rival to the players' altitude.
    void UpdateAltitude();
    void ChangePosition(Vec2 newPosition, bool reset);
    static void ModifyMission(PlayerRole newPlayerRole, bool instant, bool isStillFake);

    // ---- the rival's places, relative to the middle of the battle area
    /// Where the rival comes from: beyond the area's upper edge if the players chase it, otherwise beyond the lower edge.
    static Vec3 GetEnemyStartingPosition();
    /// Where the rival usually flies: just inside the same edge.
    static Vec3 GetEnemyRestingPosition();
    /// Where the rival flies when it gains ground: out of sight if the players chase it, otherwise close behind them.
    static Vec3 GetEnemyAdvancePosition();

private:
    static constexpr int SHIELD_COUNT = 6;

    void SetupRaceEnemy(const MissionData_AirRace& record);
    void MakeShields(Aircraft& rival);
    void ActivateDamageShield(Projectile* projectile, Vec2 direction);

    void OnPlayerAircraftDamaged();
    void CountHit();
    void ForgiveHits();
    void ChaseLost();
    void LetRivalFlyOff();
    void OnLevelFinish();
    void EndIdleSound();
    static Routine EndIdleSoundSoon(Ref<Mission_AirRace> race);

    int allowedHits = 0;                // the number of hits that loses the race
    int totalHitsCounter = 0;           // since hits were last forgiven
    int maxHitsCounter = 0;             // the highest value of totalHitsCounter
    float seperateHitsTimer = 0;        // seconds left in which more damage counts as the same hit
    float resetTimer = 0;               // seconds since the last damage
    float resetDuration = 0;            // seconds without damage after which the hits are forgiven
    bool chaseStarting = false;         // true once the rival has come
    bool noSlowdown = false;
    bool hasBeenForcedToStopShooting = false;
    engine::Block rivalHasWon;          // stops the rival's fire after the players have lost
    Ref<AircraftData> enemyData;
    HeldSound idleSound;
    std::deque<Ref<engine::ParticleSystem>> damageShields;      // the one that was shown longest ago comes first
};

} // namespace Vask
