/*
 * Carries out the timeline's orders to the squad. The events look up pilots through
 * WingmanManager, change them through their handlers and tell OnEventFinished how long they still
 * last. Two events hold something that has to be undone: the spawn can block the timeline, and the
 * hindrance event can listen for a hindrance's end. Both undo it in GiveBack, which clears its own
 * mark first, so that a second call does nothing.
 */
#include "level/events/wingmen/WingmanEvents.h"

#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/MotionHandler.h"
#include "motion/motions/AutopilotMotion.h"
#include "skills/debuffs/DebuffHandler.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotSkill.h"
#include "skills/pilot/PilotSystem.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/NarcolepsyHindrance.h"
#include "wingmen/hindrances/NarcolepsyMotion.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(Event_WingmanSpawn, LevelEvent)
FIELDS(Event_WingmanActivityToggle, LevelEvent)
FIELDS(Event_WingmanHealthChange, LevelEvent)
FIELDS(Event_WingmanHindrance, LevelEvent)
FIELDS(Event_NarcolepsyChangeArea, LevelEvent)
FIELDS(Event_WingmanSkillTrigger, LevelEvent)
FIELDS(Event_Shoot, LevelEvent)
FIELDS(Event_ExchangeLeader, LevelEvent)

// ---- coming and going

void Event_WingmanSpawn::Begin() {
    Ref game = GameController::Instance();
    // Asked for before the spawn, so that the early returns below still end the event after one
    // second.
    OnEventFinished(1);
    Wingman* wingman = WingmanManager::Instance()->SpawnWingman(WINGMAN_NAME(record->wingmanID), record->spawnPositionID, record->forced, false);
    if (!wingman) return;
    if (!wingman->isPlayer) wingman->ReviveThisWingman(false);      // SpawnWingman has already revived a player
    if (wingman->wingmanName != WINGMAN_NAME::DORRAN_QUILL && wingman->wingmanName != WINGMAN_NAME::VARRO_KETTEL) return;
    // Set together with the block, so that GiveBack releases only a block made by this event. For
    // other pilots it stays false, and the finish then leaves both the leader and the timeline
    // alone.
    startBlocking = true;
    game->levelExecutionManager->BlockExecution(true);
}

// Releases the timeline before the base class finishes the event.
void Event_WingmanSpawn::FinishEvent() {
    GiveBack();
    LevelEvent::FinishEvent();
}

void Event_WingmanSpawn::GiveBack() {
    if (!std::exchange(startBlocking, false)) return;
    WingmanManager::Instance()->ExchangeLeader(nullptr);
    GameController::Instance()->levelExecutionManager->BlockExecution(false);
}

void Event_WingmanActivityToggle::Begin() {
    if (Wingman* wingman = WingmanManager::Instance()->GetWingman(record->wingmanName, true)) {
        Toggle(*wingman);
        ChangeLives(*wingman);
    }
    // Also reached if the pilot was not found, so that a missing pilot cannot hold up the
    // timeline.
    OnEventFinished(0);
}

void Event_WingmanActivityToggle::Toggle(Wingman& wingman) const {
    if (record->changeMotion) wingman.motionHandler->SetUseBaseMotion(record->toggleBaseMotion);
    if (const Ref<Pilot>& pilot = wingman.pilotClass; pilot && record->changeSkillUse) {
        // The record says whether skills are allowed, the pilot stores whether they are blocked,
        // hence the negation. The next line asks the pilot, not the record, so skills are enabled
        // only if the pilot reports no block.
        pilot->SetSkillsBlocked(!record->toggleSkills);
        if (pilot->skillsBlocked()) pilot->DisableSkills();
        else pilot->EnableSkills();
    }
    if (record->teleportToPosition) {
        // The record's position is a factor for the extents of the chosen area: with extents of 8
        // by 5, {0.5, -1} gives {4, -5}.
        const engine::Bounds& area = record->useCameraAsReference ? CameraSystem::Instance()->gameCameraBounds : BattleArea::Instance()->battleAreaBounds;
        wingman.object->SetPosition(Vec3(record->teleportPosition * Vec2(area.extents), 0));
    }
    if (record->removeAllAutoPilotMotions) wingman.motionHandler->UnregisterAllBaseMotionOfType(typeid(AutopilotMotion));
}

void Event_WingmanActivityToggle::ChangeLives(Wingman& wingman) const {
    Ref wingmen = WingmanManager::Instance();
    // A denial wins over a respawn, and a pilot who is still flying is not queued.
    if (record->denyRespawnIfDead) wingmen->DenyRespawn(wingman.wingmanName);
    else if (wingman.alreadyDeadOrGone) wingmen->QueueForRespawn(wingman.wingmanName);

    // For a wingman who is not a player only the sign counts: -2 has the same effect as -1. For a
    // player the number is also added to the lives. A positive number ends OUT_OF_GAME, a negative
    // one sets it, and 0 leaves the state as it is.
    const int change = record->changePlayerLiveCount;
    if (change == 0) return;
    if (wingman.isPlayer) GameController::Instance()->availablePlayerLives += change;
    engine::LogInfo(change > 0 ? "End Aircraft State" : "Start Aircraft State");
    if (change > 0) wingman.EndAircraftState(AircraftStateType::OUT_OF_GAME);
    else wingman.SetAircraftState(AircraftStateType::OUT_OF_GAME, false);
}

