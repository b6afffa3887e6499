/*
 * Holds the settings for the start and end of a level and for what enters or leaves its sky. Apart
 * from the boss record, which can clean itself up, the structs are pure data. Places are pairs of
 * numbers whose meaning can depend on a switch beside them, such as useAbsoluteCoordinates, so
 * read the two together.
 */
#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/LevelTypes.h"
#include "core/types/WorldTypes.h"
#include "database/events/EventData.h"

#include <string>
#include <vector>

namespace Vask {

// Events that begin or end a level, and bring or remove players, bosses and objects in the air.

class BossData;

struct EventData_LevelStart : EventData {
    TextKey headerTitle = "T_MENU_CAMPAIGN_CHAPTER";
    TextKey subHeaderTitle = "T_MENU_CAMPAIGN_EPISODE";
    int chapterNumber = 1;
    int episodeNumber = 1;
    bool defaultDuration = true;
    float secondLabelWaitingTime = 0.5f;
    bool showOnlyLabels = false;
    bool fadeOut = true;
    bool initialStart = true;
};

struct EventData_PreLevelEnd : EventData {
    bool fightGoesOn = false;           // the squad keeps its skills, and can still be hurt; all flying enemies die either way
};

struct EventData_LevelEnd : EventData {
    bool goToMenu = false;
};

struct EventData_PlayerSpawn : EventData {
    Vec2 startingPosition{0, -1};
    // By default the way from startingPosition leads from -1 to -0.25 in the second component, a
    // distance of 0.75, with the first staying at 0.
    Vec2 targetPosition{0, -0.25f};
    float speedMod = 1;
    // The count and the list of names are separate, and setting one does not change the other.
    // Check the size of the list, not this count, before reading from it.
    int wingmanCount = 0;
    std::vector<WINGMAN_NAME> wingmanName;
    bool playSpawnSound = true;
    bool useArmySound = false;
};

struct EventData_PlayerDespawn : EventData {
    Vec2 flyOutDirection{0, 1};
    float moveOutSpeedMod = 1;
};

struct EventData_Boss : EventData {
    Guid<BossData> bossDataDBItemID;
    Vec2 spawnPosition;
    bool useAbsoluteCoordinates = false;
    ALTITUDE_ENUM spawnAltitude = ALTITUDE_ENUM::MIDDLE;
    BossEventType bossEventType = BossEventType::Spawn;
    bool immediatePhaseSkip = false;
    int currentPhase = 1;
    float spawnAngle = 0;
    bool skipFlag = false;

    // Resets immediatePhaseSkip and skipFlag. The container's OnBeforeSerialize and
    // OnAfterDeserialize do not call it themselves.
    bool Validate() override;
};

struct EventData_AirObjectSpawn : EventData {
    bool spawnAtPlayer = false;
    bool parentAtWingman = false;
    WINGMAN_NAME parentWingman = WINGMAN_NAME::DORRAN_QUILL;
    Vec2 spawnPosition;
    std::string eventObjectName;
    int eventObjectAssetID = 0;
    std::string eventObjectPrefabIdentity;
    bool moveObject = false;
    bool moveWithBackground = false;
    Vec2 targetPosition;
    ALTITUDE_ENUM altitude = ALTITUDE_ENUM::MIDDLE;
    RelativeSorting altitudeSorting = RelativeSorting::TOP;
    Vec3 objectRotation;
    float objectScaleMod = 1;
    Color objectColor;
    bool autoDespawn = true;
    bool overwriteSorting = true;
    bool spawnAtFocusObject = false;
    FocusObjectType focusObject = FocusObjectType::MAP_OBJ;
    bool changeScale = false;
    float newScaleFactor = 1;
};

// Describes its object by the same kinds of value as EventData_AirObjectSpawn, a number and two
// strings, but holds them as its own copy. Changing the spawn record does not change this one.
struct EventData_AirObjectDespawn : EventData {
    int skyObjectAssetID = 0;
    std::string skyObjectPrefabIdentity;
    std::string skyObjectName;
    bool movingOut = false;
    Vec2 moveOutTarget;
};

} // namespace Vask
