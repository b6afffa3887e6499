#pragma once

#include "audio/HeldSound.h"
#include "database/units/WeaponData.h"
#include "engine/object/Enum.h"
#include "engine/object/Event.h"
#include "units/VaskModularUnit.h"
#include "units/contacts/TouchedUnits.h"
#include "units/health/DamageInfo.h"
#include "world/layers/IHaveRenderer.h"

#include <vector>

namespace engine {
class ParticleSystem;
}

namespace Vask {

class BattleArea;
class CameraSystem;
class GameController;
class ProjectileFxQualityData;
class ProjectilePool;
class Weapon;

/// Leaving the muzzle and growing; flying; striking, for one frame; waiting until its effects are gone.
ENUM(ProjectileState, EMISSION, FLYING, IMPACT, CLEANUP)

ENUM(FlightStyle, STRAIGHT, SINUSOIDAL)

/// The hit points of a projectile that another one releases: as many as its parent, none, or its own `overwriteHp`.
ENUM(HpModifier, USE_DATABASE, HP_DISABLED, HP_OVERWRITE)

/// What a shot needs for its launch. Place and turn its object first: it flies where its "up" points.
struct ProjectileLaunch {
    float baseDamage = 0;                       // of one hit
    float speed = 0;                            // units a second
    Ref<IHasWeaponHandler> shooter;             // is credited with the hits, and gives the shot its side, altitude and clock
    Ref<WeaponData> weaponData = {};            // null for a shot without a weapon
    Ref<Weapon> weapon = {};
    float criticalChance = 0;                   // 0 to 1
    float critMod = 2;
    float adjustedScale = 1;                    // factor on its size, to make up for a parent's scale
    const WeaponData::ProjectileSpawnInfo* spawnInfo = nullptr;     // where on the weapon it starts; may be null
    bool playSound = true;
};

/// A shot in flight, and the base of everything that comes out of weapons. Projectiles are made before play and used
/// again and again: the pool hands one out, Initialize launches it, Tick drives it, and ReturnToPool gives it back. A
/// flight allocates nothing.
///
/// In each frame it first moves, and then may touch a unit. What follows from the contact is played in the next frame. Kinds
/// of shots override the steps and call the base's where they add to them.
class Projectile : public VaskModularUnit, public IHasColliderHandler, public IHasHealthHandler, public IHaveRenderer {
public:
    using Effects = std::vector<Ref<engine::ParticleSystem>>;
    using Spawns = std::vector<Ref<Projectile>>;

    static constexpr float INVINCIBLE_TIME_AT_START = 0.25f;    // seconds of flight until it can be shot down

    // ---- set by its template
    FlightStyle movementStyle = FlightStyle::STRAIGHT;
    float movementStyleAmplitude = 1;           // units at the highest altitude
    float movementStyleSpeed = 3;               // radians a second
    bool movementStyleMirror = false;           // swings to the other side first
    bool scaleUpDuringEmission = true;
    float adjustedScaleUpDurationFactor = 1;    // factor on the distance in which it grows
    float flyingSpeedModifier = 1;
    bool keepFlying = false;                    // it flies on while its effects end
    Vec2 timeToLiveMinMax{-1, -1};              // seconds; for ever unless both are above 0
    bool alwaysStayActive = false;              // neither time nor the edge of the playfield end it
    bool keepActive = false;                    // in the pool its object stays active, and only the component is disabled
    Ref<SceneObject> graphicalRepresentation;   // its renderers are on this object and below
    bool ignoreLayerManager = false;            // it keeps the sorting orders of its template
    Effects trailFx;
    Effects flyingFx;
    Effects impactFx;
    Spawns impactSpawn;                         // its children, released when it strikes
    float impactSpawnEmissionAngle = 0;         // degrees over which they fan out
    Spawns explosions;                          // released with impactSpawn; they do the damage, not the projectile itself
    bool allowSpawnWhenCollided = true;         // a hit releases impactSpawn and explosions
    bool allowSpawnWhenShot = false;            // being shot down releases them
    float spawnDamageModifier = 1;              // factor on the damage of what it releases; for this flight only
    HpModifier healthControl = HpModifier::USE_DATABASE;
    float overwriteHp = -1;
    bool useQualitySettings = false;            // it takes the cheaper effects of the "_Fx_Lq" template beside its own

