/*
 * Checks in each frame of open fight which freedoms are missing and counts how long each has been
 * gone. Look gathers the states and passes them to Note, which keeps one entry for each owner and
 * freedom. An entry vanishes as soon as the freedom is back. Frames outside open fight return
 * early and leave the entries as they are, so a cutscene neither counts nor resets a loss.
 */
#include "tools/flight/FreedomWatch.h"

#include "core/time/VaskTime.h"
#include "engine/base/Log.h"
#include "engine/object/Time.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "missions/MissionManager.h"
#include "missions/kinds/Mission_Stealth.h"
#include "motion/MotionHandler.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotSkill.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/Hindrance.h"

namespace Vask {

// At 60 frames a second this is one minute.
static constexpr int longestLoss = 60 * 60;         // frames

static bool IsOpenFight() {
    Ref game = GameController::Instance();
    if (!game || !game->isInitialized || game->currentGameState() != GameState::GAMEPLAY) return false;
    // A level without such bars counts as one without a cutscene.
    Ref bars = CinematicBarsController::OfLevel();
    return !bars || !bars->CurrentlyActive();
}

// In a stealth mission without an alarm nobody shoots, and no skill works.
static bool IsHiding() {
    // Uses the game controller unchecked, so call this only after IsOpenFight has returned true.
    Ref missions = GameController::Instance()->missionManager;
    const auto* mission = missions ? dynamic_cast<const Mission_Stealth*>(missions->currentMission.Get()) : nullptr;
    return mission && mission->IsActive() && mission->alarmState == Mission_Stealth::AlarmState::INACTIVE;
}

void FreedomWatch::Look() {
    if (!IsOpenFight()) return;
    const GameController& game = *GameController::Instance();
    Note("the players", "steering", !game.IsPlayerMotionEnabled());
    const bool isHiding = IsHiding();
    // Hiding passes false here, which erases the entry. The count therefore starts from zero when
    // the alarm goes off.
    Note("the squad", "fire", !isHiding && !game.IsShootingForWingmanAllowed());
    Note("the squad", "skills", !isHiding && !PilotSkill::globalSkillsToggle());
    Note("the enemies", "fire", !isHiding && !game.IsShootingForRestAllowed());
    Note("the enemies", "motion", !MotionHandler::IsMotionForRestAllowed());
    Note("the level", "its usual speed", VaskTime::gameplayAndFX.GetTimeScale() != 1 || GlobalController::Instance()->skipTimeScale != 1);
    // A pilot skipped for a hindrance keeps the counts from before, and they go on afterwards if
    // the freedom is still missing.
    for (const Wingman* pilot : WingmanManager::Instance()->GetGoodGuys(false, true)) {
        // An active hindrance may take any freedom from its pilot.
        if (pilot->hindrance && pilot->hindrance->active) continue;
        const std::string name = pilot->GetWingmanName();
        Note(name, "mortality", pilot->healthHandler->isImmortal());
        Note(name, "contacts", !pilot->colliderHandler->MayBeTouched());
        Note(name, "motion", !pilot->motionHandler->useBaseMotion());
        Note(name, "fire", pilot->shootingHandler->IsShootingBlocked() || pilot->shootingHandler->isBlockedFromExternal());
        Note(name, "dodging", pilot->dodgeAbility && !pilot->dodgeAbility->MayDodge());
        Note(name, "skills", pilot->pilotClass && pilot->pilotClass->skillsBlocked());
    }
}

// The map compares `loss` by its address, not its text. So each pair of owner and freedom must be
// noted from one place, with the same literal.
void FreedomWatch::Note(const std::string& who, const char* loss, bool isLost) {
    if (!isLost) {
        losses.erase({who, loss});
        return;
    }
    Loss& noted = losses[{who, loss}];
    if (noted.frames == 0) noted.since = engine::Time::frameCount;
    // Testing for equality logs an unbroken loss once. If it is first noted in frame 1000 and the
    // fight stays open, the count reaches 3600 in frame 4599, and the message names frame 1000.
    if (++noted.frames == longestLoss) engine::LogError("Nobody gives back what was taken in frame ", noted.since, " from ", who, ": ", loss);
}

} // namespace Vask
