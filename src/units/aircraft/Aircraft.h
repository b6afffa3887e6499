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
    SubFormation* subFormation = nullptr;       // the row of a formation in which the aircraft flies; null: alone
    int subFormationPosIndex = -1;
    SpawnUnitData::TargetingInfo targetInfo{};
    bool sortLayer = true;                      // put the aircraft into the drawing order; if false, the formation does so
};

/// Where and how an aircraft is launched. Altitude, parent, place, flight path and shooting behaviour stay as they are unless
/// given, but the path begins anew. All else is reset.
struct NewLife {
    /// How the aircraft takes part in the fight.
    enum class Part : std::uint8_t {
        Later,                                  // not yet: the aircraft is only visible until JoinFight is called
        Bystander,                              // flies and fires, but nobody aims at it
        Extra,                                  // a target, but the level's timeline does not wait for it
        Fighter
    };
    Part part = Part::Fighter;
    ALTITUDE* altitude = nullptr;
    SceneObject* parent = nullptr;
    std::optional<Vec3> place = {};             // position in the world
    std::optional<float> heading = {};          // degrees, in the world
    std::shared_ptr<BaseMotionBehaviour> way = {};      // a flight path that replaces all former ones
    std::shared_ptr<IShootBehaviour> fire = {};         // decides when the aircraft fires, in place of its usual behaviour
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

    // ---- the aircraft itself
    std::string dbID;                           // the id of the record
    bool isMassive = false;                     // its colliders have the type GROUND, so that no other aircraft touches it
    EngineType engineType = EngineType::PROPELLER_LIGHT;
    AircraftAttributes aircraftAttributes;      // from the record, for the aircraft's quality level
    ImmunityData m_Immunities;                  // from the record, changed by the quality level
    Ref<UpgradeData> upgradePath;
    int aircraftQualityLevel = 0;               // index into the record's qualities, for the first set-up
    float baseSpeed = -1;                       // -1: the set-up takes the record's speed
    float baseRadius = 0;                       // in units at the highest altitude; for spacing and effects, not for contacts
    bool alwaysUseOwnReloadTime = false;
    Ref<engine::Sprite> aircraftOutline;
    float aircraftOutlineZ = 0;
    int airraftOutlineSorting = 0;
    std::vector<Ref<engine::Renderer>> outlineRenderers;        // empty for all but players' aircraft
    std::vector<Ref<WeakSpot>> weakSpots;
    Ref<DeathHandler> deathHandler;             // null: the aircraft returns to the pool as soon as it dies
    Ref<ShaderManager> shaderManager;
    SpawnUnitData::TargetingInfo targetInfo;

    // ---- score and drops
    int scorePoints = 0;
    int comboPoints = 0;
    int dropScorePoints = 0;
    DropConfiguration medalDropConfig;
    void NoDropNoScore();

    // ---- formation and state
    Ref<SubFormation> subFormation;             // the row of a formation in which the aircraft flies; null: alone
    int subFormationPosIndex = -1;
    bool alreadyDeadOrGone = false;             // dead, or back in the pool
    bool IsDead = false;
    bool isActiveBattleParticipant = false;     // true for an enemy in the fight, and for one that has been won over
    bool isCutsceneGhost = false;               // the aircraft is an actor in a cutscene
    bool isCutsceneGhostOnTop = false;
    bool alwaysAllowShooting = false;

    // ---- set-up
    using VaskModularUnit::Initialize;
    /// Sets the aircraft up for a formation. `spawnID` is the index of its record in the spawn's `aircraftDataIDs`.
    void Initialize(const SpawnUnitData& spawnUnitData, int spawnID, SubFormation* formation, int posIndex, bool sortLayer);
    virtual void Initialize(const AircraftSetup& setup);
    /// Called once by the pool for each new aircraft, with the id of its record.
    virtual void PoolingSetup(const std::string& recordID) { dbID = recordID; }
    virtual void OnAircraftInitialized() {}

    // ---- lives. To launch an aircraft, for the first time or again, call BeginLife. Only pilots of the squad come back in
    // another way, see Wingman.
    /// Launches the aircraft as new: at full health, as it was set up, and with nothing left of a former life.
    void BeginLife(const NewLife& life);
    /// Brings the aircraft into the fight. BeginLife does so by itself, unless the part is Later.
    void JoinFight(NewLife::Part part);
    /// Resets the aircraft to how it was after its set-up, and counts a new life.
    void Renew();
    // The number of lives so far, by which a routine that changes the aircraft for a while notices that a new life has begun.
    int lives = 0;
    /// Changes the side of the aircraft and its weak spots.
    void ChangeSides(FACTION newSide);

