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

/// What a shot needs for its launch. Place and turn the shot's object first: the shot flies where the object's "up" points.
struct ProjectileLaunch {
    float baseDamage = 0;                       // of one hit; for most beams and areas, of one second
    float speed = 0;                            // units a second
    Ref<IHasWeaponHandler> shooter;             // gets the credit for hits, and gives the shot its side, altitude and time scale
    Ref<WeaponData> weaponData = {};            // null for a shot without a weapon
    Ref<Weapon> weapon = {};
    float criticalChance = 0;                   // 0 to 1
    float critMod = 2;
    float adjustedScale = 1;                    // factor on the shot's size, to make up for a parent's scale
    const WeaponData::ProjectileSpawnInfo* spawnInfo = nullptr;     // the bullet position on the weapon, or null
    bool playSound = true;
};

/// A shot in flight, and the base of everything that comes out of weapons. Projectiles are made before play and used
/// again and again: the pool hands one out, Initialize launches it, Tick drives it, and ReturnToPool gives it back. A
/// flight allocates nothing.
///
/// In each frame a projectile first moves, and then may touch a unit. Its impact follows in the next frame. Derived classes
/// override these steps. A step that only adds something also calls the step of the base class.
class Projectile : public VaskModularUnit, public IHasColliderHandler, public IHasHealthHandler, public IHaveRenderer {
public:
    using Effects = std::vector<Ref<engine::ParticleSystem>>;
    using Spawns = std::vector<Ref<Projectile>>;

    static constexpr float INVINCIBLE_TIME_AT_START = 0.25f;    // seconds of flight until a projectile can be shot down

    // ---- set by its template
    FlightStyle movementStyle = FlightStyle::STRAIGHT;
    float movementStyleAmplitude = 1;           // units at the highest altitude, fewer at lower ones
    float movementStyleSpeed = 3;               // radians a second
    bool movementStyleMirror = false;           // swings to the other side first
    bool scaleUpDuringEmission = true;
    float adjustedScaleUpDurationFactor = 1;    // factor on the distance in which the projectile grows
    float flyingSpeedModifier = 1;
    bool keepFlying = false;                    // after its impact the projectile flies on until its effects are gone
    Vec2 timeToLiveMinMax{-1, -1};              // seconds; for ever unless both are above 0
    bool alwaysStayActive = false;              // neither time nor the edge of the playfield end it
    bool keepActive = false;                    // in the pool its object stays active, and only the component is disabled
    Ref<SceneObject> graphicalRepresentation;   // the object whose renderers, with those of its children, are the picture
    bool ignoreLayerManager = false;            // the projectile keeps the sorting orders of its template
    Effects trailFx;
    Effects flyingFx;
    Effects impactFx;
    Spawns impactSpawn;                         // child projectiles that are released at the impact
    float impactSpawnEmissionAngle = 0;         // degrees over which the released projectiles fan out
    Spawns explosions;                          // released with impactSpawn; they do the damage, not the projectile itself
    bool allowSpawnWhenCollided = true;         // a hit releases impactSpawn and explosions
    bool allowSpawnWhenShot = false;            // being shot down releases impactSpawn and explosions
    float spawnDamageModifier = 1;              // factor on the damage of released projectiles; 1 again after each flight
    HpModifier healthControl = HpModifier::USE_DATABASE;
    float overwriteHp = -1;
    bool useQualitySettings = false;            // always takes the cheaper effects from the template with its name and "_Fx_Lq"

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
    DamageInfo dmgInfo;                         // for the units that the projectile hits
    engine::Event<Projectile*> onReturnToPool;  // raised after every return

    int nameHash = 0;                           // hash of the template's name; 0 for a part of another projectile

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
    /// Returns true to keep the projectile out of the pool for now.
    virtual bool CleanUpDelayed() { return false; }
    /// Whether the projectile has left the playfield.
    virtual bool NoLongerVisibleCheck();

    // A hit, in this order. `unit` is the unit that was touched.
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    /// Returns true for contacts that have no effect.
    virtual bool InValidCollision(const Collider& ownCollider, const Collider& otherCollider);
    /// Deals the damage, and returns it.
    virtual float DealDamage(IHasHealthHandler& unit);
    virtual void OnCollision(IHasHealthHandler& /*unit*/) {}
    /// Last step of a hit. Shots that go on after a hit set `state` back to FLYING here.
    virtual void PostCollisionDetected() {}

