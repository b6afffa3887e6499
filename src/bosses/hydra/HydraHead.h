#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Fields.h"

#include <vector>

namespace engine {
class Animator;
}

namespace Vask {

class BossWeapon;
class FormationTarget;
class HydraHeadAnimtionEventHandler;
class NPCAircraftInfoHUD;
class NeckController;
class NeckMovement;
class ProgressBarRound;
class Switcher;
class WeakSpot;

ENUM(HeadType, FIRE, ICE, LASER, AIR)

/// A head of the hydra and its neck. The head moves a marker about, which the neck follows; the head's clips say when it fires.
///
///     Extend → the neck grows → the head unfolds → it fights → it bursts → the neck blows up → Revive
class HydraHead : public Component {
public:
    enum class ShootingState : std::uint8_t { WAITING_FOR_ATTACK_SIGNAL, WAIT_FOR_SHOOTING_ANIM, FIRE_END, CHANNELING, SNAP_PREWARN, SNAP, CHANNEL_END };

    // ---- set by the template
    HeadType label = HeadType::FIRE;
    Ref<NeckMovement> neckMovement;
    Ref<NeckController> neckController;
    Ref<engine::Animator> animator;
    Ref<HydraHeadAnimtionEventHandler> animationEventHandler;
    /// The neck reaches for this marker. While the neck grows, the marker is where the template has put it.
    Ref<SceneObject> targetMarker;
    Ref<Switcher> headDeath;                    // the explosion at the head's death; then it hides its own object, the skull

    Ref<WeakSpot> weakSpot;
    std::vector<Ref<BossWeapon>> weapons;
    Ref<FormationTarget> specificTarget;
    Ref<NPCAircraftInfoHUD> hydraHeadHealthBar;
    ShootingState shootingState = ShootingState::WAITING_FOR_ATTACK_SIGNAL;
    float currentMaxMovementSpeed = 0;          // units a second
    bool IsReadyForAction = false;
    bool isSnapping = false;

    void Preload();
    void Setup(std::vector<Ref<BossWeapon>> guns, float maxMovementSpeed, FormationTarget* target, float reviveHpPercentage);
    void ChangeTarget(FormationTarget* newTarget);
    void ToggleActivity(bool isActive) { updateMotion = updateShooting = isActive; }
    bool IsAlive() const;
    /// Returns where the target is, or without a target a point one unit ahead of the head.
    Vec2 TargetPosition() const;

    // ---- attacks
    /// Snaps at the target, or fires. After a snap it fires next, even if `snap` is true. Does nothing while the head is busy.
    void Attack(bool snap);
    bool MaySnap() const;

    // ---- coming and going. Times are seconds.
    void Extend();
    /// Kills the head, even while it snaps and no damage can kill it.
    void Kill();
    void Revive(bool withLowHealth);
    /// Brings a dead head a frame nearer to its return, and revives it when the time has come.
    void ReviveCheck();
    void SetNextReviveTime(float nextReviveTime, bool resetTimer);
    void SetAutoRegeneration(float delayMin, float delayMax);
    void SetAutoRegeneration(float delayMin, float delayMax, float newReviveStartingHpPercentage);
    /// Heals a living head by `regenerationFactor` points a second.
    void ToggleRegeneration(bool regenerationIsActive, float regenerationFactor);
    void ToggleReviveClock(bool show);
    void InstantPermanentReviveClockRemoval();

    void Tick() override;

private:
    SceneObject& Head() const;
    /// Returns a point on the way from the root of the neck (0) to where the template has put the marker (1).
    Vec3 Ahead(float part) const;
    void Regenerate(float step);
    void Move(float step);
    void Wiggle(float step);
    void ChooseWiggle();
    Vec2 TwoDimensionalStrafing(Vec2 lastPosition, float step);
    void PlaceMarker(Vec2 place);
    void RotateHead(float degrees);
    void UpdateShooting(float step);
    void ToggleWeapons(bool enabled);
    void UpdateReviveClock();

    void FireWeapon();
    void OnShotCompleted() { shootingState = ShootingState::FIRE_END; }
    void OnHeadDeath(int forcedDeathType);
    void OnHeadExploded();
    void OnHeadRetracted();
    void OnHeadExtended();
    void OnHeadSpawned();

    bool updateMotion = false, updateShooting = false;
    float maxActivityFactor = 0;                // factor of the head's speeds; rises from 0 to 1 when it appears
    float heading = 0;                          // the head's angle in the world, in degrees
    Vec3 targetMarkerStartingPosition;
    Vec2 currentSpeed, strafeCurrentSpeed, currentRandomWiggleTarget;
    Vec2 strafeMin, strafeMax;                  // the box in which the marker zigzags
    bool strafingLeft = false, strafingDown = false;
    float wiggleTimer = 0;

    bool finalyReadyToShoot = false, alreadyFiredOnce = false, snapToggle = false;
    float shootingTimer = 0;
    float shootingDuration = 0;                 // seconds of its flame, or of its beam and the warning; 0 for single shots
    Vec2 snapTarget;

    Ref<ProgressBarRound> reviveDisplay;
    bool reviveDisplayVisible = false, regenerationHealIsActive = false;
    float reviveTimer = 0, reviveDelayCurrent = 0, regenerationDelayMin = 0, regenerationDelayMax = 0;
    float reviveStartingHpPercentage = 1, currentRegenerationFactor = 0;
};

} // namespace Vask
