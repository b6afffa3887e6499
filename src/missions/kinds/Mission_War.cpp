/*
 * Runs two jobs side by side: counting the kills of the player's side and pointing out targets
 * with a label. Kill reports reach OnThingsKilled, which raises the count until it ends the
 * mission, while DoUpdate walks the target lists and labels one unit after the other. Both rely on
 * the ids and flags that Initialize reads, so it has to run before InitializeBackground and before
 * events arrive. They also share the label, because winning has to take it down.
 */
#include "missions/kinds/Mission_War.h"

#include "audio/Sounds.h"
#include "core/time/VaskStopwatchManager.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "database/units/GroundUnitData.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "hud/labels/LineDisplayLabel.h"
#include "missions/MissionManager.h"
#include "motion/formations/FormationManager.h"
#include "motion/formations/FormationPreloader.h"
#include "motion/formations/SubFormation.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "save/statistics/RunStatisticsManager.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/cutscenes/SkipHandler.h"
#include "story/text/Language.h"
#include "units/ground/GroundUnit.h"
#include "units/ground/GroundUnitSpawner.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "wingmen/Wingman.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/screen/FadeOverlay.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

FIELDS(Mission_War, Mission)

void Mission_War::Initialize(const MissionData& missionData) {
    Mission::Initialize(missionData);
    const auto& record = static_cast<const MissionData_War&>(missionData);
    toKillList.assign(record.targetIdList.begin(), record.targetIdList.end());
    // Without a specific target, any victim counts, and no aircraft is listed for pointing out.
    allKillsCount = !record.specificTarget;
    groundUnitTargets = record.isGroundUnit;
    maxLabelItems = record.maxTargetLabels;
    killsRequired = ByDifficulty(record.killsRequiredEasy, record.killsRequired, record.killsRequiredHard);
    missionManager->SetMissionProgress(0, killsRequired);
    SetMissionState(State::Active);
}

void Mission_War::InitializeBackground() {
    if (!groundUnitTargets) return;
    // Compares the unit that a spawner is set up to make, since the unit itself may not exist yet.
    // Empty spawners and those without unit data give null and are passed over.
    for (const Ref<GroundUnitSpawner>& spawner : GameController::Instance()->levelBackgroundManager->mapBackgroundLayer->levelGroundUnits) {
        const Ref<GroundUnitData> record = spawner ? spawner->spawnerConfiguration.unitData : nullptr;
        if (record && IsListed(record->DBItemID)) currentGroundUnitTargetList.push_back(spawner);
    }
}

void Mission_War::RegisterCallbacks(bool listens) {
    Ref game = GameController::Instance();
    if (!game || !missionManager) return;
    if (game->runStatisticsManager) Listen(listens, game->runStatisticsManager->OnKilled, &Mission_War::OnThingsKilled);
    Listen(listens, missionManager->onLevelFinish, &Mission_War::OnLevelFinish);
    // Keeps its own copy of the pool, so that switching off goes through the same formations that
    // were switched on, even if the pool has changed in between.
    if (listens) {
        const auto& pool = FormationPreloader::Instance()->GetPool();
        allFormations.assign(pool.begin(), pool.end());
    }
    for (const Ref<FormationManager>& formation : allFormations)
        if (formation) Listen(listens, formation->onFirstSubformationEnteredBattleArea, &Mission_War::FormationEnteredBattleArea);
}

bool Mission_War::IsListed(std::string_view recordID) const { return std::ranges::find(toKillList, recordID) != toKillList.end(); }

// ---- counting

static void ComplainOfNamelessVictim(const DamageInfo& info) {
    // A victim without an id is reported as an error, except for wingmen and for damage by an
    // active ability.
    if (!info.m_Victim) engine::LogError("VICTIM IS NONE WHEN TRYING TO COUNT FOR MISSION KILL!");
    else if (!info.m_Victim.As<Wingman>() && !info.m_IsActiveAbility)
        engine::LogError("VICTIM IS NONE WHEN TRYING TO COUNT FOR MISSION KILL:", *info.m_Victim->object);
}

// Credits a kill to the unit behind the predator: for a shooter that is its root unit, otherwise
// the predator itself. The errors logged here don't stop the count: a victim without an id still
// counts when all kills do.
void Mission_War::OnThingsKilled(std::string, std::string victimId, DamageInfo* info) {
    const Ref<VaskModularUnit> killer = info->m_Predator && info->m_PredatorIsShooter ? info->m_Predator->rootUnit : info->m_Predator;
    if (!killer) engine::LogError("SHOOTER IS NULL WHEN TRYING TO COUNT FOR MISSION KILL!");
    if (victimId.empty() || victimId == "NONE") ComplainOfNamelessVictim(*info);
    // A destroyed weak spot is no kill of its own, even if its id is on the list.
    if (!killer || killer->faction != FACTION::PLAYER || !(allKillsCount || IsListed(victimId)) || info->m_Victim.As<WeakSpot>()) return;

    // Reports progress before the check, so that the display also gets the last step: with 3 kills
    // required, the third one shows 3 of 3 and then wins.
    missionManager->SetMissionProgress(++killsDone, killsRequired);
    if (killsDone < killsRequired) return;
    EndLabel();         // otherwise it would cover the message that the mission is won
    const std::shared_ptr<VaskStopwatch> stopwatch = GameController::Instance()->MissionTimerStopwatch;
    // The stopwatch is stopped as part of the report, so without statistics it is left running.
    if (Ref statistics = GlobalStatisticsManager::Instance(); statistics && stopwatch) statistics->RegisterWarMissionSuccess(stopwatch->Stop());
    Succeed();
}

// ---- pointing out targets

