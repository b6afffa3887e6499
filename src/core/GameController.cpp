/*
 * Answers questions about the game state, the play time and the wingmen's aircraft by asking
 * GlobalController and UserProfile at each call, so no copy here can go stale. The instances are
 * used without a null test: both managers must exist before these methods are called.
 */
#include "core/GameController.h"

#include "core/GlobalController.h"
#include "engine/content/Template.h"
#include "engine/object/Fields.h"
#include "frontend/PopupManager.h"
#include "hud/CombatInfoHandler.h"
#include "hud/HUDManager.h"
#include "hud/HardwareProfileHelper.h"
#include "input/PlayerInputManager.h"
#include "level/EventManager.h"
#include "level/LevelExecutionManager.h"
#include "missions/DropManager.h"
#include "missions/MissionManager.h"
#include "motion/MotionSettings.h"
#include "save/RunStatisticsManager.h"
#include "save/UserProfile.h"
#include "save/UserProfileHelper.h"
#include "units/ActiveBattleParticipants.h"
#include "world/BackgroundObjectsManager.h"
#include "world/LevelBackgroundManager.h"
#include "world/WeatherManager.h"

namespace Vask {

FIELDS(DifficultyModifier, void, dropScoreMod, playerLivesChange, extraLiveDropChance, bonusMedals)
FIELDS(GameController, UpdateBaseMono, inputManager, activeBattleParticipants, runStatisticsManager, dropManager, missionManager,
       eventManager, levelExecutionManager, popupManager, hudManager, levelBackgroundManager, backgroundObjectsManager, weatherManager,
       combatInfo, motionSettings, GlobalControllerPrefab, UserProfilHelperRef, HardwareProfilHelperRef, useDeathCam, multiplayerModifier,
       difficultySettingsModifier)

GameState GameController::currentGameState() const { return GlobalController::Instance()->InternalCurrentGameState; }
// The result is the one GlobalController gives, and currentGameState reads its state from the same
// manager.
bool GameController::SwitchGameState(GameState newState) { return GlobalController::Instance()->SwitchGameState(newState); }

// Hands out a reference, so a caller that needs the stopwatch for longer than GlobalController
// lives must copy the shared pointer.
const std::shared_ptr<VaskStopwatch>& GameController::PlayTimeStopwatch() const {
    return GlobalController::Instance()->PlaytimeStopwatch;
}

std::string GameController::GetAircraftIDByWingman(WINGMAN_NAME wingmanName) const {
    // A wingman without saved data gives null, which becomes an empty id. Callers have to expect
    // that.
    const auto* saved = UserProfile::Instance()->GetWingmanSaveData(wingmanName);
    return saved ? saved->wingmanAircraftID : std::string();
}

} // namespace Vask
