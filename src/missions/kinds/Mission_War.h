#pragma once

#include "core/types/ComponentTypes.h"
#include "missions/Mission.h"

#include <string>

namespace Vask {

class DamageInfo;
class EffectPoolItem;
class FormationManager;
class GroundUnitSpawner;
class SubFormation;
class VaskModularUnit;

/// The players shoot down a number of enemies before the level ends: any, or only some kinds, which are pointed out one at a time.
class Mission_War : public Mission {
public:
    void Initialize(const MissionData& missionData) override;
    void InitializeBackground() override;
    void RegisterCallbacks(bool listens) override;
    void DoUpdate() override;

    /// Whether the record is on the list of targets.
    bool IsListed(std::string_view recordID) const;

private:
    using Units = std::vector<Ref<VaskModularUnit>>;
    static constexpr float MIN_TARGET_LABEL_PAUSE = 0.5f;       // seconds

    void OnThingsKilled(std::string predatorId, std::string victimId, DamageInfo* info);
    void OnLevelFinish() { Fail(); }

    void FormationEnteredBattleArea(SubFormation* oneSubformation);
    void WatchLabel();
    void EndLabel();
    /// Returns true once an aircraft that is a target has come, or while a target on the ground is in the battle area. Targets
    /// that have been pointed out count, too. The pause between two labels runs only while this is true.
    bool HasTargets() const;
    /// Returns null if all targets in sight have been pointed out.
    VaskModularUnit* NextTarget() const;
    void CreateLabelItem(SceneObject* anchor);

    int killsDone = 0;
    int killsRequired = 0;
    std::vector<std::string> toKillList;
    bool allKillsCount = false;
    bool groundUnitTargets = false;
    std::vector<Ref<FormationManager>> allFormations;

    Units currentAircraftTargetList;
    std::vector<Ref<GroundUnitSpawner>> currentGroundUnitTargetList;        // spawners, because they make their units later
    Units targetedObjects;                      // pointed out already; forgotten when they die
    Ref<EffectPoolItem> targetDisplayItem;
    Ref<VaskModularUnit> currentTargetDisplayObject;
    float targetLabelTimer = 0;                 // seconds since the last label disappeared
    int maxLabelItems = -1;                     // below 0 there is no limit
    int labelItemsCount = 0;
};

} // namespace Vask