void Event_ExchangeLeader::Begin() {
    engine::LogError("Not yet implemented");
    OnEventFinished(0);
}

// ---- health and hindrances

void Event_WingmanHealthChange::Begin() {
    // _MAX as the name matches each pilot in the list.
    for (Wingman* wingman : WingmanManager::Instance()->GetGoodGuys(false, false))
        if (record->name == WINGMAN_NAME::_MAX || record->name == wingman->wingmanName) ChangeWingmanHealth(*wingman);
    // The health has changed by now, but the event still lasts for its duration.
    OnEventFinished(record->eventDuration);
}

void Event_WingmanHealthChange::ChangeWingmanHealth(Wingman& wingman) const {
    if (wingman.isGhostified) return;           // a ghost has no health to change
    if (record->debuff) wingman.debuffHandler->ApplyDebuff(*record->debuff, Vec2(0), nullptr, Vec3(0), true);
    HealthHandler& health = *wingman.healthHandler;
    // Damage is a share of the current health, healing a share of the current maximum. With 100
    // points, -0.3 takes 30, while -1 takes min(99, 100) = 99 and leaves one. With 80 of 100
    // points, 0.5 heals min(20, 50) = 20, so the maximum is not exceeded.
    const float part = record->percentChange;
    if (part < 0) health.ForcedDamage(std::min(health.hp - 1, -health.hp * part), false);
    else health.Heal(std::min(health.currentMaxHp - health.hp, health.currentMaxHp * part), nullptr);
}

void Event_WingmanHindrance::Begin() {
    Ref wingmen = WingmanManager::Instance();
    if (record->onlyVisual && record->forcedEnd) {
        wingmen->EndHindranceVisual(record->type);
    } else if (record->onlyVisual) {
        wingmen->TriggerHindranceTypeVisuals(record->type);
    } else if (Hindrance* hindrance = wingmen->TriggerHindranceType(record->type, record->ongoingChange)) {
        // If the trigger has just switched the hindrance off, there is no end left to wait for.
        // The event then finishes at once instead of hanging.
        if (record->waitForFinish && hindrance->GetIsActive()) awaited = hindrance;
    }
    if (awaited) awaited->OnHindranceEnded.Add(this, &Event_WingmanHindrance::EndHindrance);
    else OnEventFinished(0);
}

// Stops listening before it finishes the event, so that a later end of the same hindrance does not
// finish it again.
void Event_WingmanHindrance::EndHindrance() {
    GiveBack();
    OnEventFinished(0);
}

void Event_WingmanHindrance::GiveBack() {
    if (const Ref<Hindrance> hindrance = std::exchange(awaited, nullptr)) hindrance->OnHindranceEnded.Remove(this, &Event_WingmanHindrance::EndHindrance);
}

void Event_NarcolepsyChangeArea::Begin() {
    for (const Wingman* wingman : WingmanManager::Instance()->GoodGuysWithHindrance(true)) {
        // The cast gives null for pilots with another kind of hindrance, and they are passed over.
        const auto sleep = wingman->hindrance.As<NarcolepsyHindrance>();
        if (sleep && sleep->narcolepsyMotion)
            sleep->narcolepsyMotion->ChangeSleepwalkingArea({record->leftBorderFactor, record->rightBorderFactor}, record->instant);
    }
    OnEventFinished(0);
}

// ---- skills and guns

void Event_WingmanSkillTrigger::Begin() {
    // Comes first because the pilot or the skill may be missing, and the event must end in these
    // cases too.
    OnEventFinished(0);
    const Pilot* pilot = PilotSystem::Instance()->GetPilot(record->wingmanName);
    if (!pilot) return;
    for (SkillLabel label : record->skillPriorityList) {
        PilotSkill* skill = pilot->GetSpecificSkill(label);
        if (!skill) continue;
        // The first skill found ends the search, whatever Trigger makes of it; later entries are
        // no substitute for a skill that does not start.
        skill->Trigger(record->forced);
        return;
    }
}

void Event_Shoot::Begin() {
    Wingman* shooter = WingmanManager::Instance()->GetWingman(record->shooterWingman, false);
    // With another shooter type nobody fires, but the event still finishes.
    if (shooter && record->shooterType == ShooterType::WINGMAN) shooter->weaponHandler->ShootAllWeapons(false);
    OnEventFinished(0);
}

} // namespace Vask
