/*
 * Puts the members of the camera and altitude records into field lists. Each entry gives the type,
 * its base and the member names; the timing members are not repeated, as EventData has a list of
 * its own. A member added to a struct does not appear here by itself.
 */
#include "database/events/EventData_Camera.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(EventData_CamShake, EventData, shakeStrength)
FIELDS(EventData_CamFocus, EventData, focusObjectName, focusDuration, focusReturn, focusType, wingmanID,
       cutsceneAssetID, actorID, cutsceneObjectIdentity, skyObjectAssetID, skyObjectPrefabIdentity, skyObjectName,
       focusOffset, focusIndex, focusPermanentUnits, focusWithAnchor, specificGroundUnitID,
       enslaveBattleAreaToGameCameraPosition, forcedUpwards, specificAircraftID, specificAircraftIndex)
FIELDS(EventData_ActionCam, EventData, previousActionStrength, smooth, zoomFramesX, zoomFramesY, shiverSpeed,
       shiverMagnitude, includeCamZoom)
FIELDS(EventData_CamZoom, EventData, zoomFactor, zoomInAndOut, isAbsolute)
FIELDS(EventData_CamScroll, EventData, speed)
using FreehandCamPoint = EventData_FreehandCam::FreehandCamPoint;
// The alias gives the nested type a one-word name for the macro. Its base is void, since a point
// is a plain value and not an event.
FIELDS(FreehandCamPoint, void, camPositionX, camPositionY, camTimeToPreviousSpot)
FIELDS(EventData_FreehandCam, EventData, freeHandCamPoints, freeHandSpeed)
FIELDS(EventData_LayerChange, EventData, targetAltitudeEnum, playerControls, includeCamera, fastChange,
       forcedHorizontalChange, adjustHorizontalPosition, newHorizontalPosition)
FIELDS(EventData_AltitudeChange, EventData, modifiedObjType, wingman_Name, targetAltitude, previousAltitude,
       relativeDurationTillAltitudeChange)
FIELDS(EventData_UTurn, EventData)

} // namespace Vask
