#pragma once

#include "bosses/common/Boss.h"
#include "bosses/common/BossLine.h"
#include "bosses/common/EnrageModule.h"
#include "bosses/common/ShootingPatternModule.h"
#include "bosses/common/SpawnModule.h"
#include "bosses/common/Strafe.h"
#include "bosses/common/Truce.h"
#include "engine/base/Curve.h"

#include <array>

namespace engine {
class ParticleSystem;
class SpriteRenderer;
}

namespace Vask {

class AnchorController;
class SimpleCollidingObject;

/// An icebreaker that hangs between two zeppelins. From high above, the squad destroys its cannon, then dives, and shoots at
/// its chimney in one pass along the deck. If the chimney still stands, the cannon is repaired, and all this begins again. In
/// the last phase, the squad destroys the zeppelins. Unlike aircraft, the ship keeps its size when the fight moves to a
/// lower altitude: it only looks bigger, because the view comes closer. Angles are in degrees, times in seconds. `Enraged` values
/// hold at full rage.
class Boss_Ship : public Boss {
public:
    enum class BurningSteamState : std::uint8_t { PREWARN, FIRE, COOLDOWN, INACTIVE };
    static constexpr int AIR_MINE_POOLING_AMOUNT = 60, SPAWN_POOL_COUNT = 4;

    float modifiedScaleAltitudeLow = 0.42f;             // replaces the scale factor of ALTITUDE::LOW in this level
    Ref<engine::SpriteRenderer> leftEyeGlow, rightEyeGlow, pipesLeft, pipesRight;

    // ---- the anchors
    Ref<AnchorController> anchorLeftController, anchorRightController;
    float anchorExtensionDuration = 1, anchorRetractionDuration = 0.8f;
    float anchorSwingSpeedMax = 80, anchorSwingDuration = 3;
    int anchorPrewarnGlowCount = 2;

    // ---- cannon and chimney
    Ref<SceneObject> P1BigCanonAnchor;                  // the part of the cannon that turns
    float p1BigGunRotationSpeed = 30, p1BigGunRotationMaxAngle = 30;
    float p1DiveDownDuration = 2, p1BackOffDuration = 2;
    float p1TimeToDestroyEngine = 12;                   // how long a pass along the deck takes
    float p1BarrelWeaponActivityDuration = 10;          // seconds from the start of a pass until the barrel gun stops
    float p1AnchorAttackDelayBase = 4, p1AnchorAttackDelayEnraged = 2;
    float p1AnchorMaxDeltaAngle = 25, p1AnchorExtensionMax = 0;
    float p1AnchorPrewarnDurationBase = 1.2f, p1AnchorPrewarnDurationEnraged = 1.2f;
    float p1EnrageStartTime = 20, p1EnrageMaxTime = 20; // seconds of calm, then of growing rage
    Vec2 p1StartPosition{0, 9.38f}, p1EndPosition{0, -10};              // where the ship is when a pass begins, and when it ends
    float p1StartMaxMovementSpeed = 2;
    float p1StrafingSpeedHorizontal = 2, p1StrafingSpeedVertical = 1;
    float p1StrafeHorizontalMin = -0.3f, p1StrafeHorizontalMax = 0.3f;  // 0 is the middle of the battle area at HIGH, 1 its edge
    float p1StrafeVerticalMin = 0.3f, p1StrafeVerticalMax = 0.5f;
    float p1DestroyEngineBackgroundScrollSpeed = 0.5f, p1DestroyDefenseBackgroundScrollSpeed = 2;
    std::vector<std::vector<float>> p1TurretInitialAngles;              // for each pass, the angle of each fire turret
    float burningSteamAttackDelayBase = 3, burningSteamAttackDelayEnraged = 1;
    Ref<Switcher> cannonDestruction, cannonRepair, chimneyDestruction;
    std::vector<Ref<Switcher>> fireTurretsDestruction;
    std::string diveText, repairText;                   // said by Ivra at the first dive, and by the boss at the first repair

    // ---- the zeppelins
    float p3EyeGlowPrewarnDuration = 2;
    Vec2 p3ShipPosition{0, 2};
    float p3MaxMovementSpeed = 2, p3BackgroundScrollSpeed = 2;
    float p3AnchorAttackDelayBase = 4, p3AnchorAttackDelayEnraged = 2;
    float p3AnchorMaxDeltaAngle = 35, p3AnchorExtensionMax = -1;
    float p3AnchorPrewarnDurationBase = 1.2f, p3AnchorPrewarnDurationEnraged = 1.2f;
    float p3EnrageStartTime = 20, p3EnrageMaxTime = 20;
    float p3AirMineSpawnTimingBase = 3, p3AirMineSpawnTimingEnraged = 1.5f;
    float p3EnemySpawnTimingBase = 5, p3EnemySpawnTimingEnraged = 3;
    Ref<SceneObject> airMinePrefab;
    float airMineHealth = 100, airMineCollisionDamage = 50, airMineCollisionRadius = 1;
    int airMineSpawnCountMin = 3, airMineSpawnCountMax = 6;
    std::vector<std::string> spawnUnitID;
    SpawnModule::Patterns spawnSequences;

    // ---- the wreck
    Ref<engine::ParticleSystem> zeppelinLeftFire, zeppelinLeftBurningSpot, zeppelinRightFire, zeppelinRightBurningSpot;
    Ref<SceneObject> zeppelinLeftObject, zeppelinRightObject;
    std::vector<Ref<engine::ParticleSystem>> burningRopes;
    std::vector<Ref<SceneObject>> ropes;
    Ref<Switcher> breakingUp;                           // starts when the ropes catch fire
    engine::Curve fallDownCurve = engine::Curve::Linear();
    Ref<engine::ParticleSystem> finalExplosion;
    float finalcrashDuration = 2, finalScaleFactor = 0.5f;
    float pipesBlinkDurationMin = 1, pipesBlinkDurationMax = 2;

