/*
 * Holds the settings of events that steer the camera or change the flying altitude, as plain data
 * on top of EventData. The structs have no code of their own; a member that nobody sets keeps its
 * default. Other database objects are referred to by Guid, number or name and not by pointer, so
 * it is enough to declare their classes.
 */
#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/LevelTypes.h"
#include "core/types/WorldTypes.h"
#include "database/events/EventData.h"

#include <string>
#include <vector>

namespace Vask {

// Events that move the camera, or change the altitude of the squad or of a single unit.

class AircraftData;
class CutsceneData;

struct EventData_CamShake : EventData {
    SHAKE_STRENGTH shakeStrength = SHAKE_STRENGTH::WEAK;
};

// focusType says which kind of target is meant, while the members for other kinds stay in the
// record. A filled member therefore does not prove that it counts: wingmanID holds a pilot even in
// a fresh record, whose focusType is MAP_OBJ.
struct EventData_CamFocus : EventData {
    std::string focusObjectName;
    float focusDuration = 1;
    bool focusReturn = true;
    FocusObjectType focusType = FocusObjectType::MAP_OBJ;
    WINGMAN_NAME wingmanID = WINGMAN_NAME::DORRAN_QUILL;
    int cutsceneAssetID = 0;
    int actorID = 0;
    Guid<CutsceneData> cutsceneObjectIdentity;
    int skyObjectAssetID = 0;
    std::string skyObjectPrefabIdentity;
    std::string skyObjectName;
    Vec2 focusOffset;
    int focusIndex = 0;
    bool focusPermanentUnits = false;
    bool focusWithAnchor = false;
    int specificGroundUnitID = 0;
    bool enslaveBattleAreaToGameCameraPosition = false;
    bool forcedUpwards = false;
    Guid<AircraftData> specificAircraftID;
    int specificAircraftIndex = 0;
};

struct EventData_ActionCam : EventData {
    int previousActionStrength = -1;
    bool smooth = false;
    // X and Y are two separate lists, and the record does not force them to be equally long. Check
    // both sizes before reading them in step.
    std::vector<float> zoomFramesX;
    std::vector<float> zoomFramesY;
    float shiverSpeed = 1;
    float shiverMagnitude = 1;
    bool includeCamZoom = false;
};

struct EventData_CamZoom : EventData {
    float zoomFactor = 1.5f;
    bool zoomInAndOut = false;
    bool isAbsolute = false;
};

struct EventData_CamScroll : EventData {
    float speed = 2;
};

struct EventData_FreehandCam : EventData {
    struct FreehandCamPoint {
        float camPositionX = 0;
        float camPositionY = 0;
        // Kept per point, while freeHandSpeed is one value for the whole record: three fresh
        // points have 0.5 each.
        float camTimeToPreviousSpot = 0.5f;
    };

    std::vector<FreehandCamPoint> freeHandCamPoints;
    float freeHandSpeed = 10;
};

struct EventData_LayerChange : EventData {
    ALTITUDE_ENUM targetAltitudeEnum = ALTITUDE_ENUM::LOW;
    bool playerControls = false;
    bool includeCamera = true;
    bool fastChange = true;
    bool forcedHorizontalChange = false;
    bool adjustHorizontalPosition = false;
    HorizontalPosition newHorizontalPosition = HorizontalPosition::LEFT;
};

struct EventData_AltitudeChange : EventData {
    ToActorType modifiedObjType = ToActorType::WINGMAN;
    WINGMAN_NAME wingman_Name = WINGMAN_NAME::DORRAN_QUILL;
    ALTITUDE_ENUM targetAltitude = ALTITUDE_ENUM::HIGH;
    ALTITUDE_ENUM previousAltitude = ALTITUDE_ENUM::HIGH;
    float relativeDurationTillAltitudeChange = 0;
};

// Adds nothing to the base: the type alone tells which event it is.
struct EventData_UTurn : EventData {};

} // namespace Vask
