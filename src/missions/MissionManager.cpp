/*
 * Creates the mission that the level's record asks for, drives it in each frame and clears up
 * after it. InitializeInternalAsync builds the mission and finds its indicator; Tick then forwards
 * updates, and the mission itself calls EndMission when it is decided. The manager owns the
 * mission through ownMission, while currentMission is the reference that the other methods use. It
 * stays null if the set-up stops early, so Tick, EnemyTarget and OnTeardown check it first.
 */
#include "missions/MissionManager.h"

#include "core/time/Waits.h"
#include "database/RecordTypes.h"
#include "database/events/EventData_Story.h"
#include "database/levels/LevelData.h"
#include "engine/base/Log.h"
#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "hud/AntiObfuscator.h"
#include "hud/HUDManager.h"
#include "hud/indicators/HUD_MissionIndicator.h"
#include "hud/widgets/ProgressBarController.h"
#include "level/timeline/EventDataPreloader.h"
#include "missions/Mission.h"
#include "missions/MissionResultsEffect.h"
#include "save/statistics/AchievementManager.h"
#include "world/background/BackgroundObjectsManager.h"
#include "world/camera/BattleArea.h"
#include "world/effects/SpecialEffect.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

FIELDS(MissionManager, InitializableBehaviourBase, progressBarRed, progressBarBlue, progressBarGreen, progressBarOrange, progressBarPurple,
       fxCollectBlue, fxCollectYellow, fxCollectGreen, fxCollectRed, fxCollectPurple, missionIconCrate, missionIconBomb, missionIconFuel,
       missionIconRescue, missionIconDefend, missionIconQuestionMark, missionIconTakeOver, targetColor, targetOutlineColor)

MissionManager* MissionManager::OfLevel() {
    Ref game = GameController::Instance();
    return game ? game->missionManager.Get() : nullptr;
}

static MissionResultsEffect* Stamp() {
    Ref effects = ScreenEffects::Instance();
    return effects ? effects->missionResultsFx.Get() : nullptr;
}

// ---- set-up

static std::shared_ptr<Mission> MakeMissionFor(const MissionData& record) {
    std::shared_ptr<Mission> mission;
    // The class is chosen by the record's runtime type, so a MissionData_War gives a Mission_War.
    // Without a matching class the result stays null, and the set-up ends there.
    if (const engine::ClassInfo* kind = RuntimeTypeOf(record)) engine::FieldTypeOf<std::shared_ptr<Mission>>().makeOf(&mission, *kind);
    else engine::LogError("Could not load mission. There is no class for the type ", record.missionType);
    return mission;
}

Routine MissionManager::InitializeInternalAsync() {
    Ref game = GameController::Instance();
    if (!game->currentLevelData) {
        engine::LogError("Could not load mission. MissionDataContainer is null.");
        co_return;
    }
    MissionDataContainer& container = game->currentLevelData->missionDataContainer;
    missionRewardXP = Mission::ByDifficulty(container.missionRewardXPEasy, container.missionRewardXP, container.missionRewardXPHard);
    // A level without a record counts as Survival. The new record is stored in the container,
    // which keeps it alive for the reference taken next.
    if (!container.missionData) container.missionData = std::make_shared<MissionData_Survival>();
    const MissionData& record = *container.missionData;
    // An icon from the level data takes precedence. The gap must be filled before the container
    // goes to SetMission.
    if (!container.missionIcon && Stamp()) container.missionIcon = Stamp()->IconOf(record.missionType);
    ownMission = MakeMissionFor(record);
    if (!ownMission) co_return;

    // Set before Initialize, so that Mission::Current can find the mission while it sets itself
    // up. The indicator must be known by then too, because a progress report made in Initialize
    // writes to it.
    currentMission = ownMission.get();
    missionIndicator = game->hudManager->GetSpecificTopDisplay(TopDisplayGroup::MISSION)->rectTransform->object->Get<HUD_MissionIndicator>();
    missionIndicator->SetMission(container);
    currentMission->Initialize(record);
    if (game->antiObfuscator) game->antiObfuscator->ToggleBossObfuscator(currentMission->missionType == MissionType::AceFight);
    // Taken after Initialize, so it holds the label of the progress that the mission reported
    // there.
    initialMissionProgressString = GetMissionLabel(false);
    PrepareDialogues(currentMission->missionDialogues);
}

