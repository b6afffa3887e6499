/*
 * Lists the members of the records that move units, restrict them or change the state of pilots,
 * and brings the axis switches of a move record into line. Records that look alike in the lists,
 * such as EventData_BlockPlayer and EventData_BlockShooting, are told apart by their type only.
 * The header declares SkillLabel without its labels, so the definition is included here.
 */
#include "database/events/EventData_Units.h"

#include "core/types/SkillLabel.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(EventData_Move, EventData, movedObjType, wingman_Name, targetPosition, useAbsoluteCoordinates,
       useAbsoluteCoordinatesX, useAbsoluteCoordinatesY, pauseCamFocus, instantScaleFactor, keyFrames, facing,
       facingAngle, previousAltitude, useOwnSpeed, moveCenterX, moveCenterY, toleranceRadius, stayOnPosition,
       ignoreSlaves, removePreviousMotions, playAircraftSoundFx)
using PuppetActionElement = EventData_PuppetAction::PuppetActionElement;
// A step of a puppet action is a value inside puppetActionElements, not an event: void stands for
// its missing base, and it has no timing members from EventData.
FIELDS(PuppetActionElement, void, puppetActionID, actionDuration, actionValueMod, actionStartTime, actionState,
       actionStartPosition)
FIELDS(EventData_PuppetAction, EventData, puppetActionElements, puppetWingman, followLeader, relativeMotionActive)
FIELDS(EventData_BattleSimulation, EventData, keepHealthAtOne, isImmortal, targets, unBlockShooting, speedModifier,
       isRelative)
FIELDS(EventData_BlockPlayer, EventData, blockInput)
FIELDS(EventData_BlockShooting, EventData, blockInput)
FIELDS(EventData_BlockAction, EventData, blockMotion, blockShooting, blockDodge, blockSkills)
FIELDS(EventData_GodMode, EventData, immortalWingman, godModeOn, allWingmen, includeMissionObjects, stayAtOneHP)
FIELDS(EventData_WingmanSpawn, EventData, wingmanID, spawnPositionID, forced)
FIELDS(EventData_WingmanActivityToggle, EventData, wingmanName, changeMotion, toggleBaseMotion, teleportToPosition,
       useCameraAsReference, teleportPosition, denyRespawnIfDead, removeAllAutoPilotMotions, changeSkillUse,
       toggleSkills, changePlayerLiveCount)
FIELDS(EventData_WingmanHealthChange, EventData, name, percentChange, debuff, useDebuff)
FIELDS(EventData_WingmanHindrance, EventData, type, wingmanID, ongoingChange, waitForFinish, onlyVisual, forcedEnd,
       useDelay, delayValue)
FIELDS(EventData_NarcolepsyChangeArea, EventData, instant, leftBorderFactor, rightBorderFactor)
FIELDS(EventData_ExchangeLeader, EventData, wingmanName)
FIELDS(EventData_Shoot, EventData, shooterType, shooterWingman, shotsFired)
FIELDS(EventData_WingmanSkillTrigger, EventData, wingmanName, skillPriorityList, forced)
FIELDS(EventData_SkillToggle, EventData, skillsEnabled)
FIELDS(EventData_SkillUnlock, EventData, wingman, skillLabel, skillRank, manipulateSaveGame)
FIELDS(EventData_ConditionFlag, EventData, flagIndex)

bool EventData_Move::Validate() {
    // This only ever turns the axis switches on. With useAbsoluteCoordinates off, X true and Y
    // false stay as they are, so a move can be absolute along one axis alone. Clearing
    // useAbsoluteCoordinates later does not clear the two again.
    if (useAbsoluteCoordinates) useAbsoluteCoordinatesX = useAbsoluteCoordinatesY = true;
    return false;
}

} // namespace Vask
