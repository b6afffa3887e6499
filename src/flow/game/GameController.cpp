/*
 * Answers questions about the game's state and the wingmen's aircraft by asking GlobalController
 * and UserProfile. The one thing it handles itself is `prePauseGameState`, the state that lies
 * behind a pause. The calls use both instances without a check, so these must exist first.
 */
#include "flow/game/GameController.h"

#include "engine/content/Template.h"
#include "engine/object/Fields.h"
#include "flow/game/GlobalController.h"
#include "frontend/popups/PopupManager.h"
#include "hud/AntiObfuscator.h"
#include "hud/HUDManager.h"
#include "hud/devices/HardwareProfileHelper.h"
#include "hud/labels/CombatInfoHandler.h"
#include "input/PlayerInputManager.h"
#include "level/timeline/EventManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "missions/MissionManager.h"
#include "missions/drops/DropManager.h"
#include "motion/MotionSettings.h"
#include "save/profile/UserProfile.h"
#include "save/profile/UserProfileHelper.h"
#include "save/statistics/RunStatisticsManager.h"
#include "units/drones/ArmyMemberController.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "world/background/BackgroundObjectsManager.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/weather/WeatherManager.h"

namespace Vask {

FIELDS(DifficultyModifier, void, dropScoreMod, playerLivesChange, extraLiveDropChance, bonusMedals)
FIELDS(GameController, UpdateBaseMono, inputManager, activeBattleParticipants, runStatisticsManager, dropManager, missionManager,
       eventManager, levelExecutionManager, popupManager, hudManager, levelBackgroundManager, backgroundObjectsManager, weatherManager,
       armyMemberController, combatInfo, antiObfuscator, motionSettings, GlobalControllerPrefab, UserProfilHelperRef, HardwareProfilHelperRef, useDeathCam,
       multiplayerModifier, difficultySettingsModifier)

GameState GameController::currentGameState() const { return GlobalController::Instance()->InternalCurrentGameState; }
// Callers that must not be misled by a pause ask this; without a pause it equals
// currentGameState().
GameState GameController::StateBehindPause() const { return currentGameState() == GameState::PAUSED ? prePauseGameState : currentGameState(); }

bool GameController::SwitchGameState(GameState newState) {
    // During a pause the new state is only noted as the one behind it, so this method cannot end a
    // pause. The result tells whether the noted state changed: a second call with the same state
    // returns false.
    if (currentGameState() == GameState::PAUSED) return std::exchange(prePauseGameState, newState) != newState;
    return GlobalController::Instance()->SwitchGameState(newState);
}

std::string GameController::GetAircraftIDByWingman(WINGMAN_NAME wingmanName) const {
    return UserProfile::Instance()->GetAircraftOf(wingmanName);
}

} // namespace Vask