    // ---- this flight
    ProjectileState state = ProjectileState::EMISSION;
    Ref<IHasWeaponHandler> shooter;
    Ref<WeaponData> weaponData;
    Ref<Weapon> weapon;
    int weaponHashID = 0;                       // of the weapon's record, for the statistics
    float baseDamage = 0;
    float critChance = 0;
    float critMulti = 2;
    float shootingAccuracy = 1;                 // 0 to 1
    float flyingSpeed = 0;                      // units a second
    Vec3 movementDirection{0, 1, 0};
    float timeToLive = -1;                      // seconds; below 0 for ever
    bool continousShot = false;                 // a beam, a flame, a ring, an area: skills and bosses cannot catch or turn it
    DamageInfo dmgInfo;                         // of its hits
    engine::Event<Projectile*> onReturnToPool;  // after every return

    int nameHash = 0;                           // of its template's name: its kind in the pool

    // ---- the steps. Launch and flight:
    using VaskModularUnit::Initialize;
    virtual void Initialize(const ProjectileLaunch& launch);
    /// Last step of the launch.
    virtual void PostInitialization() {}
    void Tick() override;
    virtual void Emission();
    virtual void Flying();
    virtual void Impact();
    virtual void CleanUp();
    /// Last step of every frame.
    virtual void PostUpdate() {}
    virtual void ActivateSpawns(const Spawns& spawnedProjectiles);
    /// Returns true to keep it out of the pool for now.
    virtual bool CleanUpDelayed() { return false; }
    /// Whether it has left the playfield.
    virtual bool NoLongerVisibleCheck();

    // A hit, in this order. `unit` is the unit that was touched.
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    /// Returns true for contacts that have no effect.
    virtual bool InValidCollision(const Collider& ownCollider, const Collider& otherCollider);
    /// Deals the damage, and returns it.
    virtual float DealDamage(IHasHealthHandler& unit);
    virtual void OnCollision(IHasHealthHandler& /*unit*/) {}
    /// Last step of a hit that ends the flight.
    virtual void PostCollisionDetected() {}

    /// Ends the flight and puts it to rest: in the pool, or below the projectile that it belongs to.
    virtual void ReturnToPool();
    virtual void DeactivateFxOnReturnToPool();
    /// Sets it up once, when the pool makes it. With more than 0 hit points it can be shot down.
    virtual void PoolingSetup(float hitPoints, bool isFlyingLow);
    void OnDeath(int forcedDeathType) override;
    virtual void PlayImpactSound(WeaponSounds impactSound, SceneObject* woundedObject);
    /// Makes it strike now, without touching anybody.
    virtual void SimulateImpact();
    virtual bool SoundEffectIsPLaying() const;

    // ---- for others
    void ChangeShooter(Ref<IHasWeaponHandler> newShooter) { shooter = newShooter; }
    void ModifyFlyingSpeed(float factor) { flyingSpeed *= factor; }
    /// Turns it, and its flight, by this many degrees.
    void RotateProjectile(float deltaEulerDegrees);
    void SetDirection(Vec3 localAngles);
    /// Replaces its template's size.
    void SetBaseScale(float scale);
    /// Call this before damage that comes from no shot, so that the projectile counts as shot down if it dies.
    void CountAsShotDown() { collidedWithProjectile = true; }
    /// Whether it can be shot down.
    bool isDamagable() const { return baseHealth > 0; }
    void SetupQualityFx(const ProjectileFxQualityData& qualityData);

    // The first two are empty, because the pool sets it up, and Tick drives it, not the update manager.
    void OnCreate() override {}
    void OnActivated() override {}
    void OnDeactivated() override;
    void OnTeardown() override;

    ALTITUDE* Altitude() const final { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) final { altitude = newAltitude; }
    SortingKind GetSortingKind() const override { return SortingKind::PROJECTILE; }
    ColliderType GetColliderType() const override { return ColliderType::PROJECTILE; }

protected:
    /// Gives it its sound, and the blast that it carries.
    virtual void EquipForFlight();
    /// Whether it comes from the pool. Otherwise it is a part of another projectile.
    bool IsPooled() const { return nameHash != 0; }

