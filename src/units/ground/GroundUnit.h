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

/// NORMAL ones are hidden until a level chooses them; the others are always there.
ENUM(GroundUnitType, NORMAL, PERMANENT, VISIBLE)

/// The half of a boat, a gun or a tank that fights. It is invisible, and stands in the battle wherever the other half, its
/// mirror on the map, is seen, always at the altitude that the camera shows. Its spawner makes both.
class GroundUnit : public VaskModularUnit, public IHasColliderHandler, public IHasDebuffHandler, public IHasHealthHandler,
                   public IHasWeaponHandler, public IHaveRenderer {
public:
    int specificID = 0;                             // by which events find it
    Ref<GroundUnitSpawner> spawnerReference;
    Ref<GroundUnitData> data;
    GroundUnitEnemyType unitType = GroundUnitEnemyType::SUBMARINE;
    Ref<SceneObject> visualGroundUnit;              // its mirror
    bool forcedRespawn = false;
    bool stayVisibleInLastState = false;
    bool hadEnteredBattleArea = false;              // a frame ago
    bool sfxOneShot = false;                        // it is alive, and on the battle area
    bool isUsedForDestructionMission = false;
    Ref<IToggled> missionProperty;
    int hashID = 0;                                 // of its record, for the statistics
    int scorePoints = 0;                            // what it is worth
    int comboPoints = 0;
    engine::Event<bool> OnToggle;                   // its spawner switches it on or off

    using VaskModularUnit::Initialize;
    /// Returns false if its record is unknown.
    bool Initialize(const GroundUnitSpawnerConfiguration& spawnerConfig, SceneObject* visualObject, GroundUnitSpawner* spawner);
    /// Shots pass it and nobody aims at it: the mission destroys it.
    void MarkAsDestructionMissionObject();
    void ResetBattleAreaEnteredState() { hadEnteredBattleArea = false; }
    /// x multiplies its full health, y is its new damage modifier, z adds seconds before it first fires. 0 changes nothing.
    void ModifyModifiers(Vec3 newModifiers);

    GroundUnitType GetGroundUnitSpawnType() const;
    void AddWeaponUpdateListNode(const UpdateHandle& node) { m_WeaponUpdateListNodes.push_back(node); }
    const std::vector<UpdateHandle>& WeaponUpdateListNodes() const { return m_WeaponUpdateListNodes; }

    void LateTick() override;
    void OnDeactivated() override;

    ColliderType GetColliderType() const override { return ColliderType::GROUND; }
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    void OnDeath(int forcedDeathType) override;

    // Nothing slows or pushes it. Frozen, it breaks at the next critical hit.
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
    /// Whole degrees about z.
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
