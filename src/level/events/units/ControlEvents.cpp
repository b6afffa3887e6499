/*
 * Sets switches that outlast the event: blocks on steering, guns, dodging and skills, protection
 * from death, condition flags and unlocked skills. The events copy values from their record into
 * shared game objects within Begin and then report their end, so nothing is undone when an event
 * is over. Only unlocking a skill goes further: it edits the loaded profile first, then has the
 * pilot's skills rebuilt, and saves last.
 */
#include "level/events/units/ControlEvents.h"

#include "core/types/SkillLabel.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "missions/Mission.h"
#include "missions/MissionManager.h"
#include "missions/kinds/Mission_Defense.h"
#include "save/profile/UserProfile.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotSkill.h"
#include "skills/pilot/PilotSystem.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"

#include <algorithm>

namespace Vask {

FIELDS(Event_BlockAction, LevelEvent)
FIELDS(Event_BlockPlayer, LevelEvent)
FIELDS(Event_BlockShooting, LevelEvent)
FIELDS(Event_GodMode, LevelEvent)
FIELDS(Event_SkillToggle, LevelEvent)
FIELDS(Event_SkillUnlock, LevelEvent)
FIELDS(Event_ConditionFlag, LevelEvent)

void Event_BlockAction::Begin() {
    Ref game = GameController::Instance();
    record->blockMotion ? game->BlockPlayerMotion() : game->UnBlockPlayerMotion();
    record->blockShooting ? game->BlockWingmanShooting() : game->UnBlockWingmanShooting();
    game->SetHeld(Side::SQUAD, Freedom::DODGE, record->blockDodge);
    // The skill switch takes the opposite meaning, true for enabled, hence the negation.
    // Event_SkillToggle writes to the same switch, so the later of the two events decides.
    PilotSkill::SetGlobalSkillsToggle(!record->blockSkills);
    OnEventFinished(0);
}

void Event_BlockPlayer::Begin() {
    Ref game = GameController::Instance();
    record->blockInput ? game->BlockPlayerMotion() : game->UnBlockPlayerMotion();
    OnEventFinished(0);
}

void Event_BlockShooting::Begin() {
    Ref game = GameController::Instance();
    record->blockInput ? game->BlockRestShooting() : game->UnBlockRestShooting();
    OnEventFinished(0);
}

void Event_GodMode::Begin() {
    // Writes both flags whatever their values, so a record with both off removes the protection
    // again. Null is accepted because the named pilot or the defended aircraft may be absent.
    const auto protect = [this](const Aircraft* aircraft) {
        if (!aircraft) return;
        aircraft->healthHandler->godMode = record->godModeOn;
        aircraft->healthHandler->keepHealthAtOne = record->stayAtOneHP;
    };
    Ref wingmen = WingmanManager::Instance();
    if (record->allWingmen) std::ranges::for_each(wingmen->GetGoodGuys(true, false), protect);
    else protect(wingmen->GetWingman(record->immortalWingman, false));

    // The aircraft to defend is held in a static, so the type and state of the mission are checked
    // before it is touched.
    Ref mission = GameController::Instance()->missionManager->currentMission;
    if (record->includeMissionObjects && mission && mission->state == MissionState::Active && mission->missionType == MissionType::Defense)
        protect((*Mission_Defense::fosterling).Get());
    OnEventFinished(0);
}

void Event_SkillToggle::Begin() {
    PilotSkill::SetGlobalSkillsToggle(record->skillsEnabled);
    OnEventFinished(record->eventDuration);
}

void Event_ConditionFlag::Begin() {
    GameController::Instance()->levelExecutionManager->AddFlag(record->flagIndex);
    OnEventFinished(0);
}

void Event_SkillUnlock::Begin() {
    // This event can only unlock; locking is left to direct callers of UnlockSkill.
    UnlockSkill(record->wingman, record->skillLabel, record->skillRank, true, record->manipulateSaveGame);
    OnEventFinished(0);
}

void Event_SkillUnlock::UnlockSkill(WINGMAN_NAME wingmanName, SkillLabel skillLabel, int skillRank, bool unlock, bool manipulateSaveGame) {
    Ref<Pilot> pilot;
    for (const Wingman* wingman : WingmanManager::Instance()->GetGoodGuys(true, false))
        if (wingman->wingmanName == wingmanName) pilot = wingman->pilotClass;
    // Covers two cases: no pilot of this name was found in the loop, or the pilot already has the
    // skill, whose rank then stays as it is during the flight.
    if (!pilot || pilot->GetSpecificSkill(skillLabel)) return;

    Ref user = UserProfile::Instance();
    // The pilot's name serves as the index into the save data; `at` throws if it lies outside.
    std::vector<SkillSaveData>& ranks = user->selectedProfile->wingmanSaveData.at(std::size_t(wingmanName)).wingmanSkillsSaveData;
    const auto wanted = std::ranges::find_if(ranks, [&](const SkillSaveData& rank) { return rank.skillLabel == skillLabel && rank.skillRank == skillRank; });
    if (wanted != ranks.end()) {
        if (wanted->skillUnlocked == unlock) return;
        // Keeps the ranks of a skill without gaps. With ranks 1 to 3, unlocking 2 opens 1 and 2
        // and leaves 3 alone, while locking 2 closes 2 and 3.
        for (SkillSaveData& rank : ranks)
            if (rank.skillLabel == skillLabel && (unlock ? rank.skillRank <= skillRank : rank.skillRank >= skillRank)) rank.skillUnlocked = unlock;
    }
    // Comes after the ranks are changed, and also runs if the profile has no entry for the wanted
    // rank. Without manipulateSaveGame, this method does not save the change.
    PilotSystem::Instance()->RebuildSkills(*pilot);
    if (manipulateSaveGame) user->SaveProfileData(0);
}

} // namespace Vask