    /// Ends the flight as ReturnToPool does, but leaves the projectile where it is.
    void EndFlight();
    /// Launches a projectile that belongs to this one from where it stands, with this one's damage and speed.
    void LaunchSpawn(Projectile& spawn, float adjustedScale);
    /// Moves it to its weapon. For guns on the ground, whose pictures are elsewhere, on the map.
    void PlaceAtWeapon();
    /// Turns its first collider into a box along its "up", in units of the world.
    void ShapeColliderAsBox(float width, float start, float length);

    // With `updateEffectsTime` the clean-up waits for these effects.
    void EffectsActivate(const Effects& effects, bool updateEffectsTime);
    void EffectsDeactivate(const Effects& effects, bool updateEffectsTime);
    void WaitFor(const engine::ParticleSystem& effect);
    void ShowRenderers(bool visible);
    void DisableColliders();
    float AltitudeScale() const;
    static bool SpawnsAreStillActive(const Spawns& spawnedProjectiles);
    bool TooFarAwayFromGameCamera() const;
    bool TooFarAwayFromBattleArea() const;
    /// Returns the unit that a collider belongs to, or null.
    static IHasColliderHandler* UnitOf(const Collider& collider);
    /// Whether it can never hit this collider, in whatever state it is.
    bool IsOutOfReach(const Collider& ownCollider, const Collider& otherCollider) const;
    static bool CheckInvalidCollision(const Collider& ownCollider, const Collider& otherCollider);
    bool RollCritical() const;
    /// Hits a unit that stands in a beam or an area, at most once in a frame.
    void StrikeInArea(IHasHealthHandler& unit, float damage);
    void PlayImpactSoundAt(const IHasHealthHandler& unit);
    void ApplyDebuff(IHasHealthHandler& unit, Vec2 knockbackDirection) const;

    Ref<ProjectilePool> projectilePool;
    Ref<BattleArea> battleArea;
    Ref<CameraSystem> cameraSystem;
    Ref<GameController> gameController;
    TouchedUnits touched;                       // the units that an area or a beam has hit in this frame

    bool spawnInfoSet = false;
    WeaponData::ProjectileSpawnInfo spawnInfo;  // where on the weapon it began, if spawnInfoSet
    float deltaTime = 0;                        // of this frame, on its shooter's clock
    float deltaDistance = 0;                    // units that it flies in this frame
    Vec3 transformPosition;                     // in the world, at the beginning of the frame
    float ttlTimer = 0;
    float effectsTimer = 0;                     // seconds until stopped effects are gone
    float stateTimer = 0;                       // for derived classes; 0 at the launch
    float baseHealth = -1;
    bool disableCollidersOnCollision = true;
    bool collidedWithProjectile = false;        // its last hit was on another projectile
    float crossedEmissionDistance = 0;
    float adjustedFinalEmissionDistance = 0;
    Vec3 baseScale{1};                          // of its template
    Vec3 finalEmissionScale{1};                 // of this flight, once it has grown
    std::vector<Ref<engine::Renderer>> projectileRenderers;
    HeldSound soundEffect;                      // of its flight
    HeldSound impactSfx;
    bool playSounds = true;
    bool isFlyingLow = false;
    bool damagableAtStart = true;
    float damagableTimer = 0;
    bool spawnsActivated = false;
    bool hasBeenInitialized = false;

private:
    friend class ProjectilePool;

    void JoinSide(const ProjectileLaunch& launch);
    void SortByAltitude();
    void CarryExplosion();
    void JoinFight();
    void LeaveFight();
    void ResetHealth();

    void UpdateStartProtection();
    void UpdateLifetime();
    void Leave();
    Vec3 Swing();

    void Miss();
    void Strike(IHasHealthHandler& unit, Collider& ownCollider, Collider& otherCollider);

    void PrepareImpactSpawn(Projectile& spawn, float hitPoints) const;
    void ReturnSpawns();

    // Sinusoidal flight.
    float msTimer = 0;
    float msAmplitude = 1;
    float msMirrorFactor = 1;
    Vec3 msDeviationPrevious;

    bool isCountedAsEnemy = false;              // among the pool's ActiveEnemyBullets
    bool isRegisteredAsSpawn = false;           // among those who take part in the fight
    int placeInUse = -1;                        // in the pool's list; below 0 while it rests
};

} // namespace Vask
