#pragma once

#include "missions/Mission.h"
#include "skills/effects/LightningBranch.h"

#include <memory>

namespace Vask {

class Aircraft;
class EffectPoolItem;
class FormationManager;
class PlayerAircraft;
class ProgressBarController;
class RefuelComponent;
struct EventData_SpawnTakeOverEnemy;

/// The players win enemies over by staying close to them, and the enemies join their army. Until then shots and computer
/// pilots pass through these enemies. Those still in sight when the mission is won can be hit from then on.
class Mission_TakeOver : public Mission {
public:
    static constexpr int LIGHTNING_POOL_COUNT = 10;

    void Initialize(const MissionData& missionData) override;
    void RegisterCallbacks(bool listens) override;
    void DoUpdate() override;

    /// Launches the formation that was prepared for this event of the level.
    void SpawnTarget(const EventData_SpawnTakeOverEnemy& eventData);
    /// Ties the enemy and the player together with a string of light, for one frame.
    void SignalCollisionDetected(SceneObject* refuelComponent, SceneObject* playerTransform);

private:
    struct RecruitFormation {
        std::shared_ptr<const EventData_SpawnTakeOverEnemy> record;
        Ref<FormationManager> formation;
        std::vector<Ref<RefuelComponent>> recruits;
    };
    struct LightString {
        std::unique_ptr<LightningBranch> lightning;
        Ref<SceneObject> player = nullptr, target = nullptr;        // null while the string is not in use
        bool isTouched = false;                                     // the player was near the enemy since the last update
    };

    // ---- set-up
    void GenerateLightStrings();
    void GenerateFormations(const ProgressBarController& missionBar);
    void AddRecruitFormation(std::shared_ptr<const EventData_SpawnTakeOverEnemy> record, const ProgressBarController& missionBar);

    // ---- winning an enemy over
    void TriggerOvertakeBolt(SceneObject* target, PlayerAircraft* playerAircraft);
    bool ShowsOvertakeBolt() const;
    void OnAirplaneOvertaken(Aircraft* aircraft);
    void Convert(Aircraft& aircraftToConvert);
    const RecruitFormation* FormationOf(const Aircraft& aircraft) const;
    Aircraft* SwapAircraft(Aircraft& oldAircraft, std::string_view swapId) const;
    void CheckForDialogueTrigger(std::string_view dbItemId);
    void OnLevelFinish() { Fail(); }

    static void Release(LightString& string);

    const MissionData_TakeOver* missionData = nullptr;
    int required = 0;
    int succeded = 0;
    std::vector<RecruitFormation> recruitFormations;
    std::vector<LightString> conversionLightning;
    std::vector<MissionData::DialogueObject> dialogueObjects;       // spoken when certain aircraft are won over, each once
    Ref<EffectPoolItem> overTakeFx;
};

} // namespace Vask
