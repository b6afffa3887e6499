#include "database/levels/LevelData.h"
#include "engine/base/Log.h"
#include "flow/game/GameController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "missions/Mission.h"
#include "missions/MissionManager.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/UserProfile.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/Hindrance.h"

#include <algorithm>

namespace Vask {

static Wingman* FindPilot(WINGMAN_NAME name, bool includeDead) { return WingmanManager::Instance()->GetWingman(name, includeDead); }

static bool IsAlive(const Wingman* wingman) { return wingman && wingman->GetCurrentHealth() > 0 && !wingman->alreadyDeadOrGone; }

static bool IsThisMissionSolved(bool missionSolved) {
    const Ref<Mission> mission = GameController::Instance()->missionManager->currentMission;
    const MissionState state = mission ? mission->state : MissionState::Inactive;
    return missionSolved ? state == MissionState::Succeeded : state == MissionState::Failed || state == MissionState::Inactive;
}

static bool HasOneMorePlayer() {
    const std::vector<PlayerAircraft*> players = WingmanManager::Instance()->GetActivePlayerAircrafts();
    return players.size() == 1 || WingmanManager::Instance()->GetLivingPlayers().size() > 1;
}

static bool HasTriggeredHindrance(WINGMAN_NAME name) {
    const Wingman* wingman = FindPilot(name, true);
    if (!wingman || !wingman->hindrance) return false;
    const bool* isTriggered = GameController::Instance()->levelExecutionManager->activeHindrances.Find(wingman->hindrance->type);
    return isTriggered && *isTriggered;
}

bool LevelBlockData::LevelBlockCondition::CheckPassed() const {
    Ref game = GameController::Instance();
    Ref user = UserProfile::Instance();
    switch (conditionType) {
        case BlockPrerequisites::HardwareCondition: return true;
        case BlockPrerequisites::MissionSolvedCondition: {
            if (missionSolvedType == MissionSolvedType::THIS_MISSION) return IsThisMissionSolved(missionSolved) == isFulfilled;
            const LevelSaveData* previous = user->GetLevelSaveData(game->currentLevelData->DBItemID, -1);
            return previous && previous->missionObjectiveSolved == isFulfilled;
        }
        case BlockPrerequisites::isSinglePlayer: return WingmanManager::Instance()->GetActivePlayers().size() < 2;
        case BlockPrerequisites::WingmanIsDead: return !IsAlive(FindPilot(wingmanName, false));
        case BlockPrerequisites::WingmanIsAlive: return IsAlive(FindPilot(wingmanName, false));
        case BlockPrerequisites::WingmanIsPlayer: {
            const Wingman* wingman = FindPilot(wingmanName, false);
            return wingman && wingman->isPlayer;
        }
        case BlockPrerequisites::HindranceTriggered: return HasTriggeredHindrance(wingmanName);
        case BlockPrerequisites::ConditionTriggered: return !game->levelExecutionManager->conditionTriggered;
        case BlockPrerequisites::AtLeastOneMorePlayerAlive: return HasOneMorePlayer();
        case BlockPrerequisites::Difficulty: return CurrentDifficulty() == gamedifficulty;
        case BlockPrerequisites::NotDifficulty: return CurrentDifficulty() != notGamedifficulty;
        case BlockPrerequisites::FlagSet: return game->levelExecutionManager->CheckForFlag(flagIndex) == flagBool;
    }
    engine::LogError("Unsupported type");
    return false;
}

} // namespace Vask
