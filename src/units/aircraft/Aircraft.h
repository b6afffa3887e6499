#pragma once

#include "audio/HeldSound.h"
#include "core/types/AudioTypes.h"
#include "database/levels/SpawnUnitData.h"
#include "database/units/AircraftData.h"
#include "engine/object/Event.h"
#include "units/VaskModularUnit.h"
#include "units/contacts/Collider.h"
#include "units/health/DamageInfo.h"
#include "world/layers/IHaveRenderer.h"

#include <memory>
#include <optional>

namespace Vask {

class BaseMotionBehaviour;
class DeathHandler;
class IShootBehaviour;
class ShaderManager;
class SubFormation;
class WeakSpot;
class Wingman;
enum class SoundFxLabel : std::int32_t;

ENUM(AircraftStateType, INGAME, MOTION_EVENT, BLOCKING_HINDRANCE, OUT_OF_GAME, CUTSCENE)

/// What an aircraft is set up from: its record, and what depends on the spawn.
struct AircraftSetup {
    FACTION faction = FACTION::AXIS;
    const AircraftData& aircraftData;
    ALTITUDE_ENUM altitude = ALTITUDE_ENUM::HIGH;
    int dropScore = 0;
    SpawnUnitData::Modifiers modifiers{};
    SubFormation* subFormation = nullptr;       // null for one that flies by itself
    int subFormationPosIndex = -1;
    SpawnUnitData::TargetingInfo targetInfo{};
    bool sortLayer = true;                      // put it into the drawing order; if false, its formation does that
};

/// Where an aircraft begins a life, and how. What is left out stays as the set-up has made it.
struct NewLife {
    /// How it takes part in the fight.
    enum class Part : std::uint8_t {
        Later,                                  // not yet: it is only seen, until somebody calls JoinFight
        Bystander,                              // nobody aims at it
        Extra,                                  // the timeline does not wait for it
        Fighter
    };
    Part part = Part::Fighter;
    ALTITUDE* altitude = nullptr;
    SceneObject* parent = nullptr;
    std::optional<Vec3> place = {};             // in the world
    std::optional<float> heading = {};          // degrees, in the world
    std::shared_ptr<BaseMotionBehaviour> way = {};      // its flight path, in place of all former ones
    std::shared_ptr<IShootBehaviour> fire = {};         // when it fires; this comes before its other shooting behaviours
};

/// A unit that flies: enemies, wingmen, players, drones. Its first set-up reads the record. After that it can be used again
/// and again, and a new set-up changes only what depends on the spawn.
class Aircraft : public VaskModularUnit, public IHasMotion, public IHasColliderHandler, public IHasDebuffHandler,
                 public IHasHealthHandler, public IHasWeaponHandler, public IHaveRenderer {
public:
    struct AircraftState {
        static constexpr float endless = -1;
        AircraftStateType stateType;
        float stateTimer;                       // seconds left
    };

    // ---- what it is
    std::string dbID;                           // of its record
    bool isMassive = false;                     // collides as things on the ground do
    EngineType engineType = EngineType::PROPELLER_LIGHT;
    AircraftAttributes aircraftAttributes;      // the record's, for its quality level
    ImmunityData m_Immunities;                  // the record's, changed by its quality level
    Ref<UpgradeData> upgradePath;
    int aircraftQualityLevel = 0;               // index into the record's qualities, for the first set-up
    float baseSpeed = -1;                       // if -1, the set-up takes the record's
    float baseRadius = 0;                       // at the highest altitude
    bool alwaysUseOwnReloadTime = false;
    Ref<engine::Sprite> aircraftOutline;
    float aircraftOutlineZ = 0;
    int airraftOutlineSorting = 0;
    std::vector<Ref<engine::Renderer>> outlineRenderers;        // players only
    std::vector<Ref<WeakSpot>> weakSpots;
    Ref<DeathHandler> deathHandler;             // null: it returns to the pool as soon as it dies
    Ref<ShaderManager> shaderManager;
    SpawnUnitData::TargetingInfo targetInfo;

    // ---- what it is worth
    int scorePoints = 0;
    int comboPoints = 0;
    int dropScorePoints = 0;
    DropConfiguration medalDropConfig;
    void NoDropNoScore();

    // ---- where it stands
    Ref<SubFormation> subFormation;             // the row of a formation that it belongs to; null if it flies alone
    int subFormationPosIndex = -1;
    bool alreadyDeadOrGone = false;             // dead, or back in the pool
    bool IsDead = false;
    bool isActiveBattleParticipant = false;     // ActiveBattleParticipants lists it as an enemy or a spawn
    bool isCutsceneGhost = false;               // plays in a cutscene
    bool isCutsceneGhostOnTop = false;
    bool alwaysAllowShooting = false;

    // ---- set-up
    using VaskModularUnit::Initialize;
    /// Sets it up for a formation. `spawnID` is the index of its record among those of the spawn.
    void Initialize(const SpawnUnitData& spawnUnitData, int spawnID, SubFormation* formation, int posIndex, bool sortLayer);
    virtual void Initialize(const AircraftSetup& setup);
    /// Called once by the pool, with the id of the record that it will be set up from.
    virtual void PoolingSetup(const std::string& recordID) { dbID = recordID; }
    virtual void OnAircraftInitialized() {}

    // ---- its lives. To launch an aircraft, for the first time or again, call BeginLife. Only pilots of the squad come back in
    // another way, see Wingman.
    /// Launches it as new: at full health, as it was set up, and with nothing left of a former life.
    void BeginLife(const NewLife& life);
    /// Brings the aircraft into the fight. BeginLife does so by itself, unless the part is Later.
    void JoinFight(NewLife::Part part);
    /// Resets it to how it was after its set-up, and counts a new life.
    void Renew();
    // Counts its lives, so that a routine which changes the aircraft for a while notices when a new life has begun.
    int lives = 0;
    /// Changes its side, and that of its weak spots.
    void ChangeSides(FACTION newSide);

    // ---- in play
    /// Starts or stops its updates, and those of its modules and weapons.
    void SetGotActivated(bool value) override;
    void AddWeaponUpdateListNode(const UpdateHandle& node) { m_WeaponUpdateListNodes.push_back(node); }
    const std::vector<UpdateHandle>& WeaponUpdateListNodes() const { return m_WeaponUpdateListNodes; }
    /// The handles for its own updates, its modules' and its weapons'.
    std::vector<UpdateHandle> AllUpdateListNodes() const;
    void ToggleAllComponents(bool enabled);
    void UpdateMe() override;
    void OnDeactivated() override;
    /// Takes it out of play: through its death sequence if it has no health left, otherwise straight into the pool.
    virtual void BackToPool(bool countsForAchievements);
    void ResetDeadOrGone();
    bool IsOutsideVisibleArea() const;
    bool TooFarAwayFromBattleArea() const;

    engine::Event<bool> OnToggle;
    engine::Event<Aircraft*> DoOnUpdate, onReturnToPool;
    engine::Callback<void(Aircraft*)> backToPoolAlternative;

    // ---- altitude and size
    void SetNewAltitude(ALTITUDE_ENUM newAltitude, bool adjustSorting, bool scaleSize);
    float radius() const;
    /// Grows or shrinks it to this factor within a second, at first a little too far. With `reset` it then returns to its normal size.
    void ChangeSize(float sizeModifier, bool reset);
    void ResetGrowth();
    Vec3 currentAircraftScale{1};

    // ---- leaving its formation
    /// Returns the row that it has left, or null if it was alone.
    SubFormation* UnlockFromFormation();
    void StopMovement(bool stop);

    // ---- states. Several can be in force, each kind once.
    void SetAircraftState(AircraftStateType type, bool endPrevious, float seconds = AircraftState::endless);
    /// The state ends when the event is raised with its type.
    void SetAircraftState(AircraftStateType type, engine::Event<AircraftStateType>& endConditionEvent);
    bool GetAircraftState(AircraftStateType type) const;
    void EndAircraftState(AircraftStateType type);
    void CleanUpAircraftStates() { activeAircraftStates.clear(); }

    // ---- contacts
    float collisionDamage = 0;                  // to what it rams
    int colForcedDeathTypeToOther = 0;          // DamageInfo::m_ForcedDeathType for what it rams
    bool unbreakable = false;                   // contacts have no effect on either side
    bool noCollisionWithPlayers = false;
    std::vector<CollisionAbortRule> collisionAbortRules;
    engine::Event<Projectile*, Vec2> OnProjectileImpact;        // a shot at its altitude touches it; with the vector from the shot to it
    engine::Event<Wingman*, Aircraft*> OnCollisionWithWingman;

    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    bool CheckInValidCollision(const Collider& ownCollider, const Collider& otherCollider) const;
    void OverwriteCollisionDamage(float colDmgValue, int colDeathType);

    // ---- damage and death
    int colForcedDeathType = 0;                 // DamageInfo::m_ForcedDeathType of the hit that it dies of
    engine::Event<> onDeath;

    const ImmunityData* GetImmunities() const override { return &m_Immunities; }
    virtual void ReceiveDamage(float value);
    void OnDeath(int forcedDeathType) override;
    void RaiseDeath();
    void OnWeakSpotDestroyed(bool isOptional, DamageInfo* record);
    /// Restores all weak spots, with their weapons.
    void ResetWeakSpots();
    void ExplosionEffect();

    // ---- what weakens it
    void SetSlowDownSpeed(float speedModifier) override;
    void ResetSlowDownSpeed(float speedModifier) override;
    void SetSlowDownShootRate(float shootRateModifier) override;
    void ResetSlowDownShootRate(float shootRateModifier) override;
    void SetDamageMod(float damageModifier) override;
    void ResetDamageMod(float damageModifier) override;
    void SetKnockBack(float knockStrength, Vec2 direction, VaskTimeInformation* pushTimeRef) override;
    void SetDamageAmplifier(float newAmplifier) override;
    void ResetDamageAmplifier() override;
    void ApplyFreeze() override;
    void RemoveFreeze() override;
    void ApplyInstaDeathOnCrit() override;
    void RemoveInstaDeathOnCrit() override;
    void DecreaseAccuracy(float value) override;
    void RemoveAccuracyDebuff(float value) override;

    ALTITUDE* Altitude() const final { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) final;
    SortingKind GetSortingKind() const override { return isMassive ? SortingKind::MASSIVE_AIRCRAFT : SortingKind::AIRCRAFT; }
    ColliderType GetColliderType() const override;

    /// Does nothing if the aircraft has no idle sound, or if the sound is already playing.
    void PlayIdleSound();

protected:
    /// Called when the aircraft has become larger or smaller by this factor.
    virtual void ResizeColliders(float factor);
    /// Undoes one ApplyFreeze, even if the aircraft is dead.
    void Thaw();
    void CheckForDespawn();
    void ActiveBattleParticipantCheck();
    void CheckAircraftStates();
    void CheckGrowth();

private:
    enum class Growth : std::uint8_t { None, Growing, Settling };
    static constexpr float secondsUntilDeregistration = 5;      // outside the battle area

    void InitializeOnce(const AircraftSetup& setup);
    void InitializeModules(const AircraftSetup& setup);
    void InitializeColliders(const AircraftData& data, bool isPlayers);
    void InitializeWeakSpots(const std::vector<WeakSpotData>& data, float healthModifier);
    void ChooseMedalDrop(const AircraftData& data, float medalsModifier);
    void DifficultyModifiers(const DifficultyModule& module);
    void SetWeaponTimes(const AircraftData& data);
    void FitSize();

    void LeaveFight();
    void Grow(float newFactor);

    void Ram(Collider& ownCollider, Collider& otherCollider);
    bool MayRam(const VaskModularUnit& other, const Collider& ownCollider, const Collider& otherCollider) const;
    void NoticeProjectile(const Collider& otherCollider);
    void InstantDeathOnBeingCrited(DamageInfo* record);
    void ThawFormation();

    bool alreadyInitialized = false;
    Ref<const AircraftData> record;
    FACTION ownSide{};                          // as it was set up; `faction` changes when somebody wins it over
    int weakSpotCount = 0;                      // that still stand, without the optional ones
    DamageInfo dmgInfo;                         // for what it rams
    engine::Block diesByWeakSpots;              // takes its BE_HURT while weakSpotCount is above 0
    engine::Blocks silencedGuns;                // one for each effect that forbids it to shoot
    int freezes = 0;
    engine::Blocks frost;
    Ref<SubFormation> frozenFormation;          // that stands still with it
    engine::Block formationFrost;
    SoundFxLabel idleSoundLabel{};
    bool playIdleSound = false;
    bool hardCutSound = false;
    HeldSound idleSound;
    std::vector<UpdateHandle> m_WeaponUpdateListNodes;
    std::vector<AircraftState> activeAircraftStates;

    Vec3 transformPosition;                     // at the start of the frame
    float deRigesterTimer = 0;                  // seconds outside the battle area until it leaves the fight
    float despawnExtraDistance = 0;             // squared

    Growth growthState = Growth::None;
    float currentGrowthFactor = 1;
    float updatedGrowthFactor = 1;
    float targetGrowthFactor = 1;
    float growthTimer = 0;
    float growthBounceFactor = 1.1f;
    bool resetAtEnd = false;
};

} // namespace Vask