    Ref<WeakSpot> cannon, chimney, zeppelinLeft, zeppelinRight;

    void Preload(const BossData& data, const EventData_Boss& bossEventData) override;
    void Spawn(ALTITUDE* spawnAltitude) override;
    void EndCurrentPhase() override;
    /// Destroys the chimney even while it cannot be hurt. That ends the first phase.
    void DestroyChimney();
    void DefenseSystemAutoPhaseAdvance() { SetTriggerForNextPhase(); }
    /// Throws anchors at intervals. Call this in every frame of a phase whose patterns throw none.
    void UpdateAnchors(bool swingAttack);
    BossNeeds Needs() const override;
    std::vector<std::string> specialSignalNames() const override;
    void Tick() override;

protected:
    void GeneratePhases() override;
    int GetNextPhaseIndex(int lastPhaseIndex) override { return lastPhaseIndex == 0 ? 1 : 0; }

private:
    enum Signal { NEW_TARGET, TARGETING, PING_PONG, RESET_ROTATION, DROP_ANCHOR, DROP_ALL_ANCHORS, LEFT_EYE, RIGHT_EYE, BOTH_EYES, EYES_FADE };
    enum Slot { CHIMNEY_GUN = 1, BARRELS, FIRE_TURRET };

    // ---- in both phases
    void SetupAnchors();
    std::array<AnchorController*, 2> Anchors() const;
    void TwoDimensionalStrafing();
    void RestartRage(float startTime, float maxTime, float anchorDelay);
    void UpdateAnchorRage(Vec2 attackDelay, Vec2 prewarnDuration);
    void UpdateShooting();
    void ApplyShootingTrigger();
    void PingPong(float rotationDelta, SceneObject& toRotate);
    void ResetPingPong(float newMaxAngle);
    void Prewarn(engine::SpriteRenderer& eye) const;
    bool AnchorTargetAttack();
    bool AnchorSwingAttack();
    void DisarmAnchors();
    Routine FadeOut(Ref<engine::SpriteRenderer> glow, float seconds);

    // ---- cannon and chimney
    void SetupDefense();
    Routine Phase1();
    void P1PhaseSetup();
    void StopEyeGlow();
    Routine P1DestroyDefense();
    Routine P1DiveDown();
    Routine P1DestroyEngine();
    Routine P1BackOff();
    bool P1EngineDestroyed();
    void P1PhaseEnded();
    void UpdateP1EnrageEffect();
    Routine CeaseFire();
    void LeaveTheDeck();
    void ToggleEngineWeapons(bool shootingEnabled);
    void LayFireTurrets();
    void ToggleZeppelinColliders(bool enable);
    void RespawnTurret();
    void EmitBurningSteam();
    void CannonExplosion(int);
    void ChimneyExplosion(int);
    void DestroyRemainingTurrets();

    // ---- the zeppelins, and the wreck
    void SetupZeppelins();
    void SetupAirMines();
    Routine Phase3();
    void P3PhaseSetup();
    void P3Action();
    void UpdateP3EnrageEffect();
    bool P3ZeppelinsDestroyed();
    void P3PhaseEnded();
    void SpawnAirMines();
    void KillAllEnemySpawns();
    void ZeppelinLExplosion(int) { Start(ZeppelinBurningEffect(zeppelinLeftFire, zeppelinLeftBurningSpot)); }
    void ZeppelinRExplosion(int) { Start(ZeppelinBurningEffect(zeppelinRightFire, zeppelinRightBurningSpot)); }
    Routine ZeppelinBurningEffect(Ref<engine::ParticleSystem> fire, Ref<engine::ParticleSystem> burningSpot);
    Routine Shipwrecked();
    void CutLoose();
    Routine DriftAway(Ref<SceneObject> zeppelin);
    Routine Sink();
    Routine BlinkRandomly(Ref<engine::SpriteRenderer> pipes);
    Routine Explode();

    PatternWeapons p1Weapons, p2Weapons;
    ShootingPatternModule shootingPatternModule;
    int currentShootingTrigger = NEW_TARGET, lastShootingTrigger = NEW_TARGET;
    float p3GlowTimer = 0;                              // seconds since the shooting pattern's signal last changed
    bool ping = false;
    float pingPongAngleCounter = 0, maxPingAngle = 0;
    EnrageModule enrage;
    float anchorTimer = 0, currentAnchorAttackDelay = 0;
    Strafe strafeX, strafeY;

    Ref<BossWeapon> burningSteam, barrels;
    std::vector<Ref<BossWeapon>> fireTurrets;
    std::size_t turretInitialAnglesPointer = 0;
    BurningSteamState steamState = BurningSteamState::INACTIVE;
    float burningSteamTimer = 0, burningSteamAttackDelayHalf = 0;
    bool allowBurningSmoke = false;
    // True when the squad has dived to the ship's deck and the ship has backed off again, until the next dive. Phase 1 can end
    // only then.
    bool attackingDefense = false;
    Truce truce;
    engine::Block chimneyIsShut;                            // keeps the chimney from being hurt
    BossLine diveLine, repairLine;

    SpawnModule spawns;
    std::vector<Ref<SimpleCollidingObject>> airMines;
    std::size_t nextAirMine = 0;
    float airMineSpawnTimer = 0, airMineSpawnTiming = 2, enemySpawnTimingCurrent = 0;
};

} // namespace Vask