    /// Ends the flight and switches the projectile off. A projectile from the pool also returns there.
    virtual void ReturnToPool();
    virtual void DeactivateFxOnReturnToPool();
    /// Sets a new projectile up. Called once. With more than 0 hit points the projectile can be shot down.
    virtual void PoolingSetup(float hitPoints, bool isFlyingLow);
    void OnDeath(int forcedDeathType) override;
    virtual void PlayImpactSound(WeaponSounds impactSound, SceneObject* woundedObject);
    /// Makes the projectile strike now, without touching anybody.
    virtual void SimulateImpact();
    virtual bool SoundEffectIsPLaying() const;

    // ---- for skills, bosses and other code that changes shots
    void ChangeShooter(Ref<IHasWeaponHandler> newShooter) { shooter = newShooter; }
    void ModifyFlyingSpeed(float factor) { flyingSpeed *= factor; }
    /// Turns the projectile and its flight by this many degrees.
    void RotateProjectile(float deltaEulerDegrees);
    void SetDirection(Vec3 localAngles);
    /// Replaces the size that the template has given, for later flights too.
    void SetBaseScale(float scale);
    /// Call this before damaging the projectile by other means than a shot. If the projectile dies, it then counts as shot down,
    /// and `allowSpawnWhenShot` decides whether it releases others.
    void CountAsShotDown() { collidedWithProjectile = true; }
    /// Whether the projectile has hit points. If so, it can be shot down, unless it is immortal, such as a GhostMissile.
    bool isDamagable() const { return baseHealth > 0; }
    void SetupQualityFx(const ProjectileFxQualityData& qualityData);

    // The first two do nothing, unlike those of the base class, which set a unit up and let the update manager update it. The
    // pool sets projectiles up, and the engine moves them by calling Tick.
    void OnCreate() override {}
    void OnActivated() override {}
    void OnDeactivated() override;
    void OnTeardown() override;

    ALTITUDE* Altitude() const final { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) final { altitude = newAltitude; }
    SortingKind GetSortingKind() const override { return SortingKind::PROJECTILE; }
    ColliderType GetColliderType() const override { return ColliderType::PROJECTILE; }

protected:
    /// Gives the projectile its sound, and the blast that it carries.
    virtual void EquipForFlight();
    /// Whether the projectile comes from the pool. Otherwise it is a part of another projectile.
    bool IsPooled() const { return nameHash != 0; }

    /// Ends the flight as ReturnToPool does, but neither switches the projectile off nor returns it to the pool.
    void EndFlight();
    /// Launches a part of this projectile from the part's present place. The part gets the speed of the whole, and the damage of
    /// the whole times `spawnDamageModifier`.
    void LaunchSpawn(Projectile& spawn, float adjustedScale);
    /// Moves the projectile to its weapon. A gun on the ground is invisible, and players see a copy of it on the map, which has
    /// coordinates of its own. A shot that was made at the copy's coordinates is moved from there to the gun's.
    void PlaceAtWeapon();
    /// Turns the first collider into a box along the projectile's "up", in units of the world.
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
    /// Whether the other unit cannot be hit now, for example because it is at another altitude. Ignores the projectile's `state`.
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
    WeaponData::ProjectileSpawnInfo spawnInfo;  // the bullet position on the weapon, if spawnInfoSet
    float deltaTime = 0;                        // seconds since the last frame, by the shooter's time scale
    float deltaDistance = 0;                    // units of flight in this frame
    Vec3 transformPosition;                     // in the world, at the beginning of the frame
    float ttlTimer = 0;
    float effectsTimer = 0;                     // seconds until stopped effects are gone
    float stateTimer = 0;                       // for derived classes; 0 at the launch
    float baseHealth = -1;
    bool disableCollidersOnCollision = true;
    bool collidedWithProjectile = false;        // the last hit was on another projectile
    float crossedEmissionDistance = 0;
    float adjustedFinalEmissionDistance = 0;
    Vec3 baseScale{1};                          // the template's size
    Vec3 finalEmissionScale{1};                 // the full size in this flight
    std::vector<Ref<engine::Renderer>> projectileRenderers;
    HeldSound soundEffect;                      // the sound of the flight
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

    bool isCountedAsEnemy = false;              // counted in the pool's ActiveEnemyBullets
    bool isRegisteredAsSpawn = false;           // registered at ActiveBattleParticipants, because it can be shot down
    int placeInUse = -1;                        // index in the pool's list of shots in use; below 0 at rest
};

} // namespace Vask
