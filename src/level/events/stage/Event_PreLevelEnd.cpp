/*
 * Settles the fight in one go, without waiting: the mission is closed first, then the campaign's
 * pilots are brought back one by one, and last the remaining flying enemies on the screen are
 * killed. Unless `fightGoesOn` is set, the blocks gathered in `taken` outlast Begin and keep the
 * squad from harm and from using skills.
 */
#include "level/events/stage/Event_PreLevelEnd.h"

#include "core/types/GameConstants.h"
#include "database/levels/LevelData.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "missions/MissionManager.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/Hindrance.h"

namespace Vask {

FIELDS(Event_PreLevelEnd, LevelEvent)

static bool IsAfraidOfHeights(const Wingman& wingman) {
    return wingman.hindrance && wingman.hindrance->GetIsActive() && wingman.hindrance->type == HINDRANCE_TYPE::ACROPHOBIA;
}

void Event_PreLevelEnd::BringBack(WINGMAN_NAME pilot) {
    constexpr int fromBelowLeft = 5;
    Ref wingmen = WingmanManager::Instance();
    Wingman* wingman = wingmen->GetWingman(pilot, false);
    if (wingman) {
        // Comes before the test for fear of heights, so a pilot who stays away loses the debuffs
        // too.
        if (wingman->debuffHandler) wingman->debuffHandler->CleanUpDebuffs(false);
        if (IsAfraidOfHeights(*wingman)) return;        // this pilot has left the squad in panic, and does not return
        Hindrance::End(wingman->hindrance);
    }
    // If nothing is spawned, `wingman` keeps the pilot found above. The error below is therefore
    // logged just when the pilot was neither found nor spawned.
    if (Wingman* returning = wingmen->SpawnWingman(pilot, fromBelowLeft, true, false)) {
        wingman = returning;
        if (!wingman->isPlayer) wingman->ReviveThisWingman(true);       // SpawnWingman has already revived a player
        Hindrance::End(wingman->hindrance);
    }
    if (!wingman) return engine::LogError("Wingman is NULL:", pilot);
    if (!record->fightGoesOn) taken.push_back(wingman->Hold(Freedom::BE_HURT));
}

void Event_PreLevelEnd::Begin() {
    Ref game = GameController::Instance();
    Ref wingmen = WingmanManager::Instance();
    if (!record->fightGoesOn) taken.push_back(game->Hold(Side::SQUAD, Freedom::USE_SKILLS));
    if (game->missionManager) game->missionManager->OnLevelFinish();
    wingmen->blockExecutionAtRespawn = false;
    for (WINGMAN_NAME pilot : GameConstants::GetCampaignWingmanNames(game->currentLevelData->campaignSide, true)) BringBack(pilot);
    // Needs the whole squad, so it follows the loop that brings the pilots back.
    wingmen->AdjustAnchors();
    game->activeBattleParticipants->KillAllFlyingEnemiesOnScreen(true, true);
    OnEventFinished(0);
}

} // namespace Vask
