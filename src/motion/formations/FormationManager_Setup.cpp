/*
 * Builds a wave of enemy aircraft from its spawn record, and sets it up afresh when the wave is
 * used again. Initialize condenses the record into a Plan of speed, radius, row spacing, start and
 * scaled flight path, and gives up if there is no aircraft or no path. It then makes the
 * SubFormations on the first run, sets them one behind the other along the first flight direction
 * and hands them their motions. The Plan travels by reference, because MakeMotion also collects in
 * it the circling motions that SpreadOnCircle needs afterwards. ResetFormation takes the same
 * route with the rows and aircraft that already exist.
 */
#include "core/VaskMath.h"
#include "core/VaskUtil.h"
#include "core/constants/Motions.h"
#include "core/time/VaskTime.h"
#include "database/units/AircraftData.h"
#include "flow/game/GameController.h"
#include "motion/formations/FormationManager.h"
#include "motion/formations/FormationPreloader.h"
#include "motion/formations/SubFormation.h"
#include "motion/motions/CirclingMotions.h"
#include "motion/motions/FollowPlayerMotion.h"
#include "motion/motions/FollowSplineMotion.h"
#include "motion/motions/SimpleFlightMotions.h"
#include "units/aircraft/Aircraft.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "weapons/guns/ShootingHandler.h"
#include "world/camera/ALTITUDE.h"
#include "world/layers/LayerManager.h"

