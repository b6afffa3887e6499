#pragma once

#include "audio/HeldSound.h"
#include "bosses/common/BossPhase.h"
#include "core/types/CoreTypes.h"
#include "core/types/DatabaseTypes.h"
#include "engine/object/Event.h"
#include "units/VaskModularUnit.h"
#include "units/health/DamageInfo.h"
#include "world/layers/IHaveRenderer.h"

#include <deque>
#include <map>

namespace engine {
class Animator;
}

namespace Vask {

class Aircraft;
class HUD_BossIndicator;
class ShaderManager;
class ShootingPatternList;
class Switcher;
struct EventData_Boss;
struct PatternWeapons;
enum class SoundFxLabel : std::int32_t;

/// What a boss class needs from its record and its template. The content builder reports what is missing there.
struct BossNeeds {
    struct Phase {
        int weakSpots = 0, guns = 0, ways = 0;      // the least number of each; a way is a flight path
        std::vector<int> slots = {};                // each is the `slot` of at least one gun in the record
        bool patterns = false;
    };
    std::vector<Phase> phases = {};
    std::vector<std::string> parts = {};            // objects in the template, by their path
    std::vector<std::string> fields = {};           // fields that the template has to set
    std::vector<std::string> clipEvents = {};       // events that a clip of the template has to raise
};

/// The last enemy of a level. Each phase of the fight has its own weak spots, which carry the boss's health. The level's timeline
/// says when a phase begins. See docs/bosses.md.
class Boss : public VaskModularUnit, public IHasMotion, public IHasColliderHandler, public IHasDebuffHandler, public IHaveRenderer {
public:
    enum class BossState : std::uint8_t { INACTIVE, SPAWN, ACTIVE, DESTROY };
    enum class PhaseState : std::uint8_t { START, EXECUTION, END, PAUSED };
    using Sound = std::optional<SoundFxLabel>;

    // ---- set by the template
    /// The difficulty that this boss is for. It matters only if the template has several bosses.
    GameDifficulty bossDifficulty = GameDifficulty::EASY;
    float PLAYER_TARGET_CHANGE_TIME = 5;                    // seconds until the guns choose another target
    Ref<engine::Animator> bossAnimator;                     // null for the animator on the boss's own object

    // ---- from the record
    Ref<BossData> bossData;
    GameDifficulty currentGameDifficulty = GameDifficulty::NORMAL;
    ImmunityData immunities;
    DropConfiguration dropConfig;
    std::deque<BossPhase> phases;
    int phaseCount = 0;
    std::vector<Ref<WeakSpot>> bossWeakSpotList;            // of all phases, each once
    float maxHealth = 0;
    Ref<ShaderManager> shaderManager;

    // ---- how the fight stands
    BossState state = BossState::INACTIVE;
    PhaseState currentPhaseState = PhaseState::PAUSED;
    int currentPhaseIndex = -1;                             // -1 before the first phase; usually unchanged after the last one
    bool deathThroesFinished = false;
    engine::Event<> onBossKilled;
    engine::Event<int> onPhaseStarted, onPhaseFinished;     // with the index of the phase

    /// Returns the health left in all weak spots that have to be destroyed.
    virtual float currentHealth() const;
    /// Returns the phase at `currentPhaseIndex`; null if that is -1.
    BossPhase* CurrentPhase();
    std::vector<Ref<WeakSpot>> CurrentWeakSpots();
    std::vector<Ref<BossWeapon>> currentWeapons();
    bool IsKilled() const { return isKilled; }

    // ---- for the level. Overrides of Preload and Spawn have to call the base class's, too.
    virtual void Preload(const BossData& data, const EventData_Boss& bossEventData);
    virtual void Spawn(ALTITUDE* spawnAltitude);
    void SetTriggerForNextPhase();
    /// Skips the rest of the current phase. Unless overridden, it destroys the phase's weak spots.
    virtual void EndCurrentPhase();
    /// Stops the guns of the current phase, and lets everything pass through its weak spots.
    void SilenceCurrentPhase();
    /// For three seconds, pilots who touch the boss blink and are not hurt; with `part`, only those who touch this part. Call it
    /// when a part becomes solid in the middle of a phase, because a pilot may be flying there.
    void GiveTimeToLeave(const WeakSpot* part = nullptr);
    /// Returns whether a collision does no harm because the three seconds of GiveTimeToLeave are not over. If so, the pilot blinks.
    bool OnlyWarns(const Collider& own, const Collider& other);
    virtual void AdjustForNewAltitude(ALTITUDE* newAltitude, bool scaleSize, bool changeLayers);
    virtual void AdjustForNewSize(float scaleChange);
    void Despawn();
    /// Where the camera looks when it looks at the boss.
    virtual SceneObject* FocusPoint() const { return object; }
    /// Returns the object at which sound waves are drawn while this character speaks.
    virtual SceneObject* SpeakerPoint(CharacterIdentity /*speaker*/) const { return object; }

