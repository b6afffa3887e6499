#include "bosses/common/Boss.h"
#include "database/events/EventData_Stage.h"
#include "database/levels/LevelData.h"
#include "engine/draw/Camera.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "hud/labels/CountdownMessage.h"
#include "level/events/stage/Event_LevelEnd.h"
#include "level/timeline/EventManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/formations/FormationPreloader.h"
#include "skills/pilot/PilotSystem.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/cutscenes/SkipHandler.h"
#include "story/dialogue/DialogueBox.h"
#include "units/contacts/CollisionSystem.h"
#include "units/ground/GroundUnit.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "units/pools/BossPreloader.h"
#include "wingmen/WingmanManager.h"
#include "world/background/BackgroundObjectsManager.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/screen/ScreenEffects.h"

#include <algorithm>

namespace Vask {

// ---- stopping

// Disables the component. Null is allowed, because not every scene has the component.
static void SwitchOff(Component* component) {
    if (component) component->SetEnabled(false);
}

static void SwitchOffObject(Component* component) {
    if (component) component->object->SetActive(false);
}

void LevelExecutionManager::StopExecution() {
    StopAll();
    Ref game = GameController::Instance();
    Ref camera = CameraSystem::Instance();
    if (camera) SwitchOff(camera->gameCamera.Get());
    SwitchOff(camera.Get());
    SwitchOffObject(AircraftPool::Instance().Get());
    SwitchOff(game->backgroundObjectsManager.Get());
    SwitchOffObject(game->levelBackgroundManager.Get());
    SwitchOffObject(LevelBackgroundLooper::Instance().Get());
    SwitchOff(CollisionSystem::Instance().Get());
    SwitchOff(PilotSystem::Instance().Get());
    SwitchOff(WingmanManager::Instance().Get());
    if (Ref bosses = BossPreloader::Instance()) SwitchOffObject(bosses->bossReference.Get());
    SwitchOffObject(BattleArea::Instance().Get());
    if (game->eventManager)
        game->eventManager->ForceFinishAll([](const LevelEvent& event) { return dynamic_cast<const Event_LevelEnd*>(&event); });
}

// ---- skipping

bool LevelExecutionManager::HasWrongDifficulty(const LevelBlockData& block) {
    return std::ranges::any_of(block.conditions, [](const LevelBlockData::LevelBlockCondition& condition) {
        const bool isAboutIt = condition.conditionType == BlockPrerequisites::Difficulty || condition.conditionType == BlockPrerequisites::NotDifficulty;
        return isAboutIt && !condition.CheckPassed();
    });
}

int LevelExecutionManager::FindEndOfFighting() const {
    const auto endsFighting = [](const LevelBlockElement& element) {
        return element.event && dynamic_cast<const EventData_PreLevelEnd*>(element.event->eventData.get());
    };
    for (int i = currentBlockIndex; i < GetMaxBlocks(); ++i) {
        const LevelBlockData& block = levelData->blocks[std::size_t(i)];
        if (!HasWrongDifficulty(block) && std::ranges::any_of(block.elements, endsFighting)) return i;
    }
    return -1;
}

int LevelExecutionManager::CountSpawnsFrom(int blockIndex) const {
    std::ptrdiff_t count = 0;
    for (int i = blockIndex; i < GetMaxBlocks(); ++i) {
        const LevelBlockData& block = levelData->blocks[std::size_t(i)];
        if (!HasWrongDifficulty(block)) count += std::ranges::count_if(block.elements, [](const auto& element) { return bool(element.spawnUnit); });
    }
    return int(count);
}

bool LevelExecutionManager::IsFightOver() const {
    return CountSpawnsFrom(currentBlockIndex) == 0 && GameController::Instance()->activeBattleParticipants->GetEnemiesCountOnPlayerAltitude() == 0;
}

void LevelExecutionManager::SkipLevel() {
    Ref game = GameController::Instance();
    if (game->currentGameState() == GameState::CUTSCENE) {
        // A skip ends when the cinematic bars begin to leave. If it began after that, it would never end.
        if (Ref bars = CinematicBarsController::OfLevel(); bars && bars->currentBarState == CinematicBarState::MOVING_OUT) return;
        Ref skip = SkipHandler::Instance();
        skip->StartSkipping(true);
        skip->m_skippingAllowed = true;
        return;
    }
    const int target = FindEndOfFighting();
    if (target >= 0) JumpTo(target);
    // Removes the formations of the skipped blocks or, if no later block ends the fighting, all that have not come yet.
    FormationPreloader::Instance()->DispatchAllFormations(target >= 0 ? CountSpawnsFrom(target) : 0);
    if (Ref effects = ScreenEffects::Instance(); effects && effects->countdownMessage)
        effects->countdownMessage->StartCountdown({"LEVEL SKIPPED!"}, 2, 0);
}

void LevelExecutionManager::JumpTo(int blockIndex) {
    currentBlockIndex = blockIndex;
    currentElementIndex = -1;
    isSkipped = true;

    Ref game = GameController::Instance();
    Ref<DialogueBox> dialogue = game->hudManager ? game->hudManager->dialogueBox : nullptr;
    if (dialogue && dialogue->dialogueIsActive) dialogue->InterruptDialogue();
    game->eventManager->ForceFinishAll();
    game->eventManager->RenewEvents(levelData->blocks[std::size_t(blockIndex)]);
    const auto groundUnits = game->activeBattleParticipants->activeGroundUnits;
    for (const Ref<GroundUnit>& unit : groundUnits)
        if (unit && unit->faction != FACTION::PLAYER) unit->healthHandler->KillIt(nullptr, true);
}

} // namespace Vask
