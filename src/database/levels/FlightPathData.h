#pragma once

#include "core/types/DatabaseTypes.h"
#include "database/DatabaseItem.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class Data;
class FieldReader;
}

namespace Vask {

struct SpawnUnitData;

/// A point of a flight path, with the curve from there to the next point.
struct FlightPoint {
    Vec2 position;
    Vec2 controlPoint;
    Vec2 incomingTangentPoint;
    Vec2 outgoingTangentPoint;
    float pauseDuration = 0;                    // seconds that the unit waits here
    int jumpIndex = -1;                         // the point to which enemies that teleport (Jumper) go from here; -1 for none
    int nextPathPointIndex = -1;                // -1 at the end of the path
    std::vector<Vec2> toNextPathPoint;          // points on the curve to the next point
    std::vector<float> toNextPathPointDistance; // distances between these points
    int nextLoopPointIndex = -1;                // where a loop leads back to; -1 for none
    std::vector<Vec2> toNextLoopPoint;
    std::vector<float> toNextLoopPointDistance;
    int totalLoopCount = 0;                     // times that the loop is flown before the path goes on
    Vec2 closeLoop;
};

/// One way to fly in from an entry point.
struct FlightVariant {
    std::string name;
    std::vector<FlightPoint> flightData;
    std::string id = DatabaseItem::GenerateDBItemID();

    bool IsUsable() const { return !flightData.empty(); }

    /// Returns the length that the path and its loops have at the highest altitude, in units. A path that never ends counts up to
    /// the end of its first round.
    static float GetLength(std::vector<FlightPoint> points);
    /// Returns the seconds that the fastest aircraft of a spawn needs for this path, 30 at most, or 0 if one of its
    /// aircraft is unknown.
    static float GetEstimatedFlightTime(const SpawnUnitData& spawn, const std::vector<FlightPoint>& points);
};

struct StartPoints {
    std::vector<FlightVariant> variant;
};

/// A flight path, with its variants for each of the 16 entry points around the screen.
class FlightPathData : public DatabaseItem {
public:
    std::array<StartPoints, 16> startPoint;     // indexed by START_POINT
    std::string defaultVariantID;
    std::vector<std::string> flightPathVariantIDs;
    // Names of variants on which formations must set their `facing`. The builder checks that, for the mirrored variants too.
    std::vector<std::string> needsFacing;

    /// Returns the variant with this ID or at this place, or null.
    const FlightVariant* GetFlightVariant(std::string_view id) const;
    const FlightVariant* GetFlightVariant(int startPointIndex, int variantIndex) const;
    /// Finds the place of one of this record's own variants. For others, returns false and sets both IDs to -1.
    bool GetIDsOfVariant(const FlightVariant& variant, int& startID, int& variantID) const;
    std::vector<const FlightVariant*> GetAllFlightVariants() const;
    std::vector<const FlightVariant*> GetAllFlightVariantsForStartPoint(START_POINT entryPoint) const;
    /// Returns a random usable variant, or null.
    const FlightVariant* GetAnyFlightVariant() const;
    /// Returns the first usable variant, or null.
    const FlightVariant* SetDefaultVariant() const;
    /// Returns a copy with the usable variants only. It has the same GUID if `identityCopy` is set, otherwise a new one.
    std::unique_ptr<FlightPathData> CopyData(bool identityCopy) const;

    /// Called by the builder. Makes variants from points that authors write, such as
    /// `ways: {Hook: [[-0.6, 0.3], [0, 0, 1.5], [0.6, 0.3]]}`. Here units rest for 1.5 seconds at the second point. [0, 0] is
    /// the middle of the battle area, 0.5 its right or upper edge. Adds the curves between the points, and the variant
    /// HookMirrored. From `[0, 0, jump]`, enemies that teleport (Jumper) do so to the next point. With `round` as the last
    /// entry, units fly in circles.
    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);

private:
    std::vector<const FlightVariant*> UsableVariants() const;
};

} // namespace Vask