    // ---- for the content builder
    virtual BossNeeds Needs() const { return {}; }
    /// Returns a name for each signal that the shooting patterns can send. A pattern gives the signal's index in this list.
    virtual std::vector<std::string> specialSignalNames() const { return {""}; }

    // ---- patterns and targets
    /// Returns the phase's patterns for the current difficulty, or else for the nearest lower one that has any. Null if none has.
    ShootingPatternList* GetShootingPatternList(int phaseIndex) const;
    /// Returns the phase's patterns and their guns, and stops these guns from firing by themselves. Call it while the level loads.
    PatternWeapons PrepareShootingPatternWeapons(int phaseIndex);
    /// Aims the current phase's guns at a random player every `switchPlayerDuration` seconds; -1 stands for
    /// PLAYER_TARGET_CHANGE_TIME. Call it in every frame.
    void AutoChangeWeaponTargetForCurrentPhase(float switchPlayerDuration = -1);
    void AutoChangeWeaponTargetForCurrentPhaseNow() { AutoChangeWeaponTargetForPhaseNow(currentPhaseIndex); }
    void AutoChangeWeaponTargetForPhaseNow(int phaseIndex);
    void SetFormationTargetForAllBossWeapons(FormationTarget* target);
    void SetFormationTargetForAllBossWeapons(FormationTarget* target, int phaseIndex);

    // ---- ways: the boss's flight paths, in units. Null if there is no such path.
    static BossFlight GenerateFlightData(std::string_view flightTypeDBItemID, std::string_view flightVariantID, const ALTITUDE* at);
    static BossFlight WayOf(const BossData::BossPhaseData& phase, int index, const ALTITUDE* at);
    /// Returns all ways of a phase, for the boss's altitude unless another is given.
    std::vector<BossFlight> SetupSplines(int phaseIndex, const ALTITUDE* specificAltitude = nullptr) const;
    /// Converts a place in the battle area to units from its middle. In `parts`, 0 is the middle, and -1 and 1 are the edges.
    static Vec2 InBattleArea(Vec2 parts);

    // ---- moving
    float DeltaTime() const;
    void SetupMovementAction(Vec2 initialSpeed, Vec2 target, float maxSpeed);
    /// Moves the boss for one frame towards the target that was set up. Returns true when it has arrived.
    bool MovementAction();
    /// Flies the boss to the target. The routine ends when the boss has arrived.
    Routine FlyTo(Vec2 target, float maxSpeed);
    /// Flies the boss until it is within one unit of `station`. While a cutscene is being skipped, it jumps there.
    Routine MoveToStation(Vec2 station, float maxSpeed);
    /// Takes squad, camera and boss to another altitude, and changes how fast the map scrolls. The boss keeps its size.
    void MoveTheFight(ALTITUDE& to, float seconds, float scrollSpeed, float scrollSeconds);
    /// Moves an object left or right for one frame. `sinKnots` is the number of half waves that it flies between the middle and
    /// its turning point; 0 for a straight line. Returns `strafeRight` for the next frame.
    bool Strafing(SceneObject* movingObject, bool strafeRight, float& currentSpeed, float maxSpeed, float strafingMaxExtend,
                  float strafingHeight, int sinKnots, float sinAmplitude) const;
    /// Turns the object's "up" towards the target, by `rotationSpeed` degrees a second.
    static void RotateTowards(SceneObject* toRotate, const SceneObject* rotationTarget, float rotationSpeed, float deltaTime);
    /// Returns the degrees by which `fromDirection` has to turn to point like `toDirection`: above 0 counter-clockwise, below 0
    /// clockwise, and never more than `maxClampedAngle` either way.
    static float GetRotationAngle(Vec2 fromDirection, Vec2 toDirection, float maxClampedAngle);
    /// Scales the boss to the new altitude in 1.5 seconds, and tilts it meanwhile. Its guns and weak spots keep their `altitude`.
    Routine TiltToAltitude(ALTITUDE* newAltitude) { return TiltToAltitude(this, newAltitude); }
    /// The same for a part that flies by itself.
    static Routine TiltToAltitude(Ref<VaskModularUnit> unit, ALTITUDE* newAltitude);

