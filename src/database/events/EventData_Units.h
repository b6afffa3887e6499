/*
 * Holds the settings of events that act on units and pilots: moves, puppet actions, blocks,
 * immortality, health, hindrances and skills. The records share no state and differ in how they
 * name a pilot, some by WINGMAN_NAME and some by a plain number. A WINGMAN_NAME member starts at
 * one particular pilot, so a forgotten one looks the same as a deliberate choice.
 */
#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/LevelTypes.h"
#include "core/types/MotionTypes.h"
#include "core/types/WingmanTypes.h"
#include "core/types/WorldTypes.h"
#include "database/events/EventData.h"
#include "database/units/DebuffData.h"

#include <optional>
#include <string>
#include <vector>

namespace Vask {

enum class SkillLabel : std::int32_t;

// Events that move units, restrict what they can do, or affect the pilots.

struct PuppetMotion;

struct EventData_Move : EventData {
    MovedObjectType movedObjType = MovedObjectType::WINGMAN;
    WINGMAN_NAME wingman_Name = WINGMAN_NAME::DORRAN_QUILL;
    Vec2 targetPosition;
    // Stands for both axes, but in this record only Validate carries it over to X and Y. Code that
    // makes a record without calling Validate has to set the axis switches itself.
    bool useAbsoluteCoordinates = false;
    bool useAbsoluteCoordinatesX = false;
    bool useAbsoluteCoordinatesY = false;
    bool pauseCamFocus = false;
    float instantScaleFactor = 1;
    std::vector<Vec4> keyFrames;
    FACING facing = FACING::ANGLE;
    float facingAngle = 90;
    ALTITUDE_ENUM previousAltitude = ALTITUDE_ENUM::HIGH;
    bool useOwnSpeed = false;
    MoveCenter moveCenterX = MoveCenter::CAMERA;
    MoveCenter moveCenterY = MoveCenter::CAMERA;
    float toleranceRadius = 0;
    bool stayOnPosition = false;
    bool ignoreSlaves = false;
    bool removePreviousMotions = false;
    bool playAircraftSoundFx = false;

    bool Validate() override;
};

struct EventData_PuppetAction : EventData {
    struct PuppetActionElement {
        Guid<PuppetMotion> puppetActionID;
        float actionDuration = 0;
        // Starts at 0, not at 1 as speedModifier in EventData_BattleSimulation does, so set it for
        // each element.
        float actionValueMod = 0;
        float actionStartTime = 0;
        int actionState = 0;
        Vec3 actionStartPosition;
    };

    std::vector<PuppetActionElement> puppetActionElements;
    WINGMAN_NAME puppetWingman = WINGMAN_NAME::DORRAN_QUILL;
    bool followLeader = true;
    bool relativeMotionActive = false;
};

struct EventData_BattleSimulation : EventData {
    bool keepHealthAtOne = false;
    bool isImmortal = false;
    std::vector<Vec3> targets;
    bool unBlockShooting = true;
    float speedModifier = 1;
    bool isRelative = false;
};

// Has the same single member as EventData_BlockShooting. The text of the two records can be alike,
// so the stored type number decides which event is meant.
struct EventData_BlockPlayer : EventData {
    bool blockInput = true;
};

struct EventData_BlockShooting : EventData {
    bool blockInput = true;
};

struct EventData_BlockAction : EventData {
    // The four blocks all start on. To block nothing but dodging, the other three have to be set
    // to false.
    bool blockMotion = true;
    bool blockShooting = true;
    bool blockDodge = true;
    bool blockSkills = true;
};

struct EventData_GodMode : EventData {
    WINGMAN_NAME immortalWingman = WINGMAN_NAME::DORRAN_QUILL;
    bool godModeOn = true;
    bool allWingmen = false;
    bool includeMissionObjects = false;
    bool stayAtOneHP = false;
};

struct EventData_WingmanSpawn : EventData {
    // A number here, although wingmanID in EventData_CamFocus is a WINGMAN_NAME.
    int wingmanID = 0;
    int spawnPositionID = 0;
    bool forced = true;
};

struct EventData_WingmanActivityToggle : EventData {
    WINGMAN_NAME wingmanName = WINGMAN_NAME::DORRAN_QUILL;
    bool changeMotion = false;
    bool toggleBaseMotion = false;
    bool teleportToPosition = false;
    bool useCameraAsReference = false;
    Vec2 teleportPosition;
    bool denyRespawnIfDead = false;
    bool removeAllAutoPilotMotions = false;
    bool changeSkillUse = false;
    bool toggleSkills = true;
    int changePlayerLiveCount = 0;
};

struct EventData_WingmanHealthChange : EventData {
    WINGMAN_NAME name = WINGMAN_NAME::DORRAN_QUILL;
    float percentChange = 0;
    // Stored inside the record, which is why DebuffData.h is included and not just a declaration.
    // It is empty until set and independent of useDebuff: the flag can be true with no debuff
    // present, so test has_value before reading it.
    std::optional<DebuffData> debuff;
    bool useDebuff = false;
};

struct EventData_WingmanHindrance : EventData {
    HINDRANCE_TYPE type = HINDRANCE_TYPE::POISONED;
    int wingmanID = 0;
    float ongoingChange = 0;
    // Not the waitForFinished of the base, from which it differs by two letters. Both exist in
    // this record with opposite defaults, false here and true there, and setting one leaves the
    // other alone.
    bool waitForFinish = false;
    bool onlyVisual = false;
    bool forcedEnd = false;
    bool useDelay = false;
    float delayValue = 0;
};

struct EventData_NarcolepsyChangeArea : EventData {
    bool instant = false;
    // The defaults reach equally far to both sides of 0 and span 1 in all. Nothing here keeps the
    // left value below the right one.
    float leftBorderFactor = -0.5f;
    float rightBorderFactor = 0.5f;
};

struct EventData_ExchangeLeader : EventData {
    WINGMAN_NAME wingmanName = WINGMAN_NAME::DORRAN_QUILL;
};

struct EventData_Shoot : EventData {
    ShooterType shooterType = ShooterType::WINGMAN;
    WINGMAN_NAME shooterWingman = WINGMAN_NAME::DORRAN_QUILL;
    int shotsFired = 1;
};

struct EventData_WingmanSkillTrigger : EventData {
    WINGMAN_NAME wingmanName = WINGMAN_NAME::DORRAN_QUILL;
    // The vector keeps the order and any duplicates it is given, and is empty until set.
    std::vector<SkillLabel> skillPriorityList;
    bool forced = false;
};

struct EventData_SkillToggle : EventData {
    bool skillsEnabled = false;
};

struct EventData_SkillUnlock : EventData {
    WINGMAN_NAME wingman = WINGMAN_NAME::DORRAN_QUILL;
    // The braces make this 0 when unset, whether or not a label has that number.
    SkillLabel skillLabel{};
    int skillRank = 0;
    bool manipulateSaveGame = false;
};

struct EventData_ConditionFlag : EventData {
    // An unset index cannot be told from a chosen 0.
    int flagIndex = 0;
};

} // namespace Vask