// Called when the first row of a formation reaches the battle area. Lists those of its aircraft that are targets, to point them
// out. The row's other aircraft only escort them. Aircraft in later rows are never pointed out.
void Mission_War::FormationEnteredBattleArea(SubFormation* oneSubformation) {
    // If all kills count, there is nothing special to point out. With ground targets, the spawners
    // collected by InitializeBackground are used instead, so at most one of the two target lists
    // is ever filled.
    if (allKillsCount || groundUnitTargets) return;
    for (Aircraft* aircraft : oneSubformation->GetAircrafts())
        if (IsListed(aircraft->dbID)) currentAircraftTargetList.push_back(aircraft);
}

// While this is true, DoUpdate stands still, including the pause between labels, so that no label
// is spent on a target that players can't see.
static bool IsBattleHidden() {
    Ref bars = CinematicBarsController::OfLevel();
    Ref effects = ScreenEffects::Instance();
    return (bars && bars->CurrentlyActive()) || (effects && effects->fadeOverlay && effects->fadeOverlay->GetIsCovering()) ||
           SkipHandler::IsSkippingActive();
}

// WatchLabel goes first, because it clears a label that has ended and sets the pause back to 0.
// Then the pause has to fill up, which takes about 30 frames at 60 frames a second, before the
// next target gets its label. The first label waits just as long after a target has come.
void Mission_War::DoUpdate() {
    if (IsBattleHidden()) return;
    WatchLabel();
    if (targetDisplayItem || !HasTargets()) return;
    if (targetLabelTimer < MIN_TARGET_LABEL_PAUSE) {
        targetLabelTimer += VaskTime::gameUITimeInfo.deltaTime;
    } else if (VaskModularUnit* target = NextTarget()) {
        CreateLabelItem(target->object);
        currentTargetDisplayObject = target;
        // The target is remembered even if no label was made, for instance because the limit is
        // reached. Otherwise the same unit would be tried again in every frame and hold up the
        // others.
        targetedObjects.push_back(target);
    }
}

void Mission_War::WatchLabel() {
    // Forgets dead targets. If their aircraft come out of the pool again, they are new targets and are pointed out again.
    std::erase_if(targetedObjects, [](const Ref<VaskModularUnit>& unit) { return !unit || unit->healthHandler->IsDead(); });
    if (!targetDisplayItem) return;
    // The label is back in its pool, either by itself or through EndLabel. This is where the pause
    // begins.
    if (targetDisplayItem->itemInPool) {
        targetDisplayItem = nullptr;
        currentTargetDisplayObject = nullptr;
        targetLabelTimer = 0;
    } else if (Ref target = currentTargetDisplayObject; target && (!target->enteredBattleArea || target->healthHandler->IsDead())) {
        EndLabel();
    }
}

// Ends the target's label, unless the label has gone back to its pool and is in use for another text by now.
void Mission_War::EndLabel() {
    Ref label = targetDisplayItem ? targetDisplayItem->effectComponent.As<LineDisplayLabel>() : nullptr;
    if (label && label->IsShowing(Language::Get("T_TARGET"))) label->BackToPool();
    // Leaves targetDisplayItem set on purpose: WatchLabel clears it once the item is in the pool,
    // and until then DoUpdate starts no new label.
    currentTargetDisplayObject = nullptr;
}

bool Mission_War::HasTargets() const {
    if (currentGroundUnitTargetList.empty()) return !currentAircraftTargetList.empty();
    return std::ranges::any_of(currentGroundUnitTargetList, [](const Ref<GroundUnitSpawner>& spawner) {
        return spawner && spawner->logicalGroundUnit && spawner->logicalGroundUnit->enteredBattleArea;
    });
}

// Takes the first unit, in list order, that is in the battle area, active, alive and not pointed
// out yet. A ground unit must also have been activated; a spawner that has not made its unit gives
// null, which isNew turns down before the unit is used.
VaskModularUnit* Mission_War::NextTarget() const {
    const auto isNew = [this](const Ref<VaskModularUnit>& unit) {
        return unit && unit->enteredBattleArea && unit->object->IsActive() && !unit->healthHandler->IsDead() && !std::ranges::count(targetedObjects, unit);
    };
    for (const Ref<VaskModularUnit>& aircraft : currentAircraftTargetList)
        if (isNew(aircraft)) return aircraft.Get();
    for (const Ref<GroundUnitSpawner>& spawner : currentGroundUnitTargetList)
        if (spawner && isNew(spawner->logicalGroundUnit) && spawner->logicalGroundUnit->gotActivated()) return spawner->logicalGroundUnit.Get();
    return nullptr;
}

void Mission_War::CreateLabelItem(SceneObject* anchor) {
    Ref effects = EffectsPool::Instance();
    // With a limit of 3, the fourth call ends here. A limit of 0 allows no label, and -1 allows
    // any number.
    if (!effects || (maxLabelItems >= 0 && labelItemsCount >= maxLabelItems)) return;
    targetDisplayItem = effects->Get(FXPoolDict::FX_LINED_LABEL, nullptr, false);
    if (!targetDisplayItem) return;
    ++labelItemsCount;
    Ref label = targetDisplayItem->effectComponent.As<LineDisplayLabel>();
    if (!label) return;
    label->ShowLabel({.text = Language::Get("T_TARGET"), .anchor = anchor, .canvas = CanvasType::GAMECAM, .lineColor = missionManager->targetColor,
                      .outlineColor = missionManager->targetOutlineColor, .lineTime = 0.5f, .effectTime = 2.5f,
                      .additionalFxItem = effects->Get(FXPoolDict::FxMissionTarget, anchor, false), .delayTime = 0.5f});
    Sounds::Play(SoundFxLabel::UiMissionTarget, {.source = anchor});
}

} // namespace Vask
