#pragma once

#include "core/types/MissionTypes.h"
#include "core/update/InitializableBehaviour.h"
#include "database/levels/MissionData.h"
#include "engine/object/Event.h"
#include "missions/MissionProgressInfo.h"

#include <memory>
#include <vector>

namespace engine {
class Sprite;
class Template;
}

namespace Vask {

class Aircraft;
class FormationTarget;
class HUD_MissionIndicator;
class IHaveRenderer;
class InteractiveMapObject;
class Mission;
class PlayerAircraft;
class ProgressBarController;
class SpecialEffect;

/// Runs the mission of a level: reports events to it, and shows its progress and its result. The manager's sprites, events and
/// progress bars can be used before its set-up.
class MissionManager : public InitializableBehaviour<> {
public:
    Ref<engine::Sprite> progressBarRed, progressBarBlue, progressBarGreen, progressBarOrange, progressBarPurple;
    Ref<engine::Template> fxCollectBlue, fxCollectYellow, fxCollectGreen, fxCollectRed, fxCollectPurple;
    Ref<engine::Sprite> missionIconCrate, missionIconBomb, missionIconFuel, missionIconRescue, missionIconDefend,
        missionIconQuestionMark, missionIconTakeOver;
    Color targetColor{1, 0, 0, 1};                  // of the labels that point out targets
    Color targetOutlineColor{0, 0, 0, 1};

    Ref<Mission> currentMission;                    // null before the set-up
    Ref<HUD_MissionIndicator> missionIndicator;
    int missionRewardXP = 0;                        // on the chosen difficulty
    /// In the order in which they were made. EndMission destroys all but the first bar, which only hides after the mission.
    std::vector<Ref<ProgressBarController>> missionProgressBarControllers;

    /// Returns the manager of the running level, or null.
    static MissionManager* OfLevel();

    /// Tells the mission that the objects of the map are in their places.
    void InitializeBackgroundMission();
    /// Shows the result, switches off the mission's map objects and takes its progress bars off the screen. Mission_Destruction
    /// keeps its map objects; instead, all ground units that are not its targets are destroyed.
    void EndMission(bool success, bool slowMoAtEnd, bool blockLevelExecution);
    /// Returns the target of enemies whose `targetEnum` is MissionObject, or null.
    FormationTarget* EnemyTarget() const;

    /// Makes three sparkles for PlayCollectFX, in the colour of this kind of mission.
    void SetupCollectFxPool(MissionType missionType);
    /// Plays one of the sparkles at `parent`. Does nothing while all of them play.
    void PlayCollectFX(SceneObject* parent, const IHaveRenderer* reference);

    // ---- the mission's progress. The first SetMissionProgress in a level triggers no dialogue.
    // The label blinks fastest at a rate of 1.
    MissionProgressInfo missionProgressInfo;

    void SetMissionProgress(int done, int required);
    /// A rate of 0 ends the blinking, a negative one leaves it as it is.
    void SetMissionProgress(int done, int required, float blinkingRate);
    /// `percent` is from 0 to 1.
    void SetMissionProgress(float percent);
    void SetMissionProgress(int distance, bool countUp, float blinkingFrequency);
    /// A rate of 0 leaves the blinking as it is.
    void SetMissionProgress(std::string currentLabel, float blinkingRate);
    /// With `countUp`, the label rises by only 1 at each call until it shows the progress.
    void UpdateMissionLabel(bool countUp);
    /// Queues the lines of dialogue that are due at this progress. Each line is spoken only once.
    void TriggerDialogues(float missionValue);
    // For missions that decide themselves when their lines are due: the first prepares their texts, the second speaks a line.
    static void PrepareDialogues(const std::vector<MissionData::DialogueObject>& lines);
    static void Speak(const MissionData::DialogueObject& line);

    /// Returns the progress as a count, a distance or whole percents.
    int GetMissionValue() const;
    std::string GetMissionLabel(bool initialLabel) const;
    /// Returns the label as it would read at this value.
    std::string GetMissionLabel(int currentProgress) const;

    // ---- events, and how to report them
    engine::Event<> onLevelFinish, onLevelFailed;
    engine::Event<> onPlayerAircraftDamaged, onPlayerRevived, onPlayerHealed;
    engine::Event<float> onApplyHealthMod;
    engine::Event<> onPlayerSpottedByEnemy, onPlayerSpottedByEnemyShoutOut, onAlertReset, onSpottingPlayerAgain;
    engine::Event<> onSuccessfullDrop, onMissionTargetDamaged, onMissionTargetDestroyed;
    engine::Event<Aircraft*> onRefuelPlaneFueled;
    engine::Event<SceneObject*, InteractiveMapObject*> onMissionCollectableItemCollected;
    engine::Event<SceneObject*, PlayerAircraft*> onSpecialTrigger;

    /// Called by each Event_PreLevelEnd, usually shortly before the level ends. A mission that is still Active succeeds or fails
    /// now, except for Mission_AceFight.
    void OnLevelFinish() const { onLevelFinish(); }
    void OnLevelFailed() const { onLevelFailed(); }
    void OnPlayerAircraftDamaged() const { onPlayerAircraftDamaged(); }
    void OnPlayerRevived() const { onPlayerRevived(); }
    // These two are called for any unit, not only for players.
    void OnPlayerHealed() const { onPlayerHealed(); }
    void OnApplyHealthMod(float mod) const { onApplyHealthMod(mod); }
    void OnPlayerSpottedByEnemy() const { onPlayerSpottedByEnemy(); }
    void OnPlayerSpottedByEnemyShoutOut() const { onPlayerSpottedByEnemyShoutOut(); }
    void OnAlertReset() const { onAlertReset(); }
    void OnSpottingPlayerAgain() const { onSpottingPlayerAgain(); }
    void OnSuccessfullDrop() const { onSuccessfullDrop(); }
    void OnMissionTargetDamaged() const { onMissionTargetDamaged(); }
    void OnMissionTargetDestroyed() const { onMissionTargetDestroyed(); }
    void OnRefuelPlaneFueled(Aircraft* aircraft) const { onRefuelPlaneFueled(aircraft); }
    void OnMissionCollectableItemCollected(SceneObject* item, InteractiveMapObject* spot) const { onMissionCollectableItemCollected(item, spot); }
    void OnSpecialTrigger(SceneObject* target, PlayerAircraft* player) const { onSpecialTrigger(target, player); }

    void Tick() override;
    void OnTeardown() override;

protected:
    Routine InitializeInternalAsync() override;

private:
    void ReleaseMapObjects() const;

    std::shared_ptr<Mission> ownMission;
    std::vector<Ref<SpecialEffect>> fxCollectObjects;
    float missionLabelValue = 0;                    // the number that the label shows
    bool mayTriggerDialogues = false;
    std::string initialMissionProgressString;
};

} // namespace Vask
