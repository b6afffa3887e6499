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

/// What a record alone does not say about an aircraft that joins the fight.
struct AircraftSetup {
    FACTION faction = FACTION::AXIS;
    const AircraftData& aircraftData;
    ALTITUDE_ENUM altitude = ALTITUDE_ENUM::HIGH;
    int dropScore = 0;
    SpawnUnitData::Modifiers modifiers{};
    SubFormation* subFormation = nullptr;       // null for one that flies by itself
    int subFormationPosIndex = -1;
    SpawnUnitData::TargetingInfo targetInfo{};
    bool sortLayer = true;                      // it gets an order of its own; else its formation sorts it
};

/// Where an aircraft begins a life, and how. What is left out stays as the set-up has made it.
struct NewLife {
    /// What it is to the fight.
    enum class Part : std::uint8_t {
        Later,                                  // nothing yet: it is seen, until it is told to join
        Bystander,                              // nobody aims at it
        Extra,                                  // the timeline does not wait for it
        Fighter
    };
    Part part = Part::Fighter;
    ALTITUDE* altitude = nullptr;
    SceneObject* parent = nullptr;
    std::optional<Vec3> place = {};             // in the world
    std::optional<float> heading = {};          // degrees, in the world
    std::shared_ptr<BaseMotionBehaviour> way = {};      // in place of all former ones
    std::shared_ptr<IShootBehaviour> fire = {};         // before all others
};

/// A unit that flies: enemies, wingmen, players, drones. Its record makes it what it is, once; after that it can be used
/// again and again, and a new set-up changes only what depends on the spawn.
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
    AircraftAttributes aircraftAttributes;      // of its quality
    ImmunityData m_Immunities;                  // with those of its quality
    Ref<UpgradeData> upgradePath;
    int aircraftQualityLevel = 0;               // which one the first set-up takes
    float baseSpeed = -1;                       // below 0 the record decides
    float baseRadius = 0;                       // at the highest altitude
    bool alwaysUseOwnReloadTime = false;
    Ref<engine::Sprite> aircraftOutline;
    float aircraftOutlineZ = 0;
    int airraftOutlineSorting = 0;
    std::vector<Ref<engine::Renderer>> outlineRenderers;        // players only
    std::vector<Ref<WeakSpot>> weakSpots;
    Ref<DeathHandler> deathHandler;             // none: it is gone at once
    Ref<ShaderManager> shaderManager;
    SpawnUnitData::TargetingInfo targetInfo;

    // ---- what it is worth
    int scorePoints = 0;
    int comboPoints = 0;
    int dropScorePoints = 0;
    DropConfiguration medalDropConfig;
    void NoDropNoScore();

    // ---- where it stands
    Ref<SubFormation> subFormation;             // that flies it
    int subFormationPosIndex = -1;
    bool alreadyDeadOrGone = false;             // dead, or back in the pool
    bool IsDead = false;
    bool isActiveBattleParticipant = false;     // listed as an enemy in the fight
    bool isCutsceneGhost = false;               // plays in a cutscene
    bool isCutsceneGhostOnTop = false;
    bool alwaysAllowShooting = false;

    // ---- set-up
    using VaskModularUnit::Initialize;
    /// As one of the aircraft of a formation: `spawnID` says which kind.
    void Initialize(const SpawnUnitData& spawnUnitData, int spawnID, SubFormation* formation, int posIndex, bool sortLayer);
    virtual void Initialize(const AircraftSetup& setup);
    /// The pool says which record it will be made from.
    virtual void PoolingSetup(const std::string& recordID) { dbID = recordID; }
    virtual void OnAircraftInitialized() {}

    // ---- its lives. Whoever launches an aircraft, for the first time or again, begins a life with it; pilots of the squad have
    // a way of their own to come back.
    /// From nothing: at full health, with all that the set-up gave it, and with nothing that a former life has left behind.
    void BeginLife(const NewLife& life);
    /// For one that has been seen already.
    void JoinFight(NewLife::Part part);
    /// As it was when it had been set up.
    void Renew();
    int lives = 0;                              // what changes an aircraft for a while ends when this does change
    /// With all that belongs to it.
    void ChangeSides(FACTION newSide);

    // ---- in play
    /// Starts or stops its updates, and those of its modules and weapons.
    void SetGotActivated(bool value) override;
    void AddWeaponUpdateListNode(const UpdateHandle& node) { m_WeaponUpdateListNodes.push_back(node); }
    const std::vector<UpdateHandle>& WeaponUpdateListNodes() const { return m_WeaponUpdateListNodes; }
    /// Its own, its modules' and its weapons'.
    std::vector<UpdateHandle> AllUpdateListNodes() const;
    void ToggleAllComponents(bool enabled);
    void UpdateMe() override;
    void OnDeactivated() override;
    /// Out of play: through its death sequence when it has no health left, else into the pool at once.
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
    /// Within a second, a little too far and back. With `reset` it has its old size again at the end.
    void ChangeSize(float sizeModifier, bool reset);
    void ResetGrowth();
    Vec3 currentAircraftScale{1};

    // ---- out of its formation
    SubFormation* UnlockFromFormation();
    void StopMovement(bool stop);

    // ---- states. Several can be in force, each kind once.
    void SetAircraftState(AircraftStateType type, bool endPrevious, float seconds = AircraftState::endless);
    /// Raising the event with a kind ends it.
    void SetAircraftState(AircraftStateType type, engine::Event<AircraftStateType>& endConditionEvent);
    bool GetAircraftState(AircraftStateType type) const;
    void EndAircraftState(AircraftStateType type);
    void CleanUpAircraftStates() { activeAircraftStates.clear(); }

    // ---- contacts
    float collisionDamage = 0;                  // to what it rams
    int colForcedDeathTypeToOther = 0;          // and how that dies
    bool unbreakable = false;                   // contacts do nothing, to neither side
    bool noCollisionWithPlayers = false;
    std::vector<CollisionAbortRule> collisionAbortRules;
    engine::Event<Projectile*, Vec2> OnProjectileImpact;        // a shot at its altitude touches it, from this direction
    engine::Event<Wingman*, Aircraft*> OnCollisionWithWingman;

    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    bool CheckInValidCollision(const Collider& ownCollider, const Collider& otherCollider) const;
    void OverwriteCollisionDamage(float colDmgValue, int colDeathType);

    // ---- damage and death
    int colForcedDeathType = 0;                 // how it dies, while it does
    engine::Event<> onDeath;

    const ImmunityData* GetImmunities() const override { return &m_Immunities; }
    virtual void ReceiveDamage(float value);
    void OnDeath(int forcedDeathType) override;
    void RaiseDeath();
    void OnWeakSpotDestroyed(bool isOptional, DamageInfo* record);
    /// All of them are whole again.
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

    /// Unless it has none, or that plays already.
    void PlayIdleSound();

protected:
    /// It has become larger or smaller by this factor.
    virtual void ResizeColliders(float factor);
    /// Whether it lives or not; who goes back to a pool is thawed there.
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
    FACTION ownSide{};                          // before anybody has won it over
    int weakSpotCount = 0;                      // required ones that still stand
    DamageInfo dmgInfo;                         // of what it rams
    engine::Block diesByWeakSpots;              // nothing else hurts it
    engine::Blocks silencedGuns;    // one for each effect that forbids it to shoot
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
    float deRigesterTimer = 0;                  // seconds outside until nobody counts with it any more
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
