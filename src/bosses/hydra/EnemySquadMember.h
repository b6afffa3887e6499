#pragma once

#include "audio/HeldSound.h"
#include "core/types/ComponentTypes.h"

#include <memory>
#include <string_view>

namespace engine {
class ParticleSystem;
}

namespace Vask {

class Aircraft;
class Boss_Hydra;
class Collider;
class DodgeAbility;
class FormationTarget;
class TriggerShootingBehaviour;
class WeaponData;

/// One of the hydra's three aces. It circles about its place in their formation, fires when it is told to, and has an aura for
/// each of its special abilities.
class EnemySquadMember : public engine::Living {
public:
    static constexpr char rocketName[] = "ROCKET_Nuclear";

    /// Creates the aircraft as a child of `formation`, parked out of sight.
    EnemySquadMember(std::string_view aircraftSpawnDbItemID, Boss_Hydra& boss, SceneObject* formation, Vec2 place, engine::ParticleSystem* dodgeLook);

    Ref<Aircraft> aircraft;
    Ref<DodgeAbility> dodgeAbility;
    Ref<FormationTarget> target;
    bool repairUnlocked = false, dodgeUnlocked = false, rocketsUnlocked = false;

    bool IsAlive() const;
    /// Lets the ace join the battle. It neither fires nor can be hit until `Toggle`.
    void SpawnSignal();
    /// Flies one frame of the way in. Returns true when the ace is at its place.
    bool Arrive();
    /// Lets it fight, or parks it out of sight.
    void Toggle(bool active);

    // ---- in the fight
    void MoveSignal(Vec2 newPlace);
    void TurnToTarget();
    void UpdateFormationPosition();
    void TriggerShooting();
    void StopShooting();
    void CureDaPain();

    // ---- abilities
    void UnlockRepairAura();
    void RocketTime(WeaponData& rockets);
    void AdjustDodge();

private:
    /// Flies towards `formationPosition` for a frame. Returns true, and stays where it is, once it is within `near`.
    bool Approach(float maxSpeed, float near);
    void Idle(float step);
    bool Spares(const Collider& own, const Collider& other) const;
    void ShowAuras();
    void ToggleOutlineEffect(bool show);
    void StopAllAuras();
    void OnDeath(int forcedDeathType);

    Boss_Hydra& bossRef;
    std::shared_ptr<TriggerShootingBehaviour> triggerShooting;
    Ref<engine::ParticleSystem> repairEffect, squadHealAura, squadDamageAura, squadDodgeAura, dodgeEffect;
    HeldSound healSound, damageSound;
    bool alreadySpawned = false;

    Vec2 formationPosition, currentSpeed;
    bool moveToggle = true;                     // it is on its way to `formationPosition`
    /// While true, the ace and pilots pass through each other. It is true from when the ace leaves for a new place until no pilot
    /// is near that place.
    bool sparesWingmen = false;
    Vec2 currentDeviation;                      // from `formationPosition`, while it circles
    float axisScaleFactor = 0;                  // how far the ellipse that it flies has grown, 0 to 1
    float currentAngle = 0, epillipticRotationAngle = 0;        // degrees: its place on the ellipse; how far the ellipse is turned
};

} // namespace Vask
