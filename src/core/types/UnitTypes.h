#pragma once

#include "engine/object/Enum.h"

namespace Vask {

/// The side on which a unit fights.
ENUM(FACTION, ALLIES, AXIS, PLAYER, ATTACK_ALL, NONE)

/// The kind of unit that has hit, healed or died.
ENUM(UnitType, AIRCRAFT, WINGMAN, PLAYER, BOSS, GROUNDUNIT, WEAKSPOT, BOSSWEAPON, PROJECTILE, SPECIAL, UNKNOWN)

ENUM(ColliderType, PLAYER, AIRCRAFT, GROUND, PROJECTILE, BOMB, SENSOR_PLAYER, SPECIAL, SKILLOBJECT)

/// What flashes when a weak spot is hit: its weapons, its own object, or both. Child objects always flash with their parent, so
/// AnchorObject and AnchorObjectWithChildren do the same.
ENUM(HighlightTargets, Weapons, AnchorObject, Both, AnchorObjectWithChildren)

ENUM(HealInfoType, SKILL_REPAIR_INSTANT, SKILL_REPAIR_OVER_TIME)

ENUM(DeathType, EXPLOSION, CIRCLING, FALL_DOWN, ROTATING)

ENUM(GroundUnitEnemyType, SUBMARINE, FLAK, TANK, GUARDTOWER, MECH, SHIP)

/// Where a drone flies: near its host, below the host at the screen's lower edge, anywhere, or ahead of the leader.
ENUM(FollowStyle, CLOSE, SCREEN_BOTTOM, RANDOM, PUPPET_TO_LEADER)

/// When a drone shoots: together with a pilot, mostly the leader; by itself; or never.
ENUM(ShootingStyle, LINKED2LEADER, AUTO, NONE)

} // namespace Vask