    // ---- parts. Directions are in the space of the part's parent, targets in the world.
    Routine MovePart(Ref<SceneObject> toMove, Vec3 direction, float duration, float distance, Sound sound = {});
    /// Moves the part `overshoot` units too far, and back.
    Routine MovePart(Ref<SceneObject> toMove, Vec3 direction, float duration, float distance, float overshoot, Sound sound = {});
    Routine MovePart(Ref<SceneObject> toMove, Ref<SceneObject> target, float duration, Sound sound = {});
    Routine MovePart(Ref<SceneObject> toMove, Vec3 target, float duration, Sound sound = {});
    /// Moves the part to the target, and switches it off there.
    Routine RemovePart(Ref<SceneObject> toMove, Vec3 target, float duration);
    /// Destroys a weak spot, even while it cannot be hurt. Leaves it one point of health if its `keepHealthAtOne` is set.
    static void DestroyWeakSpot(WeakSpot* spot);
    /// Returns the alpha of a warning light: dark at progress 0, lit at 1. In between, it flashes `pulses` times.
    static float GlowPulse(float progress, int pulses);

    // ---- the end
    struct Crash {
        Ref<Switcher> deathEffects = {};
        DeathType deathType = DeathType::EXPLOSION;
        Vec2 deathStartPosition = {};
        float finalCrashingSpeed = 0;           // units a second; degrees a second for DeathType::ROTATING
        float timeTillExplosion = 0;            // seconds of the fall
        float finalScaleModFactor = 1;
        float shiverStrength = 0;
        bool changeLayer = false;               // from half-way on, the wreck is drawn below all that flies
    };
    /// Flies the wreck to `deathStartPosition`, shakes it and lets it fall. The wreck is neither hidden nor destroyed.
    Routine DeathRoutine(Ref<SceneObject> bossRepresentation, Crash crash);

    void Tick() override;
    void OnActivated() override;
    void OnDeactivated() override;
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    ColliderType GetColliderType() const override { return ColliderType::AIRCRAFT; }
    ALTITUDE* Altitude() const override { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) override { altitude = newAltitude; }
    SortingKind GetSortingKind() const override { return SortingKind::BOSS; }

protected:
    // ---- what a boss decides for itself
    /// Calls AddPhase for each phase of the record, in its order.
    virtual void GeneratePhases();
    BossPhase& AddPhase(BossPhasePlan plan);
    /// Returns -1 when no phase is left.
    virtual int GetNextPhaseIndex(int lastPhaseIndex);
    virtual void OnPhaseEnd(int phase);
    virtual void SetupGraphicalRepresentation();
    virtual void CreateBossBar();
    virtual void ShowBossBar();
    virtual void HideBossBar();
    virtual void PlayerKilled(Aircraft*);
    virtual void PlayerRevived(Aircraft*);
    virtual void OnGameOver() {}

    // ---- helpers for the classes of bosses
    /// Makes sure that nobody of the squad dies after the victory. The end of the last phase calls this; only a boss that is
    /// beaten earlier has to call it itself.
    static void SpareSquad();
    BossSubPhase* GoToLastSubPhaseTransition(BossSubPhase&, std::vector<BossSubPhase>& subPhases) { return &subPhases.back(); }
    /// Sets a trigger of the boss's animator, and switches the animator on.
    void Animate(const char* trigger) const;
    /// Plays the boss's idle sound, such as the noise of its engines, which follows the boss, or `source` if given. Does nothing
    /// while the previous idle sound still plays. The sound stops when the boss becomes inactive, and starts again with it.
    void PlayIdleSound(SoundFxLabel label, SceneObject* source = nullptr);
    /// Usually, weak spots cannot be hurt while a killed player is on the way back. With `block`, they can.
    void BlockWeakspotImmortalityDuringPlayerDeath(bool block);
    /// Returns the boss's display at the top of the screen; null without a HUD.
    static HUD_BossIndicator* BossBar();

    HeldSound idleSound;
    SoundFxLabel idleSoundLabel{};
    Ref<SceneObject> idleSoundSource;
    bool idleSoundRests = false;
    float animatorSpeedFactor = 1;
    Ref<HUD_BossIndicator> bossIndicator;
    Ref<FormationTarget> currentPhaseTarget;
    float initialAngle = 0;                     // degrees, from the event that spawns the boss
    Vec2 movementActionSpeed, movementActionTarget;
    float movementActionMaxSpeed = 0;

private:
    void SetupMotion();
    void SetupDrops();
    void StartNewPhase();
    void OnPhaseStarted();
    void CheckForPowerUp();
    void SpareWeakSpots(bool spare);
    Routine NextPlayedFrame();
    void Fall(SceneObject& falling, const Crash& crash, float part, float& speed) const;

    const std::vector<BossData::BossPhaseData>* phaseRecords = nullptr;
    bool greenLightNextPhase = false;
    bool isKilled = false;
    std::map<const WeakSpot*, float> secondsToLeave;        // see GiveTimeToLeave; by part, null for the whole boss
    std::vector<int> dropHurdles;               // the boss's health at each power-up that is still to fall, in ascending order
    float phaseTargetChangeTimer = 0;
    engine::Blocks sparedSpots;
    bool blockWeakspotImmortalityDuringPlayerDeath = false;
    DamageInfo dmgInfo;                         // for pilots who touch the boss
};

} // namespace Vask