    // ---- in play
    /// Starts or stops the updates of the aircraft, its modules and its weapons.
    void SetGotActivated(bool value) override;
    void AddWeaponUpdateListNode(const UpdateHandle& node) { m_WeaponUpdateListNodes.push_back(node); }
    const std::vector<UpdateHandle>& WeaponUpdateListNodes() const { return m_WeaponUpdateListNodes; }
    /// Returns the update handles of the aircraft, its modules and its weapons.
    std::vector<UpdateHandle> AllUpdateListNodes() const;
    void ToggleAllComponents(bool enabled);
    void UpdateMe() override;
    void OnDeactivated() override;
    /// Takes the aircraft out of play: through its death sequence if it has no health left, otherwise straight into the pool.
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
    /// Grows or shrinks the aircraft to this factor within a second, at first a little too far. With `reset` the aircraft then
    /// returns to its normal size.
    void ChangeSize(float sizeModifier, bool reset);
    void ResetGrowth();
    Vec3 currentAircraftScale{1};

    // ---- leaving the formation
    /// Takes the aircraft out of its row. Returns that row, or null if the aircraft flew alone.
    SubFormation* UnlockFromFormation();
    void StopMovement(bool stop);

    // ---- states. Several can be in force, each kind once.
    void SetAircraftState(AircraftStateType type, bool endPrevious, float seconds = AircraftState::endless);
    /// Sets a state that ends when the event is raised with this type.
    void SetAircraftState(AircraftStateType type, engine::Event<AircraftStateType>& endConditionEvent);
    bool GetAircraftState(AircraftStateType type) const;
    void EndAircraftState(AircraftStateType type);
    void CleanUpAircraftStates() { activeAircraftStates.clear(); }

    // ---- contacts
    float collisionDamage = 0;                  // to units that the aircraft rams
    int colForcedDeathTypeToOther = 0;          // how units that the aircraft rams die, see DamageInfo::m_ForcedDeathType
    bool unbreakable = false;                   // contacts hurt neither the aircraft nor what touches it
    bool noCollisionWithPlayers = false;
    std::vector<CollisionAbortRule> collisionAbortRules;
    // Raised when a shot at the same altitude touches the aircraft, with the vector from the shot to the aircraft.
    engine::Event<Projectile*, Vec2> OnProjectileImpact;
    engine::Event<Wingman*, Aircraft*> OnCollisionWithWingman;

    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    bool CheckInValidCollision(const Collider& ownCollider, const Collider& otherCollider) const;
    void OverwriteCollisionDamage(float colDmgValue, int colDeathType);

    // ---- damage and death
    int colForcedDeathType = 0;                 // how the deadly hit makes the aircraft die, see DamageInfo::m_ForcedDeathType
    engine::Event<> onDeath;

    const ImmunityData* GetImmunities() const override { return &m_Immunities; }
    virtual void ReceiveDamage(float value);
    void OnDeath(int forcedDeathType) override;
    void RaiseDeath();
    void OnWeakSpotDestroyed(bool isOptional, DamageInfo* record);
    /// Restores all weak spots, with their weapons.
    void ResetWeakSpots();
    void ExplosionEffect();

    // ---- debuffs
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
    /// Resizes the colliders of the aircraft and its weak spots by this factor.
    virtual void ResizeColliders(float factor);
    /// Undoes one ApplyFreeze, even if the aircraft is dead, unlike Aircraft::RemoveFreeze.
    void Thaw();
    void CheckForDespawn();
    void ActiveBattleParticipantCheck();
    void CheckAircraftStates();
    void CheckGrowth();

private:
    enum class Growth : std::uint8_t { None, Growing, Settling };
    static constexpr float secondsUntilDeregistration = 5;      // what deRigesterTimer starts with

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
    FACTION ownSide{};                          // the side of the last set-up; `faction` changes if the aircraft changes sides
    int weakSpotCount = 0;                      // weak spots that are not destroyed, without the optional ones
    DamageInfo dmgInfo;                         // for units that the aircraft rams
    engine::Block diesByWeakSpots;              // keeps the aircraft from being hurt while weakSpotCount is above 0
    engine::Blocks silencedGuns;                // one for each debuff that stops the aircraft from shooting
    int freezes = 0;
    engine::Blocks frost;
    Ref<SubFormation> frozenFormation;          // the row that was frozen together with the aircraft, or null
    engine::Block formationFrost;
    SoundFxLabel idleSoundLabel{};
    bool playIdleSound = false;
    bool hardCutSound = false;
    HeldSound idleSound;
    std::vector<UpdateHandle> m_WeaponUpdateListNodes;
    std::vector<AircraftState> activeAircraftStates;

    Vec3 transformPosition;                     // the aircraft's position at the start of the frame
    /// An aircraft leaves the fight after it has flown out of the battle area and its flight path has ended. If
    /// isActiveBattleParticipant is set, it does so at once, otherwise after this many seconds.
    float deRigesterTimer = 0;
    float despawnExtraDistance = 0;             // added to the squared distance at which the aircraft returns to the pool

    Growth growthState = Growth::None;
    float currentGrowthFactor = 1;
    float updatedGrowthFactor = 1;
    float targetGrowthFactor = 1;
    float growthTimer = 0;
    float growthBounceFactor = 1.1f;
    bool resetAtEnd = false;
};

} // namespace Vask
