#pragma once

#include "database/levels/SpawnUnitData.h"
#include "engine/object/Event.h"
#include "units/VaskModularUnit.h"
#include "world/layers/IHaveRenderer.h"

namespace Vask {

class DamageInfo;
class GroundUnitData;
class GroundUnitSpawner;
class IToggled;
struct GroundUnitSpawnerConfiguration;

/// NORMAL units are hidden until a level activates them. PERMANENT and VISIBLE mean the same: the unit is always visible.
ENUM(GroundUnitType, NORMAL, PERMANENT, VISIBLE)

/// The part of a boat, a gun or a tank that fights. It is invisible: players see its mirror on the map. It stands on the battle
/// area right where the mirror is seen, always at the camera's altitude. GroundUnitSpawner makes both.
class GroundUnit : public VaskModularUnit, public IHasColliderHandler, public IHasDebuffHandler, public IHasHealthHandler,
                   public IHasWeaponHandler, public IHaveRenderer {
public:
    int specificID = 0;                             // the number by which events find the unit
    Ref<GroundUnitSpawner> spawnerReference;
    Ref<GroundUnitData> data;
    GroundUnitEnemyType unitType = GroundUnitEnemyType::SUBMARINE;
    Ref<SceneObject> visualGroundUnit;              // the unit's mirror on the map
    bool forcedRespawn = false;
    bool stayVisibleInLastState = false;
    bool hadEnteredBattleArea = false;              // `enteredBattleArea` in the last frame
    bool sfxOneShot = false;                        // not about sounds: whether the unit is alive, and on the battle area
    bool isUsedForDestructionMission = false;
    Ref<IToggled> missionProperty;
    int hashID = 0;                                 // hash of the record's id, for the statistics
    int scorePoints = 0;                            // for destroying the unit
    int comboPoints = 0;
    engine::Event<bool> OnToggle;                   // raised when the spawner switches the unit on or off

    using VaskModularUnit::Initialize;
    /// Sets the unit up. Returns false if its record is unknown.
    bool Initialize(const GroundUnitSpawnerConfiguration& spawnerConfig, SceneObject* visualObject, GroundUnitSpawner* spawner);
    /// Lets shots pass through the unit, and keeps others from aiming at it, because the players have to bomb it.
    void MarkAsDestructionMissionObject();
    void ResetBattleAreaEnteredState() { hadEnteredBattleArea = false; }
    /// Multiplies full health by x, sets the damage modifier to y, and adds z seconds before the first shot. 0 changes nothing.
    void ModifyModifiers(Vec3 newModifiers);

    GroundUnitType GetGroundUnitSpawnType() const;
    void AddWeaponUpdateListNode(const UpdateHandle& node) { m_WeaponUpdateListNodes.push_back(node); }
    const std::vector<UpdateHandle>& WeaponUpdateListNodes() const { return m_WeaponUpdateListNodes; }

    void LateTick() override;
    void OnDeactivated() override;

    ColliderType GetColliderType() const override { return ColliderType::GROUND; }
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    void OnDeath(int forcedDeathType) override;

    // Debuffs neither slow nor push the unit. While it is frozen, the next critical hit destroys it.
    void SetDamageMod(float value) override;
    void ResetDamageMod(float value) override;
    void SetDamageAmplifier(float newAmplifier) override;
    void ResetDamageAmplifier() override { SetDamageAmplifier(1); }
    void ApplyFreeze() override;
    void RemoveFreeze() override { RemoveInstaDeathOnCrit(); }
    void ApplyInstaDeathOnCrit() override;
    void RemoveInstaDeathOnCrit() override;

    ALTITUDE* Altitude() const final;
    void SetAltitude(ALTITUDE*) final {}
    SortingKind GetSortingKind() const override { return SortingKind::GROUND_UNIT; }

protected:
    /// Returns a rotation about z, in whole degrees. This is not the direction from `point` to `target`, but 270 plus the angle
    /// between the lines to `target` from `point` and from the world's origin. If `target` is farther right than `point`, it is
    /// 270 minus that angle.
    static Vec3 RotationTowardsTarget(Vec3 point, Vec3 target);

private:
    void Arm(const GroundUnitSpawnerConfiguration& spawnerConfig);
    void JoinBattle();
    void LeaveBattle();
    void InstantDeathOnBeingCrited(DamageInfo* dmgInfo);

    std::vector<UpdateHandle> m_WeaponUpdateListNodes;
    bool isParticipant = false;
};

} // namespace Vask
