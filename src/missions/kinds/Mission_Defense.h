#pragma once

#include "audio/HeldSound.h"
#include "core/types/ComponentTypes.h"
#include "engine/base/Static.h"
#include "missions/Mission.h"

#include <memory>

namespace Vask {

class Aircraft;
class AreaMotion;
class Collider;
class HealthHandler;
class ProgressBarController;
struct ALTITUDE;

/// The players protect a friendly aircraft, the fosterling, on its way through the level. It wanders within the area that the
/// level's events set. Enemies whose `targetEnum` is MissionObject attack it.
class Mission_Defense : public Mission {
public:
    static inline engine::LevelStatic<Ref<Aircraft>> fosterling;     // null in other missions
    std::shared_ptr<AreaMotion> fosterlingMotion;                    // null without a fosterling

    void Initialize(const MissionData& missionData) override;
    void RegisterCallbacks(bool listens) override;
    FormationTarget* EnemyTarget() const override { return fosterlingTarget.get(); }

    /// Sets the area in which the fosterling wanders, and whether it fires. The first call brings the fosterling in. Corners are
    /// fractions of the battle area's size, from its middle: {0.5, 0.5} is its upper right corner.
    void MakeAChange(Vec2 bottomLeft, Vec2 topRight, bool enableShooting, bool followPlayerX);
    bool HasSpawned() const { return fosterlingSpawned; }

private:
    void SetupFosterling(const MissionData_Defense& record);
    void SpawnFosterling();
    void DespawnFosterling();
    void OnFosterlingDamaged(float damage, HealthHandler* fosterlingHealth);
    void OnFosterlingKilled(int forcedDeathType);
    void OnLevelFinish();
    void OnLayerChange(ALTITUDE* targetAltitude, float duration);
    bool SavedFromCollision(const Collider& own, const Collider& other) const;
    void EndBarAndSound();

    std::shared_ptr<FormationTarget> fosterlingTarget;
    Ref<ProgressBarController> progressBar;
    HeldSound fosterlingSfx;
    Vec2 spawnPosition{0};
    bool fosterlingWounded = true;          // the fosterling comes with half of its health, which counts as 100 %
    bool playIdleSound = true;
    bool fosterlingSpawned = false;
};

} // namespace Vask
