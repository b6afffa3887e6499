#pragma once

#include "core/types/SoundFxLabel.h"
#include "units/VaskModularUnit.h"
#include "units/contacts/TouchedUnits.h"
#include "units/health/DamageInfo.h"
#include "units/health/IDamageStatistics.h"
#include "world/layers/IHaveRenderer.h"

#include <vector>

namespace Vask {

/// What a simple colliding object is set up from. Radii are units at the highest altitude.
struct SimpleObjectSetup {
    Ref<SceneObject> spawner = {};              // the object's parent while it is out of play
    ALTITUDE* altitude = nullptr;
    FACTION faction = FACTION::ALLIES;
    float baseHealth = 1;
    float collisionDamage = 0;                  // in every frame of a contact
    float colliderRadius = 0.5f;
    Ref<VaskModularUnit> damageReference = {};  // the unit that is credited with the damage
    ColliderType colliderType = ColliderType::SKILLOBJECT;
    float upscaleDuration = -1;                 // seconds in which the object grows; below 0: it has its full size at once
    float explosionRadius = 0;                  // 0: the object does not explode
    bool isActiveAbility = false;               // the damage counts as that of an active skill
};

/// Something small in the air that hurts what touches it, such as a mine, a meteor or a cloud. Shots hit it only if its colliders
/// are of type AIRCRAFT or GROUND. It is made once, waits out of sight, and comes into play as often as it is spawned. With an
/// explosion radius, it explodes at the first contact: a frame later it hurts all enemies within that radius, and is gone.
class SimpleCollidingObject : public VaskModularUnit, public IHasColliderHandler, public IHasHealthHandler, public IHaveRenderer,
                              public IDamageStatistics {
public:
    // ---- set by its template
    Ref<SceneObject> graphicalRepresentation;   // the part that ToggleVisibility shows and hides; null: the whole object
    bool delayedReturnToSpawner = false;        // the object stays visible for half a second after its end
    bool useSpecifiedExplosionSound = false;
    SoundFxLabel explosionSound = SoundFxLabel::ExplosionMine;

    // ---- set by Setup and by skills
    float collisionDamage = 0;
    float explosionRadius = 0;                  // units at the current altitude; 0: the object does not explode
    float movementSpeedModifier = 1;
    Ref<VaskModularUnit> damageReferenceUnit;
    std::string damageName;                     // the object's name as a source of damage, for the statistics

    using VaskModularUnit::Initialize;
    virtual void Setup(const SimpleObjectSetup& setup);
    /// Brings the object into play where it is, drawn below `relativeTo`, or below the squad's leader if that is null.
    virtual void Spawn(ALTITUDE* newAltitude, const IHaveRenderer* relativeTo);
    void SetNewAltitude(ALTITUDE* newAltitude, const IHaveRenderer* relativeTo);
    /// Sets the velocity, in units a second. Until this is called the object drifts with the map.
    void SetMovementVector(Vec3 newMovementVector);
    void ToggleVisibility(bool visible);
    void TriggerExplosion();
    bool IsDead() const { return isDead; }      // also true before the first spawn

    void Tick() override;
    virtual void Movement();
    virtual void Upscaling();
    virtual void DeathEffect();
    virtual void ReturnToSpawner();
    void OnDeath(int forcedDeathType) override;
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;

    int hashID() const override;
    std::string GetName() const override { return damageName; }

    ALTITUDE* Altitude() const final { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) final { altitude = newAltitude; }

protected:
    DamageInfo dmgInfo;
    TouchedUnits touched;
    bool isDead = true;

private:
    enum class Explosion : std::uint8_t { NONE, TRIGGERED, STRIKES };

    void Hurt(VaskModularUnit& victim);
    void EndExplosion();
    void ResetExplosion();
    void Hide();
    bool HasLeftView() const;

    Explosion explosion = Explosion::NONE;
    float colliderRadius = 0;                   // units at the current altitude
    Ref<SceneObject> spawner;
    std::vector<Ref<engine::Renderer>> renderers;
    float upscaleDuration = -1;
    float upscaleTimer = 0;
    float currentUpscaling = 1;
    float hideTimer = 0;                        // seconds until the object is hidden
    bool isFloating = true;
    Vec3 movementVector;
};

} // namespace Vask
