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

/// One of the hydra's three aces. It circles about its place in their formation, fires when it is told to, and shows the gifts
/// that it has as auras.
class EnemySquadMember : public engine::Living {
public:
    static constexpr char rocketName[] = "ROCKET_Nuclear";

    /// Parked out of sight, below `formation`.
    EnemySquadMember(std::string_view aircraftSpawnDbItemID, Boss_Hydra& boss, SceneObject* formation, Vec2 place, engine::ParticleSystem* dodgeLook);

    Ref<Aircraft> aircraft;
    Ref<DodgeAbility> dodgeAbility;
    Ref<FormationTarget> target;
    bool repairUnlocked = false, dodgeUnlocked = false, rocketsUnlocked = false;

    bool IsAlive() const;
    /// It joins the battle, as yet harmless.
    void SpawnSignal();
    /// One frame of the way in; true when it is at its place.
    bool Arrive();
    /// Whether it fights.
    void Toggle(bool active);

    // ---- in the fight
    void MoveSignal(Vec2 newPlace);
    void TurnToTarget();
    void UpdateFormationPosition();
    void TriggerShooting();
    void StopShooting();
    void CureDaPain();

    // ---- gifts
    void UnlockRepairAura();
    void RocketTime(WeaponData& rockets);
    void AdjustDodge();

private:
    /// True when it was so near already.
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
    bool moveToggle = true;                     // it is on its way there
    bool sparesWingmen = false;                 // until they have left its place
    Vec2 currentDeviation;                      // from there
    float axisScaleFactor = 0;                  // how far its ellipse has grown
    float currentAngle = 0, epillipticRotationAngle = 0;        // degrees: on the ellipse, and of it
};

} // namespace Vask
