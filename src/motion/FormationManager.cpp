/*
 * Builds a group of aircraft from a spawn record, sets it flying and watches over it. Initialize
 * lays out a square grid of places, sets up the SubFormations on it, and can run again on the same
 * ones. The list subFormations has one entry per row if the formation is locked, else one per
 * place, and null entries keep the index meaningful. ToggleFormationActivity switches the group on
 * and off. Tick keeps locked rows apart, reports the first entry into the battle area, runs the
 * enrage checks after that, and switches the group off when no aircraft is active.
 */
#include "motion/FormationManager.h"

#include "audio/SoundFxHandler.h"
#include "core/GameController.h"
#include "core/UpdateManager.h"
#include "core/VaskMath.h"
#include "core/VaskTime.h"
#include "database/AircraftData.h"
#include "database/SpawnUnitData.h"
#include "motion/FollowPlayerMotion.h"
#include "motion/FormationPreloader.h"
#include "motion/SimpleFlightMotions.h"
#include "motion/SpotCircleMotion.h"
#include "skills/PilotSystem.h"
#include "units/ActiveBattleParticipants.h"
#include "units/Aircraft.h"
#include "units/AircraftPool.h"
#include "weapons/ShootingHandler.h"
#include "weapons/WeaponHandler.h"
#include "world/ALTITUDE.h"
#include "world/BattleArea.h"
#include "world/LayerManager.h"

