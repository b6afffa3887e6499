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

/// A point of a flight path, with what was worked out for the way from there.
struct FlightPoint {
    Vec2 position;
    Vec2 controlPoint;
    Vec2 incomingTangentPoint;
    Vec2 outgoingTangentPoint;
    float pauseDuration = 0;                    // seconds that the unit waits here
    int jumpIndex = -1;                         // the point it jumps to
    int nextPathPointIndex = -1;                // outside the path: its end
    std::vector<Vec2> toNextPathPoint;          // samples of the way to the next point
    std::vector<float> toNextPathPointDistance; // the length of each step
    int nextLoopPointIndex = -1;                // where a loop goes back to
    std::vector<Vec2> toNextLoopPoint;
    std::vector<float> toNextLoopPointDistance;
    int totalLoopCount = 0;
    Vec2 closeLoop;
};

/// One way to fly in from an entry point.
struct FlightVariant {
    std::string name;
    std::vector<FlightPoint> flightData;
    std::string id = DatabaseItem::GenerateDBItemID();

    bool IsUsable() const { return !flightData.empty(); }

    /// The whole way with its loops, in units at the highest altitude. A path that leads back into itself ends there.
    static float GetLength(std::vector<FlightPoint> points);
    /// Seconds that the fastest aircraft of a spawn needs for it, 30 at most; 0 when one of them is not known.
    static float GetEstimatedFlightTime(const SpawnUnitData& spawn, const std::vector<FlightPoint>& points);
};

struct StartPoints {
    std::vector<FlightVariant> variant;
};

/// A flight path, with its variants for each of the 16 entry points around the screen.
class FlightPathData : public DatabaseItem {
public:
    std::array<StartPoints, 16> startPoint;     // by START_POINT
    std::string defaultVariantID;
    std::vector<std::string> flightPathVariantIDs;
    std::vector<std::string> needsFacing;       // ways on which a wave has to say where it looks; the packer asks for it

    /// By its id, or by its place. Null when there is none.
    const FlightVariant* GetFlightVariant(std::string_view id) const;
    const FlightVariant* GetFlightVariant(int startPointIndex, int variantIndex) const;
    /// The place of this very variant; -1 and -1 when it is not one of ours.
    bool GetIDsOfVariant(const FlightVariant& variant, int& startID, int& variantID) const;
    std::vector<const FlightVariant*> GetAllFlightVariants() const;
    std::vector<const FlightVariant*> GetAllFlightVariantsForStartPoint(START_POINT entryPoint) const;
    /// A usable one, by chance.
    const FlightVariant* GetAnyFlightVariant() const;
    /// The first usable one.
    const FlightVariant* SetDefaultVariant() const;
    /// A copy of the usable variants, with their ids, and with the record's own GUID or a new one.
    std::unique_ptr<FlightPathData> CopyData(bool identityCopy) const;

    /// Authors name ways and some points that each leads through, in parts of the battle area from its middle:
    /// `ways: {Hook: [[-0.6, 0.3], [0, 0, 1.5], [0.6, 0.3]]}` with 1.5 seconds of rest in the middle. The curve between them
    /// follows, and so does HookMirrored. From `[0, 0, jump]` a jumper leaps to the next point.
    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);

private:
    std::vector<const FlightVariant*> UsableVariants() const;
};

} // namespace Vask
