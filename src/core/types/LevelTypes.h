#pragma once

#include "engine/object/Enum.h"

namespace Vask {

/// What the timeline waits for before the next block begins. AllSpawnsDequeued: no enemy aircraft is left at the players'
/// altitude. AllEventsDequeued: no event is running any more. AllDequeued: both, but a few enemies may be left if the last
/// element of the block allows that (`queueMaxAircrafts`).
ENUM(DelayCondition, AllDequeued, AllSpawnsDequeued, AllEventsDequeued, None)

ENUM(MissionSolvedType, THIS_MISSION, PREVIOUS_LEVEL_MISSION)

/// Conditions that a block of the timeline can have.
ENUM(BlockPrerequisites,
     HardwareCondition, MissionSolvedCondition, isSinglePlayer, WingmanIsDead, WingmanIsAlive, WingmanIsPlayer,
     HindranceTriggered, ConditionTriggered, AtLeastOneMorePlayerAlive, Difficulty, NotDifficulty, FlagSet)

ENUM(BossEventType, Spawn, NextPhase)

ENUM(ColorizeType, WINGMAN, ALL_WINGMEN, BOSS, ALL_WINGMEN_EXCEPT)

ENUM(ComicStripEventType, INITIALIZE, SET_STRIP, HIDE)

ENUM(DroneOnHostDeath, DO_NOTHING, DIE_ON_FIRST_DEATH, CHANGE_LIVING_PLAYER_HOST)

ENUM(DropSpawnType, BOSS_DROP, SPECIFIC_BAG)

/// What a position on the screen is measured from.
ENUM(MoveCenter, CAMERA, BATTLE_AREA)

ENUM(ShooterType, WINGMAN)

ENUM(HudType, BUTTONS, TOPDISPLAY, ALL)

ENUM(SnippetsCommands,
     INTRO, SWITCH_SMOOTH, SWITCH_TRANSITION, OUTRO, START_NO_INTRO, ONLY_INTRO, STING, SWITCH_HARD_CUT, END)

ENUM(RACECOMMAND, SPAWN, TOGGLE_SHOOTING, COUNT_FOR_MISSION, UPDATE_ALTITUDE, UPDATE_POSITION)

ENUM(TakeOverCommand, SPAWN, KILL, GHOSTIFY)

ENUM(TakeOverSpawnType, ENEMY, ARMYMEMBER)

ENUM(SpawnCondition, DEFAULT, SWAP)

ENUM(ControllerIndex, ALL, ONE, TWO, THREE, FOUR)

/// What the camera can look at.
ENUM(FocusObjectType,
     MAP_OBJ, SKY_OBJ, CUTSCENE_OBJ, PLAYER, WINGMAN, BOSS, BATTLE_AREA, SPAWN, GROUND_UNIT, MISSION_OBJ, COMIC_STRIP,
     ARMY, SPECIFIC_SPAWN)

ENUM(ToActorType, WINGMAN, BOSS, CUTSCENE_OBJECT)

ENUM(CUTSCENE_POSITION, SKY, BACKGROUND, TOP_OF_ALL)

ENUM(MovedObjectType, WINGMAN, BOSS, LEADER, MISSION_OBJ, ARMY)

} // namespace Vask
