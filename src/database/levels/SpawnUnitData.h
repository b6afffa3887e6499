#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/DatabaseTypes.h"
#include "core/types/EngineTypes.h"
#include "core/types/MotionTypes.h"
#include "core/types/UnitTypes.h"
#include "core/types/WorldTypes.h"
#include "database/levels/LevelBlockElement.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class Data;
class FieldReader;
}

namespace Vask {

class AircraftData;
class FlightPathData;
class LevelData;

/// A formation that flies in: which aircraft, where in the formation, along which path.
struct SpawnUnitData : ILevelBlockElement {
    struct TargetingInfo {
        bool useTargeting = false;
        WINGMAN_NAME priorityTarget = WINGMAN_NAME::DORRAN_QUILL;
        TargetInfoEnum targetEnum = TargetInfoEnum::RandomWithLeader;
    };
    /// Factors for the aircraft's own values; startShootDelayModifier and reloadModifier are seconds to add.
    struct Modifiers {
        float healthModifier = 1;
        float damageModifier = 1;
        float scorePointsModifier = 1;
        float startShootDelayModifier = 0;
        float speedModifier = 1;
        float medalsModifier = 1;
        float startScaleModifier = 1;
        float reloadModifier = 0;
    };

    bool newSpawnElement = true;
    Guid<AircraftData> aircraftDataID;
    std::vector<Guid<AircraftData>> aircraftDataIDs{""};    // the spawn IDs below are indices in this list
    ALTITUDE_ENUM altitudeEnum = ALTITUDE_ENUM::HIGH;
    FACTION isFaction = FACTION::ALLIES;
    Guid<LevelData> myLevelGUID;                            // the element's place in the content, here and in the next two
    int myBlockIndex = 0;
    int myElementIndex = 0;
    FACING facing = FACING::PATH;
    int facingAngle = 0;                                    // degrees
    float jumpPause = -1;                                   // seconds that Jumpers rest after teleporting; -1 for other aircraft
    EnrageType enrageType = EnrageType::NONE;
    float enrageTime = 10;
    float enrageMod = 1;
    bool moveFlightPath = true;
    float spawnOffsetVertical = 0;
    float spawnOffsetHorizontal = 0;
    std::string FlightAnchorObjectName;                     // name of the object on the map that a SPOT_CIRCLE formation circles
    // With `resetAfterSkip`, the formation begins its path anew after a skipped cutscene: `skipStartTime` seconds from the path's
    // start, or at the start for -1.
    float skipStartTime = -1;
    bool resetAfterSkip = false;
    bool isCutsceneGhost = false;
    bool alwaysAllowShooting = false;
    bool isCutsceneGhostOnTop = false;
    float distanceToTarget = 0;
    std::shared_ptr<TargetingInfo> targetInfo = std::make_shared<TargetingInfo>();
    // Each entry changes the speed: x is how many seconds that takes, y the new factor.
    std::shared_ptr<std::vector<Vec2>> speedOverTime = std::make_shared<std::vector<Vec2>>();
    Modifiers modifiers;
    Guid<FlightPathData> flightTypeDBItemID;
    std::string flightVariantID;
    FlightType flightType = FlightType::SPLINE;
    // The formation has 7 rows of 7 spots; row 6 is in front. Each of these four lists has an entry for every spot, at the index
    // row * 7 + place in the row. A list is empty if neither the record nor SetupDefaultFormationCanvas has filled it.
    std::vector<bool> formationCanvas;                      // whether an aircraft flies there
    std::vector<float> formationCanvasReloadMods;
    std::vector<float> formationCanvasShootingStartMods;
    std::vector<int> formationSpawnIDs;
    bool lockedFormation = true;                            // true: each row flies as one unit; false: each aircraft by itself
    bool lockRowColumn = true;
    float spaceBetweenPlanes = 1;
    float spaceBetweenSubformations = 1;
    int dropScore = 1;                                      // points towards the next power-up, shared out among the aircraft

    static constexpr int FORMATION_SIZE = 7;

    /// Returns how many aircraft have this spawn ID, or the number of all for -1.
    int GetAircraftCount(int index) const;
    /// Logs an error if `aircraftDataIDs` has no first ID, or an empty one. The message names the asker, such as "Formation".
    void CheckFirstID(std::string_view asker) const;
    /// Sets the formation to one aircraft, in the middle of the front row.
    void SetupDefaultFormationCanvas();
    /// Returns a copy that may be changed, for presets that are used repeatedly. `targetInfo` and `speedOverTime` stay
    /// shared. The place in the content and the values for getting enraged are reset.
    std::shared_ptr<SpawnUnitData> CloneMe() const;

    /// Called by the builder. Reads the formation, which authors draw as it flies, its nose up: `formation: [" 0 ", "1 1"]`.
    /// Each digit is an aircraft: its index in `aircraftDataIDs`.
    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);
};

} // namespace Vask
