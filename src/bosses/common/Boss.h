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

/// What a boss's code cannot do without. The content builder looks for it in the record and the template.
struct BossNeeds {
    struct Phase {
        int weakSpots = 0, guns = 0, ways = 0;      // at least, on every difficulty
        std::vector<int> slots = {};
        bool patterns = false;
    };
    std::vector<Phase> phases = {};
    std::vector<std::string> parts = {};            // paths below the top
    std::vector<std::string> fields = {};           // that the template has to set
    std::vector<std::string> clipEvents = {};       // that one of its clips has to raise
};

/// The last enemy of a level. Its weak spots carry its health, a set for each phase of the fight; the timeline says when a
/// phase begins. See docs/bosses.md.
class Boss : public VaskModularUnit, public IHasMotion, public IHasColliderHandler, public IHasDebuffHandler, public IHaveRenderer {
public:
    enum class BossState : std::uint8_t { INACTIVE, SPAWN, ACTIVE, DESTROY };
    enum class PhaseState : std::uint8_t { START, EXECUTION, END, PAUSED };
    using Sound = std::optional<SoundFxLabel>;

    // ---- set by the template
    GameDifficulty bossDifficulty = GameDifficulty::EASY;   // where a template has one boss for each
    float PLAYER_TARGET_CHANGE_TIME = 5;                    // seconds
    Ref<engine::Animator> bossAnimator;                     // else the one beside it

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
    int currentPhaseIndex = -1;
    bool deathThroesFinished = false;
    engine::Event<> onBossKilled;
    engine::Event<int> onPhaseStarted, onPhaseFinished;     // with the index of the phase

    /// Of all weak spots that are not optional.
    virtual float currentHealth() const;
    /// The one that runs or has run last; null before the first.
    BossPhase* CurrentPhase();
    std::vector<Ref<WeakSpot>> CurrentWeakSpots();
    std::vector<Ref<BossWeapon>> currentWeapons();
    bool IsKilled() const { return isKilled; }

    // ---- for the level. Who overrides the first two calls them first.
    virtual void Preload(const BossData& data, const EventData_Boss& bossEventData);
    virtual void Spawn(ALTITUDE* spawnAltitude);
    void SetTriggerForNextPhase();
    /// A skip: whatever ends the phase is done to the boss. Unless it is overridden, the phase's weak spots are destroyed.
    virtual void EndCurrentPhase();
    /// The weapons of the phase that runs stop, and its weak spots cannot be touched.
    void SilenceCurrentPhase();
    /// Whenever something becomes solid that somebody may be flying over: for three seconds its touch only makes them blink.
    /// That of the whole boss, or of one part.
    void GiveTimeToLeave(const WeakSpot* part = nullptr);
    bool OnlyWarns(const Collider& own, const Collider& other);
    virtual void AdjustForNewAltitude(ALTITUDE* newAltitude, bool scaleSize, bool changeLayers);
    virtual void AdjustForNewSize(float scaleChange);
    void Despawn();
    /// Where the camera looks when it looks at the boss.
    virtual SceneObject* FocusPoint() const { return object; }
    /// What is marked when somebody on board talks.
    virtual SceneObject* SpeakerPoint(CharacterIdentity /*speaker*/) const { return object; }

    // ---- for the content builder
    virtual BossNeeds Needs() const { return {}; }
    /// Of the signals in its patterns, from 0 on.
    virtual std::vector<std::string> specialSignalNames() const { return {""}; }

    // ---- patterns and targets
    /// The one for the highest difficulty that is not above the player's; null without any.
    ShootingPatternList* GetShootingPatternList(int phaseIndex) const;
    /// While the level loads: those of the phase's guns that its patterns use get a trigger.
    PatternWeapons PrepareShootingPatternWeapons(int phaseIndex);
    /// In every frame: after so many seconds the guns choose a player anew.
    void AutoChangeWeaponTargetForCurrentPhase(float switchPlayerDuration = -1);
    void AutoChangeWeaponTargetForCurrentPhaseNow() { AutoChangeWeaponTargetForPhaseNow(currentPhaseIndex); }
    void AutoChangeWeaponTargetForPhaseNow(int phaseIndex);
    void SetFormationTargetForAllBossWeapons(FormationTarget* target);
    void SetFormationTargetForAllBossWeapons(FormationTarget* target, int phaseIndex);

    // ---- ways, in units. None for one that does not exist.
    static BossFlight GenerateFlightData(std::string_view flightTypeDBItemID, std::string_view flightVariantID, const ALTITUDE* at);
    static BossFlight WayOf(const BossData::BossPhaseData& phase, int index, const ALTITUDE* at);
    /// All of a phase, at its own altitude unless another is given.
    std::vector<BossFlight> SetupSplines(int phaseIndex, const ALTITUDE* specificAltitude = nullptr) const;
    /// From parts of the battle area's half size.
    static Vec2 InBattleArea(Vec2 parts);

