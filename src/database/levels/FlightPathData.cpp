/*
 * Answers questions about flight paths and builds them from points that authors write.
 * PrepareSource turns each valid entry of `ways` into two variants through MakeVariant, which
 * samples a smooth curve between neighbouring points and lets CloseRound bend a round path into a
 * loop. EntryPointOf picks the start point under which a variant is filed. The getters return
 * pointers into startPoint, so their results last only as long as the record and its lists stay
 * unchanged. GetLength follows the indices that link the points.
 */
#include "database/levels/FlightPathData.h"

#include "database/Database.h"
#include "database/levels/SpawnUnitData.h"
#include "database/units/AircraftData.h"
#include "engine/base/Random.h"
#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"
#include "motion/formations/FormationPreloader.h"
#include "world/camera/ALTITUDE.h"

#include <numeric>

namespace Vask {

FIELDS(FlightPoint, void, position, controlPoint, incomingTangentPoint, outgoingTangentPoint, pauseDuration, jumpIndex,
       nextPathPointIndex, toNextPathPoint, toNextPathPointDistance, nextLoopPointIndex, toNextLoopPoint,
       toNextLoopPointDistance, totalLoopCount, closeLoop)
FIELDS(FlightVariant, void, name, flightData, id)
FIELDS(StartPoints, void, variant)
FIELDS(FlightPathData, DatabaseItem, startPoint, defaultVariantID, flightPathVariantIDs, needsFacing)

namespace {

// Limits the walk in LoopLength. If point 5 loops back to 2, but 2 and 3 lead to each other, the
// walk never meets 5 again and would not end without this.
constexpr int mostStepsOfALoop = 6666;

float SumUp(const std::vector<float>& values) { return std::accumulate(values.begin(), values.end(), 0.0f); }

/// Returns the length of the loop that begins and ends at the point `owner`.
float LoopLength(const std::vector<FlightPoint>& points, std::size_t owner) {
    float length = SumUp(points[owner].toNextLoopPointDistance);
    // An index of -1 becomes the largest std::size_t here, so the check against the size also ends
    // the walk where a path ends.
    auto at = std::size_t(points[owner].nextLoopPointIndex);
    for (int step = 0; at != owner && at < points.size() && step < mostStepsOfALoop; ++step) {
        length += SumUp(points[at].toNextPathPointDistance);
        at = std::size_t(points[at].nextPathPointIndex);
    }
    return length;
}

} // namespace

// Follows nextPathPointIndex from point 0 until the path ends or meets a point it has passed. The
// parameter is a copy, so the adjustment to the altitude leaves the caller's points as they are.
float FlightVariant::GetLength(std::vector<FlightPoint> points) {
    FormationPreloader::AdjustSplineToAltitude(points, &ALTITUDE::HIGH);
    float length = 0;
    std::vector<bool> passed(points.size());
    std::size_t at = 0;
    while (at < points.size() && !passed[at]) {
        passed[at] = true;
        auto next = std::size_t(points[at].nextPathPointIndex);
        // This comes before the loops are counted, so loops at the last point add nothing, not
        // even the 10000 rounds from CloseRound.
        if (next >= points.size()) break;
        if (points[at].totalLoopCount > 0) length += float(points[at].totalLoopCount) * LoopLength(points, at);
        length += SumUp(points[at].toNextPathPointDistance);
        at = next;
    }
    return length;
}

// With base speeds 4 and 6 and a speed modifier of 0.5, the speed is 3: a path of 60 units takes
// 20 seconds, and one of 120 units gives 30 instead of 40. A spawn without aircraft, or a modifier
// of 0, gives 0 rather than a division by zero.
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

// Compares addresses, not IDs, so an equal copy of a variant is not found.
bool FlightPathData::GetIDsOfVariant(const FlightVariant& variant, int& startID, int& variantID) const {
    for (std::size_t start = 0; start < startPoint.size(); ++start) {
        const std::vector<FlightVariant>& variants = startPoint[start].variant;
        for (std::size_t i = 0; i < variants.size(); ++i) {
            if (&variants[i] != &variant) continue;
            startID = int(start);
            variantID = int(i);
            return true;
        }
    }
    startID = variantID = -1;
    return false;
}

std::vector<const FlightVariant*> FlightPathData::GetAllFlightVariants() const {
    std::vector<const FlightVariant*> all;
    for (const StartPoints& start : startPoint)
        for (const FlightVariant& variant : start.variant) all.push_back(&variant);
    return all;
}

std::vector<const FlightVariant*> FlightPathData::GetAllFlightVariantsForStartPoint(START_POINT entryPoint) const {
    std::vector<const FlightVariant*> all;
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

const FlightVariant* FlightPathData::SetDefaultVariant() const {
    const std::vector<const FlightVariant*> usable = UsableVariants();
    return usable.empty() ? nullptr : usable.front();
}

// Variants keep their own IDs, but removing empty ones moves later variants up, so indices from
// GetIDsOfVariant on this record may not fit the copy.
std::unique_ptr<FlightPathData> FlightPathData::CopyData(bool identityCopy) const {
    auto copy = std::make_unique<FlightPathData>();
    if (identityCopy) copy->DBItemID = DBItemID;
    copy->DBItemName = DBItemName;
    copy->DBItemSubFolder = DBItemSubFolder;
    copy->defaultVariantID = defaultVariantID;
    copy->startPoint = startPoint;
    for (StartPoints& start : copy->startPoint)
        std::erase_if(start.variant, [](const FlightVariant& variant) { return !variant.IsUsable(); });
    return copy;
}

// ---- flight paths that authors write as points

namespace {

// Points on the curve from one point of a path to the next. With fewer of them, the outer aircraft of a row that flies a bend
// would jerk in slow motion.
constexpr std::size_t samplesPerPoint = 256;

engine::Data ToData(Vec2 point) { return engine::Data::List{point.x, point.y}; }

/// Returns a place on the smooth curve between `points[from]` and the next. `part` goes from 0 to 1.
Vec2 OnCurve(const std::vector<Vec2>& points, std::size_t from, float part) {
    // Needs a point after `from`. At either end of the path, the end point stands in for the
    // missing neighbour.
    const std::size_t last = points.size() - 1;
    const Vec2 p0 = points[from > 0 ? from - 1 : 0], p1 = points[from], p2 = points[from + 1], p3 = points[std::min(from + 2, last)];
    // The direction at a point is half the way between its two neighbours, so the curves on both
    // sides of it meet without a corner.
    const Vec2 in = (p2 - p0) / 2.0f, out = (p3 - p1) / 2.0f;
    const float square = part * part, cube = square * part;
    // The weights of p1, in, p2 and out are 1, 0, 0, 0 at part 0 and 0, 0, 1, 0 at part 1, so the
    // curve passes through both points. At 0.5 they are 0.5, 0.125, 0.5 and -0.125.
    return p1 * (2 * cube - 3 * square + 1) + in * (cube - 2 * square + part) + p2 * (3 * square - 2 * cube) + out * (cube - square);
}

/// Returns the nearest START_POINT. These points lie on a square around the screen, five on each side.
std::size_t EntryPointOf(Vec2 position) {
    // Holds x for each entry; y is the negated value four entries further on. Entry 0 is (0, 2),
    // entry 4 is (-2, 0).
    constexpr int across[] = {0, -1, -2, -2, -2, -2, -2, -1, 0, 1, 2, 2, 2, 2, 2, 1};
    // Scales the larger coordinate to 2, so (-0.6, 0.3) becomes (-2, 1), which is entry 3. The
    // 0.01 avoids a division by zero in the middle.
    const Vec2 onSquare = position / std::max({std::abs(position.x), std::abs(position.y), 0.01f}) * 2.0f;
    const auto distance = [&](std::size_t entry) { return glm::distance(onSquare, Vec2(across[entry], -across[(entry + 4) % 16])); };
    std::size_t nearest = 0;
    for (std::size_t entry = 1; entry < std::size(across); ++entry)
        if (distance(entry) < distance(nearest)) nearest = entry;
    return nearest;
}

constexpr float jumpsOn = -1;       // stands in place of a point's pause if enemies teleport from that point to the next one

// The last sample lies at 255/256 of the way, as the next point itself is where the following
// stretch begins.
engine::Data::List Samples(const std::vector<Vec2>& points, std::size_t from) {
    engine::Data::List samples;
    for (std::size_t step = 0; step < samplesPerPoint; ++step) samples.push_back(ToData(OnCurve(points, from, float(step) / samplesPerPoint)));
    return samples;
}

/// Lets units fly in circles at the end of a path, for longer than any fight lasts. From the last point, the circle leads back
/// to the first of the points that lie within the battle area.
void CloseRound(engine::Data::List& flight, const std::vector<Vec2>& points) {
    constexpr int rounds = 10000;
    const auto isWithin = [](Vec2 point) { return std::max(std::abs(point.x), std::abs(point.y)) <= 0.5f; };
    // If no point lies within the area, find_if gives the end, and the remainder turns that into
    // 0: the whole path becomes the circle.
    const auto first = std::size_t(std::ranges::find_if(points, isWithin) - points.begin()) % points.size(), length = points.size() - first;
    const auto around = [&](std::size_t from) {
        std::vector<Vec2> stretch;
        // Takes the point before `from`, `from` itself and the two after it, around the circle.
        // With five points and `first` 1, the last point gives 3, 4, 1, 2. Adding `length` keeps
        // the unsigned sum from falling below 0.
        for (std::size_t i = 0; i < 4; ++i) stretch.push_back(points[first + (from - first + length + i - 1) % length]);
        return Samples(stretch, 1);
    };
    for (std::size_t i = first; i + 1 < points.size(); ++i) flight[i].Set("toNextPathPoint", around(i));
    if (first > 0) {        // the path from outside joins the circle without a corner
        const Vec2 before = points[first - 1], after = points[std::min(first + 1, points.size() - 1)];
        // The fourth point is made up so that the direction at points[first], half of fourth minus
        // `before`, is (after - points.back()) / 2, the same with which the circle leaves that
        // point.
        flight[first - 1].Set("toNextPathPoint", Samples({points[first > 1 ? first - 2 : 0], before, points[first], before + after - points.back()}, 1));
    }
    flight.back().Set("nextLoopPointIndex", int(first));
    flight.back().Set("toNextLoopPoint", around(points.size() - 1));
    flight.back().Set("totalLoopCount", rounds);
}

engine::Data MakeVariant(const std::string& name, const std::vector<Vec2>& points, const std::vector<float>& pauses, bool isRound) {
    engine::Data::List flight;
    for (std::size_t i = 0; i < points.size(); ++i) {
        engine::Data::Map point{{"position", ToData(points[i])}, {"pauseDuration", std::max(pauses[i], 0.0f)}};
        if (pauses[i] == jumpsOn) point.push_back({"jumpIndex", int(i + 1)});
        if (i + 1 < points.size()) {
            // Points beyond a jump do not bend the curve.
            std::size_t first = i, last = i + 1;
            while (first > 0 && pauses[first - 1] != jumpsOn) --first;
            while (last + 1 < points.size() && pauses[last] != jumpsOn) ++last;
            const std::vector<Vec2> stretch(&points[first], &points[last] + 1);
            point.push_back({"nextPathPointIndex", int(i + 1)});
            point.push_back({"toNextPathPoint", Samples(stretch, i - first)});
        }
        flight.emplace_back(std::move(point));
    }
    if (isRound) CloseRound(flight, points);
    return engine::Data::Map{{"name", name}, {"id", name}, {"flightData", std::move(flight)}};
}

} // namespace

void FlightPathData::PrepareSource(engine::Data& source, engine::FieldReader& reader) {
    const engine::Data* ways = source.Find("ways");
    if (!ways) return;
    // One list for each start point. Empty ones are kept below, so that positions still match the
    // indices of startPoint.
    std::array<engine::Data::List, std::tuple_size_v<decltype(startPoint)>> variants;
    for (const auto& [name, way] : ways->Members()) {
        std::vector<Vec2> points;
        std::vector<float> pauses;
        const bool isRound = way.IsList() && way.Count() > 0 && way.Items().back().Text() == "round";
        for (const engine::Data& point : std::span(way.Items()).first(way.Items().size() - isRound)) {
            const bool jumps = point.Count() == 3 && point.Items()[2].Text() == "jump";
            const auto numbers = std::ranges::count_if(point, &engine::Data::IsNumber);
            if (numbers < 2 || numbers + jumps != std::ssize(point.Items())) reader.Report(point, "a point is [x, y], [x, y, seconds of rest] or [x, y, jump]");
            else points.emplace_back(point.Items()[0].Float(), point.Items()[1].Float());
            // Each entry adds a pause, but only a valid one adds a point. Unequal sizes below
            // therefore mean a faulty entry, and the whole path is left out.
            pauses.push_back(jumps ? jumpsOn : point.Count() < 3 ? 0 : point.Items()[2].Float());
        }
        if (pauses.size() < 2) reader.Report(way, "a flight path needs two points at least");
        if (pauses.size() < 2 || points.size() != pauses.size()) continue;
        variants[EntryPointOf(points[0])].push_back(MakeVariant(name.Text(), points, pauses, isRound));
        // The first variant is finished by now, so the points can be mirrored in place. A start at
        // (-0.6, 0.3) is filed under entry 3, its mirror image under entry 13.
        for (Vec2& point : points) point.x = -point.x;
        variants[EntryPointOf(points[0])].push_back(MakeVariant(name.Text() + "Mirrored", points, pauses, isRound));
    }
    engine::Data::List starts;
    for (engine::Data::List& list : variants) starts.push_back(engine::Data::Map{{"variant", std::move(list)}});
    source.Remove("ways");
    source.Set("startPoint", std::move(starts));
}

} // namespace Vask