namespace Vask {

static constexpr std::size_t rowSize = SpawnUnitData::FORMATION_SIZE;
// A spaceBetweenSubformations of -1 or less would otherwise put all rows on one spot or reverse
// their order.
static constexpr float smallestSpacing = 0.01f;

// Runs for a new formation and again on each reset; an empty subFormations tells the two apart.
// MakeMotion reads altitude, isJumper and formationSpawnOrientation, so these must be stored
// before the rows are set up.
void FormationManager::Initialize(std::shared_ptr<SpawnUnitData> spawn, VaskTimeInformation* clock) {
    Initialize();
    spawnUnitData = std::move(spawn);
    spawnUnitData->CheckFirstID("Formation");
    timeRef = clock;
    altitude = ALTITUDE::GetAltitudeFromEnum(spawnUnitData->altitudeEnum);
    isJumper = spawnUnitData->jumpPause >= 0;
    enrageTimer = spawnUnitData->enrageTime;
    Plan plan;
    if (!MakePlan(plan)) return;
    formationSpawnOrientation = plan.orientation;
    rowSpacingSqr = plan.rowSpacing * plan.rowSpacing;
    fromSouth = plan.start.y <= 0;
    aircraftsEngineType = plan.firstAircraft->engineType;
    playsEngineSound = !plan.firstAircraft->playIdleSound;

    const bool isFirstTime = subFormations.empty();
    if (isFirstTime) MakeSubFormations();
    for (std::size_t i = 0; i < subFormations.size(); ++i)
        if (subFormations[i]) SetUpSubFormation(i, plan);
    distanceSpeedModifiers.assign(subFormations.size(), 1);
    SpreadOnCircle(plan);

    const std::vector<Aircraft*> aircraft = GetAircrafts();
    estimatedAircraftCount = int(aircraft.size());
    // A reset ends here: its aircraft have already received the leftover points, and
    // ResetFormation sorts them itself.
    if (!isFirstTime || aircraft.empty()) return;
    if (spawnUnitData->lockedFormation) Sort(true);
    // With a dropScore of 100 and 7 aircraft, 100 % 7 = 2 points go to the first one. The test for
    // empty above also rules out a division by zero.
    aircraft.front()->dropScorePoints += spawnUnitData->dropScore % estimatedAircraftCount;     // the rest after equal shares
}

// ---- values worked out from the records

bool FormationManager::MeasureAircraft(Plan& plan) const {
    Ref pool = AircraftPool::Instance();
    for (const auto& id : spawnUnitData->aircraftDataIDs) {
        const AircraftData* data = pool ? pool->TranslateAircraftID(id) : nullptr;
        if (!data) continue;
        // The slowest type sets the pace for all, so speeds of 3 and 2 give 2. The first match
        // takes its speed as it is, because there is nothing yet to compare it with.
        plan.speed = plan.firstAircraft ? std::min(plan.speed, data->baseSpeed) : data->baseSpeed;
        plan.radius = std::max(plan.radius, data->radius);
        if (!plan.firstAircraft) plan.firstAircraft = data;
    }
    return plan.firstAircraft;
}

// Uses the first two samples, from the loop if the point begins with one. With fewer than two
// samples, or if Normalize yields zero, it falls back to (0, 1), so that rows can still be lined
// up along it.
static Vec2 FirstDirection(const FlightPoint& point) {
    const bool beginsWithLoop = point.totalLoopCount >= 1 && point.toNextLoopPoint.size() >= 2;
    const std::vector<Vec2>& samples = beginsWithLoop ? point.toNextLoopPoint : point.toNextPathPoint;
    const Vec2 way = samples.size() >= 2 ? VaskMath::Normalize(samples[1] - samples[0]) : Vec2(0);
    return way == Vec2(0) ? Vec2(0, 1) : way;
}

bool FormationManager::MakePlan(Plan& plan) const {
    const SpawnUnitData& spawn = *spawnUnitData;
    std::vector<FlightPoint> path = FormationPreloader::GetFlightData(spawn);
    // What follows relies on this test: path.front() needs a point, and Initialize dereferences
    // plan.firstAircraft.
    if (!MeasureAircraft(plan) || path.empty()) {
        engine::LogError("A formation stays empty, because it has no ", path.empty() ? "flight path" : "aircraft");
        return false;
    }
    // Must come before the direction is taken, since a battle area that is not square bends
    // diagonals: (1, 1) times a size of (2, 1) becomes (2, 1).
    FormationPreloader::AdjustSplineToAltitude(path, altitude);
    // The gap is counted in aircraft diameters: scaleFactor 1, radius 0.5 and a space of 0.2 give
    // 2 * 0.5 * 1.2 = 1.2.
    plan.rowSpacing = std::max(2 * altitude->scaleFactor * plan.radius * (spawn.spaceBetweenSubformations + 1), smallestSpacing);
    plan.orientation = FirstDirection(path.front());
    // Row 0 starts rowSize spacings behind the path's first point and later rows lie further
    // forward. If rowSize were 5 and the spacing 1.2, row 0 would be 6 units behind and row 4
    // still 1.2, before the spawn offset is added.
    plan.start = path.front().position - plan.orientation * (float(rowSize) * plan.rowSpacing) +
                 Vec2(spawn.spawnOffsetHorizontal, spawn.spawnOffsetVertical);
    plan.flightPath = std::make_shared<const std::vector<FlightPoint>>(std::move(path));
    return true;
}

// ---- rows and singles

bool FormationManager::IsTaken(std::size_t subFormation) const {
    const auto& canvas = spawnUnitData->formationCanvas;
    const std::size_t size = spawnUnitData->lockedFormation ? rowSize : 1;
    for (std::size_t spot = subFormation * size; spot < std::min((subFormation + 1) * size, canvas.size()); ++spot)
        if (canvas[spot]) return true;
    return false;
}

// Makes a SubFormation for each row or, in a loose formation, for each aircraft. Empty rows at the rear get none.
void FormationManager::MakeSubFormations() {
    const bool isLocked = spawnUnitData->lockedFormation;
    // Entries without an object stay null rather than being removed, so that an index keeps
    // matching its place on the canvas. Users of the vector have to test each entry.
    subFormations.resize(isLocked ? rowSize : rowSize * rowSize);
    bool hasBegun = false;
    for (std::size_t i = 0; i < subFormations.size(); ++i) {
        // Once a locked formation has begun, its empty rows get an object too: if row 1 is the
        // first one taken, row 0 stays null and an empty row 2 does not.
        if (!IsTaken(i) && !(isLocked && hasBegun)) continue;
        hasBegun = true;
        subFormations[i] = engine::Instantiate(subFormationPrefab->object, object)->Get<SubFormation>();
        subFormations[i]->object->name = isLocked ? "Row" : "Single";
        subFormations[i]->Initialize();
    }
}

template<class T>
static T At(const std::vector<T>& canvas, std::size_t spot) { return spot < canvas.size() ? T(canvas[spot]) : T(); }

void FormationManager::SetUpSubFormation(std::size_t index, Plan& plan) {
    const SpawnUnitData& spawn = *spawnUnitData;
    SubFormation& part = *subFormations[index];
    // If rowSize were 5, single number 7 would get row 7 * 1 / 5 = 1 and, below, column 7 % 5 - 2
    // = 0, the middle. In a locked formation row equals index.
    const std::size_t size = spawn.lockedFormation ? rowSize : 1, row = index * size / rowSize;
    part.object->ResetLocalPose();
    part.altitude = altitude;
    // Speed and radius must be in place before part.Initialize, which derives the row's motion and
    // slot spacing from them.
    part.baseSpeed = plan.speed;
    part.baseRadius = plan.radius;
    part.blockLevelExecutionWhenActive = spawn.flightType == FlightType::SPOT_CIRCLE;

    const int column = spawn.lockedFormation ? 0 : int(index % rowSize) - int(rowSize / 2);
    SubFormationSetup setup{spawn, {}, timeRef, MakeMotion(part, column, plan), formationSpawnOrientation};
    for (std::size_t spot = index * size; spot < (index + 1) * size; ++spot)
        setup.slots.push_back({.isTaken = At(spawn.formationCanvas, spot),
                               .spawnID = At(spawn.formationSpawnIDs, spot),
                               .reloadMod = At(spawn.formationCanvasReloadMods, spot),
                               .shootingStartMod = At(spawn.formationCanvasShootingStartMods, spot)});
    part.Initialize(setup);
    part.object->SetLocalPosition(Vec3(plan.start + formationSpawnOrientation * (float(row) * plan.rowSpacing), 0));
    part.object->SetLocalScale(spawn.modifiers.startScaleModifier);
}

// Returns the motion of a row or, in a loose formation, of a single aircraft. `column` is the aircraft's place in its row,
// counted from the middle, and 0 for a whole row.
MotionHandler::Motion FormationManager::MakeMotion(SubFormation& moved, int column, Plan& plan) const {
    constexpr float chaseDuration = GameConstants::Motions::FOLLOW_DURATION;         // seconds
    const SpawnUnitData& spawn = *spawnUnitData;
    switch (spawn.flightType) {
        case FlightType::SPLINE: {
            // This is the heading turned clockwise by 90 degrees, so (0, 1) gives (1, 0) and
            // positive columns lie to the right. Each single thus gets its own sideways shift of
            // the shared path.
            const Vec2 aside = Vec2(formationSpawnOrientation.y, -formationSpawnOrientation.x) *
                               (2 * plan.firstAircraft->radius * altitude->scaleFactor * (spawn.spaceBetweenPlanes + 1) * float(column));
            const Vec2 offset = spawn.moveFlightPath ? Vec2(spawn.spawnOffsetHorizontal, spawn.spawnOffsetVertical) : Vec2(0);
            return std::make_shared<FollowSplineMotion>(
                &moved, spawn, plan.flightPath,
                FollowSplineMotion::Options{.isRelativeMotion = isJumper && !spawn.lockedFormation,
                                            .offset = offset + aside,
                                            .resetAfterSkip = spawn.resetAfterSkip,
                                            .skipResetStartTime = spawn.skipStartTime});
        }
        case FlightType::TARGET_PLAYER: return std::make_shared<FollowPlayerMotion>(&moved, spawn, chaseDuration);
        case FlightType::TARGET_TIL_DEATH: return std::make_shared<FollowPlayerMotion>(&moved, spawn, FollowPlayerMotion::untilDeath);
        case FlightType::DRIFT: return std::make_shared<DriftMotion>(&moved, spawn);
        case FlightType::SPOT_CIRCLE:
        case FlightType::SPOT_CIRCLE_NO_BLOCK:
            // Also kept in the plan, because the angles can be shared out only when the number of
            // circles is known.
            plan.circles.push_back(std::make_shared<SpotCircleMotion>(&moved, spawn.FlightAnchorObjectName,
                                                                      plan.rowSpacing * float(column) + spawn.spawnOffsetHorizontal));
            return plan.circles.back();
    }
    return nullptr;
}

// Spreads the aircraft evenly over the circle that they fly. They circle for ever, so the timeline must not wait until they are
// gone. With FlightType::SPOT_CIRCLE it still waits while they are in the battle area, which SubFormation sees to.
void FormationManager::SpreadOnCircle(const Plan& plan) {
    if (plan.circles.empty()) return;
    // Four circles get 0, 90, 180 and 270 degrees. In a locked formation each row has one circle,
    // so whole rows are spread.
    for (std::size_t i = 0; i < plan.circles.size(); ++i) plan.circles[i]->currentAngle = float(i) * 360 / float(plan.circles.size());
    Ref game = GameController::Instance();
    for (Aircraft* aircraft : GetAircrafts()) {
        aircraft->shootingHandler->forceBlockShooting = false;
        if (game && game->activeBattleParticipants)
            VaskUtil::AddUnique(game->activeBattleParticipants->ignoreForLevelExecution, Ref<IHasHealthHandler>(aircraft));
    }
}

// With `together` all aircraft get one drawing order, otherwise each gets its own.
void FormationManager::Sort(bool together) const {
    const SortingLayers layer = LayerManager::GetSortingLayerForALtitude(altitude);
    const std::vector<Aircraft*> aircraft = GetAircrafts();
    const std::vector<IHaveRenderer*> objects(aircraft.begin(), aircraft.end());
    if (together) LayerManager::Sort(objects, layer, false);
    for (Aircraft* each : aircraft) {
        if (!together) LayerManager::Sort(each, layer, false);
        if (each->isCutsceneGhostOnTop) LayerManager::SetSortingLayer(each, SortingLayers::BATTLEAREA_TOP, RelativeSorting::TOP, true);
    }
}

// ---- using the formation again

void FormationManager::ResetFormation(ALTITUDE* newAltitude) {
    // Initialize reads the altitude from the record, so the new one has to be written there first.
    spawnUnitData->altitudeEnum = ALTITUDE::GetEnumFromAltitude(newAltitude);
    // The rows let go of their aircraft but keep the references to them, so Initialize can take
    // the same ones back into their slots.
    for (const auto& row : subFormations)
        if (row) row->ReleaseAll();
    if (Ref pool = AircraftPool::Instance()) pool->Revive(false, GetAircrafts());
    Initialize(spawnUnitData, &VaskTime::gameplayAndFX);
    Sort(false);
}

} // namespace Vask