    // ---- moving
    float DeltaTime() const;
    void SetupMovementAction(Vec2 initialSpeed, Vec2 target, float maxSpeed);
    /// One frame of the way there; true when it has arrived.
    bool MovementAction();
    /// Both, for a script.
    Routine FlyTo(Vec2 target, float maxSpeed);
    /// To about there; a skip puts it down there at once.
    Routine MoveToStation(Vec2 station, float maxSpeed);
    /// The squad, the camera and the boss change their altitude, and the map below its speed. The boss keeps its size.
    void MoveTheFight(ALTITUDE& to, float seconds, float scrollSpeed, float scrollSeconds);
    /// One frame from side to side, along a wave if it has knots. Gives the direction for the next frame.
    bool Strafing(SceneObject* movingObject, bool strafeRight, float& currentSpeed, float maxSpeed, float strafingMaxExtend,
                  float strafingHeight, int sinKnots, float sinAmplitude) const;
    /// Until its "up" points there.
    static void RotateTowards(SceneObject* toRotate, const SceneObject* rotationTarget, float rotationSpeed, float deltaTime);
    /// Degrees, counter-clockwise.
    static float GetRotationAngle(Vec2 fromDirection, Vec2 toDirection, float maxClampedAngle);
    /// It dips and grows or shrinks for a second and a half. Only its own `altitude` changes, and that at once.
    Routine TiltToAltitude(ALTITUDE* newAltitude) { return TiltToAltitude(this, newAltitude); }
    /// The same for a part that flies by itself.
    static Routine TiltToAltitude(Ref<VaskModularUnit> unit, ALTITUDE* newAltitude);

    // ---- parts. Directions are those of the part's parent, targets lie in the world.
    Routine MovePart(Ref<SceneObject> toMove, Vec3 direction, float duration, float distance, Sound sound = {});
    /// Too far, and back.
    Routine MovePart(Ref<SceneObject> toMove, Vec3 direction, float duration, float distance, float overshoot, Sound sound = {});
    Routine MovePart(Ref<SceneObject> toMove, Ref<SceneObject> target, float duration, Sound sound = {});
    Routine MovePart(Ref<SceneObject> toMove, Vec3 target, float duration, Sound sound = {});
    /// There it is switched off.
    Routine RemovePart(Ref<SceneObject> toMove, Vec3 target, float duration);
    /// Whatever protects it.
    static void DestroyWeakSpot(WeakSpot* spot);
    /// The alpha of a warning light: dark at 0, so many pulses, lit at 1.
    static float GlowPulse(float progress, int pulses);

    // ---- the end
    struct Crash {
        Ref<Switcher> deathEffects = {};
        DeathType deathType = DeathType::EXPLOSION;
        Vec2 deathStartPosition = {};
        float finalCrashingSpeed = 0;           // units or degrees a second
        float timeTillExplosion = 0;
        float finalScaleModFactor = 1;
        float shiverStrength = 0;
        bool changeLayer = false;               // half-way it sinks below all that flies
    };
    /// It goes to its place, shivers and goes down. Nothing is hidden or destroyed.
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
    /// Calls AddPhase for each, in the order of the record.
    virtual void GeneratePhases();
    BossPhase& AddPhase(BossPhasePlan plan);
    /// -1 when there is no more.
    virtual int GetNextPhaseIndex(int lastPhaseIndex);
    virtual void OnPhaseEnd(int phase);
    virtual void SetupGraphicalRepresentation();
    virtual void CreateBossBar();
    virtual void ShowBossBar();
    virtual void HideBossBar();
    virtual void PlayerKilled(Aircraft*);
    virtual void PlayerRevived(Aircraft*);
    virtual void OnGameOver() {}

    // ---- what it can use
    /// Nobody is lost after the victory. Its end calls this; a boss that is beaten before its last phase ends does so then, too.
    static void SpareSquad();
    BossSubPhase* GoToLastSubPhaseTransition(BossSubPhase&, std::vector<BossSubPhase>& subPhases) { return &subPhases.back(); }
    /// Switches the animator on, too.
    void Animate(const char* trigger) const;
    /// A sound that follows the boss, or a part of it, and is always heard. Nothing happens while the last one plays. It rests
    /// while the boss is switched off.
    void PlayIdleSound(SoundFxLabel label, SceneObject* source = nullptr);
    /// Its weak spots are no longer spared while a player is away; those that are spared now can be hurt at once.
    void BlockWeakspotImmortalityDuringPlayerDeath(bool block);
    /// The display at the top; none without a HUD.
    static HUD_BossIndicator* BossBar();

    HeldSound idleSound;
    SoundFxLabel idleSoundLabel{};
    Ref<SceneObject> idleSoundSource;
    bool idleSoundRests = false;
    float animatorSpeedFactor = 1;
    Ref<HUD_BossIndicator> bossIndicator;
    Ref<FormationTarget> currentPhaseTarget;
    float initialAngle = 0;                     // degrees, of the event that brings it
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
    std::map<const WeakSpot*, float> secondsToLeave;        // by part, and none for the whole boss
    std::vector<int> dropHurdles;               // health below which a power-up is still to come, the next one last
    float phaseTargetChangeTimer = 0;
    engine::Blocks sparedSpots;
    bool blockWeakspotImmortalityDuringPlayerDeath = false;
    DamageInfo dmgInfo;                         // of its touch
};

} // namespace Vask
