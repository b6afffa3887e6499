#include "level/timeline/LevelExecutionManager.h"

#include "core/time/VaskTime.h"
#include "database/levels/LevelData.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioSource.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "flow/loading/LoadingScreen.h"
#include "hud/labels/LabelOverlay.h"
#include "level/timeline/EventManager.h"
#include "motion/formations/FormationPreloader.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/cutscenes/SkipHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "world/effects/EffectsPool.h"
#include "world/screen/ScreenEffects.h"

#include <algorithm>

namespace Vask {

FIELDS(LevelExecutionManager, InitializableBehaviourBase)

void LevelExecutionManager::BlockExecution(bool block) {
    if (block) blockExecutionValue.Add();
    else blockExecutionValue.Release();
}

Routine LevelExecutionManager::InitializeInternalAsync() {
    levelData = GameController::Instance()->currentLevelData;
    enemyElements.clear();
    for (const LevelBlockData& block : levelData->blocks) MarkEnemies(block);
    Start(ExecuteLevel());
    co_return;
}

// ---- playing blocks and elements

Routine LevelExecutionManager::ExecuteLevel() {
    co_await NextFrame();
    levelExecutionIsActive = true;
    co_await WaitForStart();
    hasStarted = true;
    while (currentBlockIndex < GetMaxBlocks()) {
        // Usually nothing holds the timeline here, because ExecuteElement waits at its end. Before the first element and after a
        // skip, something may. Then this waits for one frame only, because the next element may be the very one that releases
        // the timeline.
        if (IsHeld()) co_await NextFrame();
        co_await ExecuteElement();
    }
}

Routine LevelExecutionManager::WaitForStart() {
    Ref bars = CinematicBarsController::OfLevel();
    for (Ref pool = EffectsPool::Instance(); pool && !pool->IsInitialized;) {
        if (bars) bars->HideScreen();
        co_await NextFrame();
    }
    for (Ref loading = LoadingScreen::Instance(); loading && loading->IsLoadingScreenActive();) co_await NextFrame();
    if (Ref ear = GameController::Instance()->audioListener) ear->SetEnabled(true);
    if (bars) bars->ShowScreen();
    co_await Seconds(0.5);
}

bool LevelExecutionManager::IsHeld() const {
    return blockExecutionValue.Blocked() || !GameController::Instance()->IsLevelExecutionEnabled();
}

static void ShowCaption(const std::string& caption) {
    Ref effects = ScreenEffects::Instance();
    if (!effects || !effects->labelOverlay) return;
    if (caption.empty()) effects->labelOverlay->HideLabel(0, LabelShowType::FADE, 0.3f);
    else effects->labelOverlay->ShowLabel(0, {.text = caption, .place = {0.5f, 0.08f}, .transitionIn = 0.3f});
}

Routine LevelExecutionManager::ExecuteElement() {
    currentElementIndex = std::max(currentElementIndex, 0);
    const LevelBlockData& block = levelData->blocks[std::size_t(currentBlockIndex)];
    const auto index = std::size_t(currentElementIndex);
    const LevelBlockElement* element = index < block.elements.size() ? &block.elements[index] : nullptr;
    const bool isLast = index + 1 >= block.elements.size();

    if (index == 0 && levelData->testLevel) ShowCaption(block.caption);
    currentBlockElement = element ? element->Get() : nullptr;
    ExecuteBlockElement(currentBlockElement);
    co_await WaitAfterElement(element, isLast ? PreviewPause() : element->delay);
    if (element && isLast && !isSkipped) co_await WaitAfterBlock(&block);
    while (!isSkipped && IsHeld()) co_await NextFrame();

    if (currentElementIndex != -1 && !isSkipped) IncrementIndices();
    isSkipped = false;
}

void LevelExecutionManager::ExecuteBlockElement(const ILevelBlockElement* element) {
    // An element may fail, but the level has to reach its end.
    try {
        if (auto* spawn = dynamic_cast<const SpawnUnitData*>(element)) {
            if (spawn->isCutsceneGhost && SkipHandler::IsSkippingActive(true)) FormationPreloader::Instance()->DispatchNextFormation();
            else FormationPreloader::Instance()->GetNextFormation();
        } else if (auto* event = dynamic_cast<const EventDataContainer*>(element)) {
            GameController::Instance()->eventManager->TriggerEvent(event);
        }
    } catch (...) {
        engine::LogCaught(this, "an element of the timeline");
    }
}

// ---- the waits

// Returns the seconds to wait after a block's last element, in place of its `delay`: 0, or 5 in some previews for developers.
float LevelExecutionManager::PreviewPause() const {
    Ref settings = LevelLoadingHelper::Instance();
    const bool isPreview = settings && settings->isPreviewLevel && !settings->isPreviewLevelWithBlocks && !settings->isPreviewLevelWithBoss;
    return isPreview && currentBlockIndex > 0 ? 5 : 0;
}

Routine LevelExecutionManager::WaitAfterElement(const LevelBlockElement* element, float delay) {
    elapsedTime = 0;
    while (elapsedTime < delay && !isSkipped) {
        if (!element || MayGoOn(*element)) elapsedTime += VaskTime::levelExecution.deltaTime;
        if (element && HasFewEnemies(*element)) elapsedTime = delay;
        co_await NextFrame();
    }
}

// Returns false while the element's event holds the timeline. A skip does not wait for the event.
bool LevelExecutionManager::MayGoOn(const LevelBlockElement& element) {
    Ref skip = SkipHandler::Instance();
    return element.AllowLevelExecution() || (skip && skip->m_SkippingStarted);
}

bool LevelExecutionManager::HasFewEnemies(const LevelBlockElement& element) {
    return element.queue && MayGoOn(element) && !GlobalController::Instance()->fastForward &&
           GameController::Instance()->activeBattleParticipants->GetEnemiesCountOnPlayerAltitude() <= element.queueMaxAircrafts;
}

Routine LevelExecutionManager::WaitAfterBlock(const LevelBlockData* block) {
    const LevelBlockElement& last = block->elements.back();
    while (HasToWait(block->delayCondition, last.queue ? last.queueMaxAircrafts : 0)) co_await NextFrame();
    elapsedTime = 0;
    while (elapsedTime < block->delayToNext) {
        elapsedTime += VaskTime::levelExecution.deltaTime;
        co_await NextFrame();
    }
}

bool LevelExecutionManager::HasToWait(DelayCondition condition, int aircraftToSkip) {
    Ref game = GameController::Instance();
    const auto enemies = [&] { return game->activeBattleParticipants->GetEnemiesCountOnPlayerAltitude(); };
    switch (condition) {
        case DelayCondition::AllDequeued: return game->eventManager->eventsInQueue() || enemies() > aircraftToSkip;
        case DelayCondition::AllSpawnsDequeued: return enemies() > 0;
        case DelayCondition::AllEventsDequeued: return game->eventManager->eventsInQueue();
        default: return false;
    }
}

// ---- on to the next element

void LevelExecutionManager::ForceRepeatLastBlock(int currentBlock) {
    currentBlockIndex = currentBlock;
    currentElementIndex = -1;
}

void LevelExecutionManager::IncrementIndices() {
    ++currentElementIndex;
    if (currentElementIndex >= GetMaxBlockElements()) {
        currentElementIndex = 0;
        ++currentBlockIndex;
        CheckPasses();
    }
    RaiseProgress(currentElementIndex);
}

void LevelExecutionManager::CheckPasses() {
    for (; currentBlockIndex < GetMaxBlocks(); ++currentBlockIndex, currentElementIndex = 0) {
        const LevelBlockData& block = levelData->blocks[std::size_t(currentBlockIndex)];
        if (std::ranges::all_of(block.conditions, &LevelBlockData::LevelBlockCondition::CheckPassed)) {
            conditionTriggered |= !block.conditions.empty();
            return;
        }
        PassOver(block);
    }
}

void LevelExecutionManager::PassOver(const LevelBlockData& block) {
    const bool hasFormations = !HasWrongDifficulty(block);
    for (int i = 0; i < int(block.elements.size()); ++i) {
        if (hasFormations && block.elements[std::size_t(i)].spawnUnit) FormationPreloader::Instance()->DispatchNextFormation();
        RaiseProgress(i);
    }
}

} // namespace Vask