void MissionManager::PrepareDialogues(const std::vector<MissionData::DialogueObject>& lines) {
    for (const MissionData::DialogueObject& line : lines) {
        EventData_Dialogue dialogue;
        dialogue.textMakroString = line.dialogueMakro;
        if (!line.dialogueMakro.empty()) EventDataPreloader::Instance()->CreateDialoguePoolObject(dialogue);
    }
}

void MissionManager::InitializeBackgroundMission() {
    if (currentMission) currentMission->InitializeBackground();
}

// ---- while it runs

void MissionManager::Tick() {
    if (currentMission && !VaskTime::isPaused) currentMission->UpdateTick();
}

FormationTarget* MissionManager::EnemyTarget() const { return currentMission ? currentMission->EnemyTarget() : nullptr; }

void MissionManager::SetupCollectFxPool(MissionType missionType) {
    constexpr int poolSize = 3;
    using enum MissionType;
    // Kinds without a colour of their own here, such as TakeOver, get purple.
    const Ref<engine::Template> pattern = missionType == AirRefuel     ? fxCollectYellow
                                          : missionType == PickUp      ? fxCollectGreen
                                          : missionType == Destruction ? fxCollectRed
                                          : missionType == Drop        ? fxCollectBlue
                                                                       : fxCollectPurple;
    fxCollectObjects.clear();
    for (int i = 0; i < poolSize; ++i) {
        auto* effect = object->Add<SpecialEffect>();
        effect->fxObject = engine::Instantiate(pattern->Root(), object);
        effect->SetupFX(BattleArea::Instance()->MissionRelated.Get());
        fxCollectObjects.push_back(effect);
    }
}

void MissionManager::PlayCollectFX(SceneObject* parent, const IHaveRenderer* reference) {
    // An effect whose object is inactive is free. With three in the pool, a fourth request while
    // all of them play finds none and is dropped.
    for (const Ref<SpecialEffect>& effect : fxCollectObjects)
        if (effect->fxObject && !effect->fxObject->IsActiveSelf()) return effect->PlayFX(parent, reference, true, RelativeHeight::OVER);
}

// ---- the end

void MissionManager::EndMission(bool success, bool slowMoAtEnd, bool blockLevelExecution) {
    if (Ref achievements = AchievementManager::Instance(); achievements && success) achievements->AddProgress("com.norvi.vask2.submissive", 1);
    missionIndicator->OnMissionEnd(success);
    ReleaseMapObjects();
    if (Stamp()) Stamp()->ShowResultsEffect(success, slowMoAtEnd, blockLevelExecution);
    // The member list is emptied before the bars go, so nothing that DestroyMe sets off can change
    // the list during the loop.
    const std::vector<Ref<ProgressBarController>> bars = std::exchange(missionProgressBarControllers, {});
    // Runs from the last bar down to index 1: with three bars it destroys 2 and 1 and keeps 0. The
    // comparison uses the value before the decrement, so an empty list ends the loop at once.
    for (std::size_t i = bars.size(); i-- > 1;)
        if (bars[i]) bars[i]->DestroyMe();
}

void MissionManager::ReleaseMapObjects() const {
    Ref onMap = GameController::Instance()->backgroundObjectsManager;
    if (!onMap) return;
    if (currentMission->missionType == MissionType::Destruction) onMap->DisableMissionObjectGroundUnits();
    else onMap->DisableSpawn(BackgroundObjectsType::MISSION_OBJECT, false, true, true);
}

void MissionManager::OnTeardown() {
    // EndMission has already emptied the list if it ran, so this serves a level that is removed in
    // mid-mission. The first bar is again left alone.
    for (std::size_t i = missionProgressBarControllers.size(); i-- > 1;)
        if (missionProgressBarControllers[i]) engine::Destroy(missionProgressBarControllers[i]->object);
    // Some missions need the GameController to unsubscribe. Without it, the events forget the mission when it is destroyed.
    if (currentMission && OfLevel()) currentMission->DestroyMission();
}

} // namespace Vask
