/*
 * Lists the members of the records that begin and end levels and that bring or remove players,
 * bosses and objects, and cleans up the boss record. The two jobs are independent: the flags that
 * Validate resets are listed members like the others.
 */
#include "database/events/EventData_Stage.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(EventData_LevelStart, EventData, headerTitle, subHeaderTitle, chapterNumber, episodeNumber, defaultDuration,
       secondLabelWaitingTime, showOnlyLabels, fadeOut, initialStart)
FIELDS(EventData_PreLevelEnd, EventData, fightGoesOn)
FIELDS(EventData_LevelEnd, EventData, goToMenu)
FIELDS(EventData_PlayerSpawn, EventData, startingPosition, targetPosition, speedMod, wingmanCount, wingmanName,
       playSpawnSound, useArmySound)
FIELDS(EventData_PlayerDespawn, EventData, flyOutDirection, moveOutSpeedMod)
FIELDS(EventData_Boss, EventData, bossDataDBItemID, spawnPosition, useAbsoluteCoordinates, spawnAltitude, bossEventType,
       immediatePhaseSkip, currentPhase, spawnAngle, skipFlag)
FIELDS(EventData_AirObjectSpawn, EventData, spawnAtPlayer, parentAtWingman, parentWingman, spawnPosition,
       eventObjectName, eventObjectAssetID, eventObjectPrefabIdentity, moveObject, moveWithBackground, targetPosition,
       altitude, altitudeSorting, objectRotation, objectScaleMod, objectColor, autoDespawn, overwriteSorting,
       spawnAtFocusObject, focusObject, changeScale, newScaleFactor)
FIELDS(EventData_AirObjectDespawn, EventData, skyObjectAssetID, skyObjectPrefabIdentity, skyObjectName, movingOut,
       moveOutTarget)

bool EventData_Boss::Validate() {
    // Both flags go back to their defaults, while currentPhase and the other settings stay. A
    // record edited to currentPhase 3 with skipFlag on keeps the 3 and loses the flag.
    skipFlag = false;
    immediatePhaseSkip = false;
    // Does not tell whether a flag was changed; EventDataContainer::Validate passes the value on.
    return false;
}

} // namespace Vask
