/*
 * Measures flight paths and picks variants from them. Points are linked by index, not by their
 * order in the vector: GetLength follows the links from point 0 and adds the loops, and
 * GetEstimatedFlightTime divides that length by a speed. The lookups return pointers into
 * startPoint, which become invalid when its vectors change.
 */
#include "database/FlightPathData.h"

#include "database/AircraftData.h"
#include "database/Database.h"
#include "database/SpawnUnitData.h"
#include "engine/base/Random.h"
#include "engine/object/Fields.h"

#include <numeric>

namespace Vask {

FIELDS(FlightPoint, void, position, controlPoint, incomingTangentPoint, outgoingTangentPoint, pauseDuration, jumpIndex,
       nextPathPointIndex, toNextPathPoint, toNextPathPointDistance, nextLoopPointIndex, toNextLoopPoint,
       toNextLoopPointDistance, totalLoopCount, closeLoop)
FIELDS(FlightVariant, void, name, flightData, id)
FIELDS(StartPoints, void, variant)
FIELDS(FlightPathData, DatabaseItem, startPoint, defaultVariantID, flightPathVariantIDs)

namespace {

constexpr int mostStepsOfALoop = 6666;

// The start value must be a float: with the integer 0, each partial sum would be cut, and 0.5 +
// 0.5 would give 0.
float SumUp(const std::vector<float>& values) { return std::accumulate(values.begin(), values.end(), 0.0f); }

/// From the point where a loop begins back to the one that it belongs to.
float LoopLength(const std::vector<FlightPoint>& points, std::size_t owner) {
    float length = SumUp(points[owner].toNextLoopPointDistance);
    auto at = std::size_t(points[owner].nextLoopPointIndex);
    // Ends at the owner or at an index out of range; a negative one becomes huge by the cast. The
    // step limit stops a chain that circles without meeting the owner.
    for (int step = 0; at != owner && at < points.size() && step < mostStepsOfALoop; ++step) {
        length += SumUp(points[at].toNextPathPointDistance);
        at = std::size_t(points[at].nextPathPointIndex);
    }
    return length;
}

} // namespace

float FlightVariant::GetLength(const std::vector<FlightPoint>& points) {
    float length = 0;
    std::vector<bool> passed(points.size());
    std::size_t at = 0;
    // Stops at a point already passed, so a closed path 0, 1, 2, 0 counts each leg once, including
    // the one back to 0.
    while (at < points.size() && !passed[at]) {
        passed[at] = true;
        auto next = std::size_t(points[at].nextPathPointIndex);
        if (next >= points.size()) break;
        // Loops are flown in addition to the leg onwards: 2 loops of 40 and a leg of 100 add 180.
        if (points[at].totalLoopCount > 0) length += float(points[at].totalLoopCount) * LoopLength(points, at);
        length += SumUp(points[at].toNextPathPointDistance);
        at = next;
    }
    return length;
}

// Reckons with the fastest aircraft of the spawn and never returns more than 30. With base speeds
// 10 and 20 and a modifier of 1.5, a length of 600 takes 20, while 1200 would take 40 and gives
// 30. One unknown aircraft makes the whole estimate 0.
float FlightVariant::GetEstimatedFlightTime(const SpawnUnitData& spawn, const std::vector<FlightPoint>& points) {
    float fastest = 0;
    for (const Guid<AircraftData>& id : spawn.aircraftDataIDs) {
        const AircraftData* aircraft = Database::FindItem(id);
        if (!aircraft) return 0;
        fastest = std::max(fastest, aircraft->baseSpeed);
    }
    const float speed = fastest * spawn.modifiers.speedModifier;
    return speed > 0 ? std::min(GetLength(points) / speed, 30.0f) : 0;
}

const FlightVariant* FlightPathData::GetFlightVariant(std::string_view id) const {
    for (const FlightVariant* variant : GetAllFlightVariants())
        if (variant->id == id) return variant;
    return nullptr;
}

const FlightVariant* FlightPathData::GetFlightVariant(int startPointIndex, int variantIndex) const {
    if (startPointIndex < 0 || startPointIndex >= int(startPoint.size())) return nullptr;
    const std::vector<FlightVariant>& variants = startPoint[std::size_t(startPointIndex)].variant;
    return variantIndex < 0 || variantIndex >= int(variants.size()) ? nullptr : &variants[std::size_t(variantIndex)];
}

std::vector<const FlightVariant*> FlightPathData::GetAllFlightVariants() const {
    std::vector<const FlightVariant*> all;
    for (const StartPoints& start : startPoint)
        for (const FlightVariant& variant : start.variant) all.push_back(&variant);
    return all;
}

std::vector<const FlightVariant*> FlightPathData::GetAllFlightVariantsForStartPoint(START_POINT entryPoint) const {
    std::vector<const FlightVariant*> all;
    // Throws std::out_of_range if there is no such start point, unlike the lookup by two indices,
    // which returns null.
    for (const FlightVariant& variant : startPoint.at(std::size_t(entryPoint)).variant) all.push_back(&variant);
    return all;
}

std::vector<const FlightVariant*> FlightPathData::UsableVariants() const {
    std::vector<const FlightVariant*> usable = GetAllFlightVariants();
    std::erase_if(usable, [](const FlightVariant* variant) { return !variant->IsUsable(); });
    return usable;
}

const FlightVariant* FlightPathData::GetAnyFlightVariant() const {
    const std::vector<const FlightVariant*> usable = UsableVariants();
    return usable.empty() ? nullptr : usable[std::size_t(engine::Random::Play().Int(0, int(usable.size())))];
}

// Returns the first usable variant in the order of the start points, or null. It leaves
// defaultVariantID unchanged.
const FlightVariant* FlightPathData::SetDefaultVariant() const {
    const std::vector<const FlightVariant*> usable = UsableVariants();
    return usable.empty() ? nullptr : usable.front();
}

std::unique_ptr<FlightPathData> FlightPathData::CopyData(bool identityCopy) const {
    auto copy = std::make_unique<FlightPathData>();
    if (identityCopy) copy->DBItemID = DBItemID;
    copy->DBItemName = DBItemName;
    copy->DBItemSubFolder = DBItemSubFolder;
    copy->defaultVariantID = defaultVariantID;
    copy->startPoint = startPoint;
    // Start points remain even when they lose all variants, so their indices still fit. Variant
    // indices can shift: if the first of two is unusable, the second has index 0 in the copy.
    for (StartPoints& start : copy->startPoint)
        std::erase_if(start.variant, [](const FlightVariant& variant) { return !variant.IsUsable(); });
    return copy;
}

} // namespace Vask