namespace Vask {

FIELDS(FormationManager, VaskModularUnit, subFormationPrefab)

// ---- set-up

void FormationManager::Initialize(const std::shared_ptr<SpawnUnitData>& spawn, VaskTimeInformation* clock) {
    Initialize();
    spawnUnitData = spawn;
    timeRef = clock;
    altitude = ALTITUDE::GetAltitudeFromEnum(spawn->altitudeEnum);
    enrageTimer = spawn->enrageTime;

    Ref pool = AircraftPool::Instance();
    formationSpeed = 666;
    formationRadius = 0;
    for (const auto& id : spawn->aircraftDataIDs) {
        AircraftData* data = pool ? pool->TranslateAircraftID(id) : nullptr;
        if (!data) continue;
        if (!thisAircraftData) thisAircraftData = data;
        formationSpeed = std::min(formationSpeed, data->baseSpeed);
        formationRadius = std::max(formationRadius, data->radius);
    }
    flightData = FormationPreloader::GetFlightData(*spawn);
    if (!thisAircraftData || !flightData) {
        engine::LogError("A formation has no aircraft or no flight path: ", *object);
        return;                                 // it stays empty, and in its place among the others
    }

    const FlightPoint& start = flightData->front();
    // The first stretch of the path gives the direction: the loop's when the start point loops,
    // else the normal one. A direction takes two points; with fewer the formation points up.
    const std::vector<Vec2>& way = start.totalLoopCount >= 1 && start.toNextLoopPoint.size() > 1 ? start.toNextLoopPoint : start.toNextPathPoint;
    formationSpawnOrientation = way.size() > 1 ? VaskMath::Normalize(way[1] - way[0]) : Vec2(0, 1);
    // One scaled diameter of the widest aircraft, plus a gap counted in diameters: scale 1, radius
    // 1.5 and a space of 0.5 give 2 * 1.5 * 1.5 = 4.5.
    rowSpacing = 2 * altitude->scaleFactor * formationRadius * (spawn->spaceBetweenSubformations + 1);
    // Row 0 is the rearmost. With 5 rows, and offsets aside, it begins five spacings behind the
    // start point, and row 4 still one behind it.
    const Vec2 first = start.position - formationSpawnOrientation * (float(rows) * rowSpacing) +
                       Vec2(spawn->spawnOffsetHorizontal, spawn->spawnOffsetVertical);
    fromSouth = first.y <= 0;

    if (subFormations.empty()) MakeSubFormations();
    else for (SubFormation* formation : GetSubFormations()) formation->object->ResetLocalPose();
    // SetUpRow refills this list through MakeMotion, so it is emptied before the loop and spread
    // after it; old motions would otherwise take up part of the round.
    circles.clear();
    for (int row = 0; row < rows; ++row) SetUpRow(row, first + formationSpawnOrientation * (float(row) * rowSpacing));
    SpreadCircles();

    const std::vector<Aircraft*> aircraft = GetAircrafts();
    estimatedAircraftCount = int(aircraft.size());
    // Only the first build comes in here, because ResetFormation runs this method again on the
    // same aircraft and the points would add up. They are the remainder of an even split: 100 over
    // 7 aircraft leaves 2 for the first one.
    if (!std::exchange(isBuilt, true)) {
        if (spawn->lockedFormation) SortAircraft(true);
        if (!aircraft.empty()) aircraft.front()->dropScorePoints += spawn->dropScore % int(aircraft.size());
    }
    // KeepSpacing divides by these and looks them up by row, hence one for each entry and a start
    // at 1.
    previousSpeedModifier.assign(subFormations.size(), 1);
}

// The canvas is one flat list, row after row: with 5 rows, row 2 and column 3 are entry 13. Places
// beyond the end of a short canvas count as empty.
bool FormationManager::HasAircraft(int row, int column) const {
    const std::size_t spot = std::size_t(row * rows + column);
    return spot < spawnUnitData->formationCanvas.size() && spawnUnitData->formationCanvas[spot];
}

bool FormationManager::RowHasAircraft(int row) const {
    for (int column = 0; column < rows; ++column)
        if (HasAircraft(row, column)) return true;
    return false;
}

// Each list may be shorter than the canvas; what it lacks reads as 0.
SubFormationSetup::Slot FormationManager::SlotOf(int row, int column) const {
    const std::size_t spot = std::size_t(row * rows + column);
    const auto at = [spot](const auto& list) { return spot < list.size() ? list[spot] : 0; };
    return {HasAircraft(row, column), at(spawnUnitData->formationSpawnIDs), at(spawnUnitData->formationCanvasReloadMods),
            at(spawnUnitData->formationCanvasShootingStartMods)};
}

// Behind the first row that is taken, empty rows keep their places.
void FormationManager::MakeSubFormations() {
    const bool locked = spawnUnitData->lockedFormation;
    const auto make = [this] {
        SceneObject* made = subFormationPrefab ? engine::Instantiate(subFormationPrefab.Get(), object) : SceneObject::Make("Row", object);
        return made->GetOrAdd<SubFormation>();
    };
    bool hasBegun = false;
    for (int row = 0; row < rows; ++row) {
        hasBegun |= RowHasAircraft(row);
        if (locked) {
            subFormations.push_back(hasBegun ? make() : nullptr);
            continue;
        }
        // Here each taken place gets its own SubFormation and the others get null, so that
        // SetUpRow finds it again at row * rows + column.
        for (int column = 0; column < rows; ++column) subFormations.push_back(HasAircraft(row, column) ? make() : nullptr);
    }
}

// A locked row shares one motion with no side offset. Otherwise each taken place has its own, and
// its column is worked into the motion, while the starting place is the same for the whole row.
void FormationManager::SetUpRow(int row, Vec2 place) {
    const float ownRadius = spawnUnitData->spawnOffsetHorizontal;       // of those that circle
    if (spawnUnitData->lockedFormation) {
        SubFormation* formation = subFormations[std::size_t(row)].Get();
        if (!formation) return;
        std::vector<SubFormationSetup::Slot> slots;
        for (int column = 0; column < rows; ++column) slots.push_back(SlotOf(row, column));
        SetUp(*formation, std::move(slots), MakeMotion(*formation, Vec2(0), ownRadius), place);
        return;
    }
    // The right-hand side of the flight direction: flying up, (0, 1), gives (1, 0).
    const Vec2 side{formationSpawnOrientation.y, -formationSpawnOrientation.x};
    const float spacing = 2 * thisAircraftData->radius * altitude->scaleFactor * (spawnUnitData->spaceBetweenPlanes + 1);
    for (int column = 0; column < rows; ++column) {
        SubFormation* formation = subFormations[std::size_t(row * rows + column)].Get();
        // The halving is in whole numbers: with 5 rows the columns run from -2 to 2. This shifts a
        // path sideways, and makes the radius of circling ones grow by one rowSpacing per column.
        const float fromMiddle = float(column - rows / 2);
        if (formation)
            SetUp(*formation, {SlotOf(row, column)}, MakeMotion(*formation, side * (spacing * fromMiddle), rowSpacing * fromMiddle + ownRadius), place);
    }
}

MotionHandler::Motion FormationManager::MakeMotion(SubFormation& moved, Vec2 lateralOffset, float circleRadius) {
    constexpr float followDuration = 10;        // seconds
    const SpawnUnitData& spawn = *spawnUnitData;
    moved.Initialize();
    moved.altitude = altitude;
    moved.timeRef = timeRef;
    switch (spawn.flightType) {
        case FlightType::SPLINE: {
            const Vec2 offset = spawn.moveFlightPath ? Vec2(spawn.spawnOffsetHorizontal, spawn.spawnOffsetVertical) : Vec2(0);
            return std::make_shared<FollowSplineMotion>(
                &moved, spawn, flightData,
                FollowSplineMotion::Options{.isRelativeMotion = !spawn.lockedFormation && isJumper(),
                                            .offset = offset + lateralOffset,
                                            .resetAfterSkip = spawn.resetAfterSkip,
                                            .skipResetStartTime = spawn.skipStartTime});
        }
        case FlightType::TARGET_PLAYER: return std::make_shared<FollowPlayerMotion>(&moved, spawn, followDuration);
        case FlightType::TARGET_TIL_DEATH: return std::make_shared<FollowPlayerMotion>(&moved, spawn, FollowPlayerMotion::forEver);
        case FlightType::DRIFT: return std::make_shared<DriftMotion>(&moved, spawn);
        case FlightType::SPOT_CIRCLE:
        case FlightType::SPOT_CIRCLE_NO_BLOCK:
            moved.blockLevelExecutionWhenActive = spawn.flightType == FlightType::SPOT_CIRCLE;
            // The list and the caller share the same motion object, which is how SpreadCircles can
            // still set its angle.
            return circles.emplace_back(std::make_shared<SpotCircleMotion>(&moved, spawn.FlightAnchorObjectName, circleRadius));
    }
    return nullptr;
}

void FormationManager::SetUp(SubFormation& formation, std::vector<SubFormationSetup::Slot> slots, MotionHandler::Motion motion, Vec2 place) {
    formation.baseSpeed = formationSpeed;
    formation.baseRadius = formationRadius;
    formation.object->SetLocalPosition(Vec3(place, 0));
    formation.Initialize({.spawnUnitData = *spawnUnitData,
                          .slots = std::move(slots),
                          .timeRef = timeRef,
                          .motion = std::move(motion),
                          .spawnOrientation = formationSpawnOrientation});
    formation.object->SetLocalScale(spawnUnitData->modifiers.startScaleModifier);
}

// Those that circle share the round evenly, and the timeline does not wait for them.
void FormationManager::SpreadCircles() {
    // Four of them start at 0, 90, 180 and 270 degrees.
    for (std::size_t i = 0; i < circles.size(); ++i) circles[i]->currentAngle = 360 * float(i) / float(circles.size());
    Ref game = GameController::Instance();
    if (circles.empty() || !game || !game->activeBattleParticipants) return;
    for (Aircraft* aircraft : GetAircrafts()) {
        game->activeBattleParticipants->ignoreForLevelExecution.push_back(aircraft);
        aircraft->shootingHandler->forceBlockShooting = false;
    }
}

// Together they are sorted as one list, otherwise each on its own. The top layer is set after the
// sorting, so that it has the last word.
void FormationManager::SortAircraft(bool together) {
    const std::vector<Aircraft*> aircraft = GetAircrafts();
    std::vector<IHaveRenderer*> sorted(aircraft.begin(), aircraft.end());
    const SortingLayers layer = LayerManager::GetSortingLayerForALtitude(altitude);
    if (together) LayerManager::Sort(sorted, layer, false);
    for (IHaveRenderer* one : sorted) {
        if (!together) LayerManager::Sort(one, layer, false);
        if (spawnUnitData->isCutsceneGhostOnTop) LayerManager::SetSortingLayer(one, SortingLayers::BATTLEAREA_TOP, RelativeSorting::TOP, true);
    }
}

// The altitude goes into the shared record first, since Initialize reads it from there; whoever
// else holds the record sees the change. The sorting is done here because Initialize sorts only on
// the first build.
void FormationManager::ResetFormation(ALTITUDE* newAltitude) {
    spawnUnitData->altitudeEnum = ALTITUDE::GetEnumFromAltitude(newAltitude);
    if (Ref pool = AircraftPool::Instance()) pool->Revive(true, GetAircrafts());
    Initialize(spawnUnitData, timeRef);
    SortAircraft(false);
}

// ---- on and off

void FormationManager::ToggleFormationActivity(bool enabled, bool registerFormation) {
    object->SetActive(enabled);
    Ref updates = UpdateManager::Instance();
    for (SubFormation* formation : GetSubFormations()) {
        formation->motionHandler->SetEnabled(enabled);
        formation->enteredBattleArea = false;
        formation->StopShooting();
        if (updates && enabled) updates->StartUpdating(formation->motionHandler->updateListNode);
        else if (updates) updates->StopUpdating(formation->motionHandler->updateListNode);
    }
    Ref game = GameController::Instance();
    for (Aircraft* aircraft : GetAircrafts()) {
        if (enabled && registerFormation && game && game->activeBattleParticipants) game->activeBattleParticipants->Register(aircraft, false);
        aircraft->SetGotActivated(enabled);
        aircraft->motionHandler->useRelativeMotion = enabled;
        if (enabled) aircraft->enteredBattleArea = false;
    }
    if (enabled) {
        // Makes Tick report the next entry again, and holds the enrage checks back until then.
        notYetEnteredBattleArea = true;
        PlaySounds(thisAircraftData && !thisAircraftData->playIdleSound);
    }
    const Vec3 position = object->Position();
    object->SetPosition({position.x, position.y, enabled ? 0 : -666});
    CountFromSouth(enabled && fromSouth);
}

// Pass true only if there is aircraft data, which is read below without a check.
void FormationManager::PlaySounds(bool isFlyBy) {
    Ref sounds = SoundFxHandler::Instance();
    if (!sounds || !isFlyBy) return;            // others play the sound of their engines themselves
    for (SubFormation* formation : GetSubFormations())
        if (formation->motionHandler->GetSpeed() > 0) sounds->PlayFormationSound(formation->object, thisAircraftData->engineType);
}

void FormationManager::CountFromSouth(bool isActive) {
    Ref pilots = PilotSystem::Instance();
    // The flag remembers what PilotSystem was last told, so that switching on twice does not count
    // the group twice.
    if (isActive == countsFromSouth || !pilots) return;
    countsFromSouth = isActive;
    pilots->SetEnemiesComingFromSouth(isActive);
}

// Moves the group back, against its flight direction, by half the difference of the diagonals: 50
// against 40 gives 5. If the player's area is the smaller one, nothing moves. Each call adds to
// the last, as it starts from the present position.
void FormationManager::AdjustSpawnPosition(const ALTITUDE* playerAltitude) {
    Ref battleArea = BattleArea::Instance();
    if (!battleArea) return;
    const float larger = glm::length(battleArea->GetCorrespondingBattleAreaSize(playerAltitude)) -
                         glm::length(battleArea->GetCorrespondingBattleAreaSize(altitude));
    for (SubFormation* formation : GetSubFormations())
        formation->object->SetLocalPosition(formation->object->LocalPosition() -
                                            Vec3(formationSpawnOrientation * (0.5f * std::max(larger, 0.0f)), 0));
}

std::vector<SubFormation*> FormationManager::GetSubFormations() const {
    std::vector<SubFormation*> present;
    for (const auto& formation : subFormations)
        if (formation) present.push_back(formation.Get());
    return present;
}

std::vector<Aircraft*> FormationManager::GetAircrafts() const {
    std::vector<Aircraft*> all;
    for (SubFormation* formation : GetSubFormations())
        for (Aircraft* aircraft : formation->GetAircrafts()) all.push_back(aircraft);
    return all;
}

bool FormationManager::isJumper() const { return spawnUnitData && spawnUnitData->jumpPause >= 0; }

// ---- every frame

void FormationManager::Tick() {
    if (!spawnUnitData) return;
    bool hasAircraft = false;
    for (std::size_t i = subFormations.size(); i-- > 0;) {
        SubFormation* formation = subFormations[i].Get();
        if (!formation) continue;
        if (spawnUnitData->lockedFormation && !isJumper()) KeepSpacing(i);
        hasAircraft |= formation->StillAircraftsActive();
    }
    if (notYetEnteredBattleArea) {
        for (const auto& formation : subFormations) {
            if (!formation || !formation->enteredBattleArea) continue;
            notYetEnteredBattleArea = false;
            onFirstSubformationEnteredBattleArea(formation.Get());
            break;
        }
    }
    if (!hasAircraft) ToggleFormationActivity(false, true);
    else if (!notYetEnteredBattleArea) CheckEnrage();
}

// A row that lags behind the one ahead of it speeds up, one that closes in slows down.
void FormationManager::KeepSpacing(std::size_t row) {
    // curveStart lies just below 0 so that even a ratio of 0 gives a modifier above 0, because the
    // next frame divides by it.
    constexpr float curveStart = -0.001f, curveEnd = 1.26f, fastest = 1.1f;
    SubFormation& formation = *subFormations[row];
    float ratio = 1;
    for (std::size_t ahead = row + 1; ahead < subFormations.size(); ++ahead) {
        // Rows that are gone are skipped, yet the distance is still measured against one
        // rowSpacing, so a row closes the gap they leave.
        if (!subFormations[ahead] || !subFormations[ahead]->StillAircraftsActive()) continue;
        ratio = VaskMath::SqrDistanceTo2D(formation.object->Position(), subFormations[ahead]->object->Position()) / (rowSpacing * rowSpacing);
        break;
    }
    // The ratio is one of squares, so half the spacing is 0.25 and gives a modifier of about 0.11.
    // The exact spacing, like having nobody ahead, is 1 and gives about 0.98; from 1.25 on it
    // stays just under 1.1.
    const float u = (VaskMath::Clamp(ratio, 0.0f, 1.25f) - curveStart) / (curveEnd - curveStart);
    const float modifier = fastest * u * u * (3 - 2 * u);
    // Takes the last modifier out before putting the new one in, so that factors from elsewhere
    // survive: 2 * 0.5 with a new modifier of 1 becomes 2.
    formation.motionHandler->speedModifier *= modifier / previousSpeedModifier[row];
    previousSpeedModifier[row] = modifier;
}

// ---- getting angry

void FormationManager::CheckEnrage() {
    switch (spawnUnitData->enrageType) {
        case EnrageType::NONE: break;
        case EnrageType::SURVIVOR: {
            int alive = 0;
            for (SubFormation* formation : GetSubFormations()) alive += formation->StillAircraftsAlive();
            CheckLosses(estimatedAircraftCount - alive);
            break;
        }
        case EnrageType::TIME:
            // The change is made once; after that the timer stands still.
            if (isEnraged) break;
            enrageTimer -= VaskTime::gameplayAndFX.deltaTime;
            if (enrageTimer > 0) break;
            isEnraged = true;
            ModifyShootingTimes(-spawnUnitData->enrageMod);
            break;
        case EnrageType::ACTIVE: {
            Ref game = GameController::Instance();
            if (!game || !game->activeBattleParticipants) break;
            const int enemies = game->activeBattleParticipants->GetEnemiesCountOnPlayerAltitude();
            // A negative number means that no count was taken yet. With an enrageTime of 0 and
            // even frames, the first frame leaves the timer equal to its own delta and the second
            // passes it, so the count is taken then.
            if (activeEnemiesAtStart < 0) {
                // The others of the moment join in this frame, too.
                enrageTimer += VaskTime::levelExecution.deltaTime;
                if (enrageTimer > VaskTime::levelExecution.deltaTime) activeEnemiesAtStart = enemies;
            }
            if (activeEnemiesAtStart >= 0) CheckLosses(activeEnemiesAtStart - enemies);
            break;
        }
    }
}

void FormationManager::CheckLosses(int lost) {
    if (lost == enrageCount) return;
    // Only the difference to what was already applied: with an enrageMod of 0.5, going from 1 to 3
    // lost gives -1 second. When the losses fall again, as enemies join in, the seconds turn
    // positive and give time back.
    const float seconds = spawnUnitData->enrageMod * float(enrageCount - lost);
    if (seconds > 0) lowestModReached = false;
    else if (lowestModReached) return;
    ModifyShootingTimes(seconds);
    // Not reached when losses rise further after the lowest was reached, so it keeps standing for
    // the losses that were turned into time, and a later fall gives back no more than those.
    enrageCount = lost;
}

void FormationManager::ModifyShootingTimes(float seconds) {
    for (Aircraft* aircraft : GetAircrafts())
        if (!aircraft->alreadyDeadOrGone) aircraft->weaponHandler->ChangeAllWeaponTimes(seconds, lowestModReached);
}

} // namespace Vask
