/*
 * Stores a formation as a flat grid, row after row, in parallel lists: one tells which spots are
 * taken, another which aircraft of the wave flies there. Authors draw the grid as rows of digits,
 * which are turned into these lists before the fields are read. Counting and the default formation
 * rely on the same layout, so a change to it affects all of them.
 */
#include "database/levels/SpawnUnitData.h"

#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"

namespace Vask {

using TargetingInfo = SpawnUnitData::TargetingInfo;
FIELDS(TargetingInfo, void, useTargeting, priorityTarget, targetEnum)
using Modifiers = SpawnUnitData::Modifiers;
FIELDS(Modifiers, void, healthModifier, damageModifier, scorePointsModifier, startShootDelayModifier, speedModifier,
       medalsModifier, startScaleModifier, reloadModifier)
FIELDS(SpawnUnitData, void, newSpawnElement, aircraftDataID, aircraftDataIDs, altitudeEnum, isFaction, myLevelGUID,
       myBlockIndex, myElementIndex, facing, facingAngle, jumpPause, enrageType, enrageTime, enrageMod, moveFlightPath,
       spawnOffsetVertical, spawnOffsetHorizontal, FlightAnchorObjectName, skipStartTime, resetAfterSkip,
       isCutsceneGhost, alwaysAllowShooting, isCutsceneGhostOnTop, distanceToTarget, targetInfo, speedOverTime,
       modifiers, flightTypeDBItemID, flightVariantID, flightType, formationCanvas, formationCanvasReloadMods,
       formationCanvasShootingStartMods, formationSpawnIDs, lockedFormation, lockRowColumn, spaceBetweenPlanes,
       spaceBetweenSubformations, dropScore)

int SpawnUnitData::GetAircraftCount(int index) const {
    int count = 0;
    // An index of -1 counts all taken spots. Otherwise a spot beyond the end of
    // `formationSpawnIDs` counts for no index.
    for (std::size_t spot = 0; spot < formationCanvas.size(); ++spot)
        if (formationCanvas[spot])
            count += index == -1 || (spot < formationSpawnIDs.size() && formationSpawnIDs[spot] == index);
    return count;
}

void SpawnUnitData::CheckFirstID(std::string_view asker) const {
    // The test for an empty list has to come first, because front() needs an element. The call
    // only logs, and the caller carries on.
    if (aircraftDataIDs.empty() || aircraftDataIDs.front().empty()) engine::LogError("Empty ID @ ", asker);
}

void SpawnUnitData::SetupDefaultFormationCanvas() {
    constexpr std::size_t spots = FORMATION_SIZE * FORMATION_SIZE;
    // With seven places a row this is 49 - 4 = 45, the middle of the last row, which covers 42 to
    // 48.
    constexpr std::size_t middleOfLastRow = spots - (FORMATION_SIZE + 1) / 2;
    formationCanvas.assign(spots, false);
    formationCanvas[middleOfLastRow] = true;
    formationCanvasReloadMods.assign(spots, 0);
    formationCanvasShootingStartMods.assign(spots, 0);
    formationSpawnIDs.assign(spots, 0);
}

void SpawnUnitData::PrepareSource(engine::Data& source, engine::FieldReader& reader) {
    const engine::Data* drawing = source.Find("formation");
    // Without a drawing, a canvas that is written out directly stays untouched.
    if (!drawing) return;
    constexpr std::size_t size = FORMATION_SIZE;
    engine::Data::List canvas(size * size, false), ids(size * size, 0);
    if (drawing->Count() > size) reader.Report(*drawing, "a formation has seven rows at most");
    // Surplus rows are reported above and then skipped. The limit also keeps the unsigned `size -
    // 1 - i` from wrapping around.
    for (std::size_t i = 0; i < std::min(drawing->Count(), size); ++i) {
        const engine::Data& drawn = drawing->Items()[i];
        const std::string& row = drawn.Text();
        if (!drawn.IsText()) reader.Report(drawn, "put each row of a formation in quotes");
        if (row.size() > size) reader.Report(drawn, "a row of a formation has seven places at most");
        // Authors draw the front row first, but it is always stored as the last one, row 6.
        const std::size_t first = (size - 1 - i) * size + (size - std::min(row.size(), size)) / 2;
        // Rows are centred: "0 0" as the front row starts at 42 + (7 - 3) / 2 = 44 and fills spots
        // 44 and 46. With an even length the spare place is on the right, so "00" fills 44 and 45.
        for (std::size_t place = 0; place < std::min(row.size(), size); ++place) {
            if (row[place] == ' ') continue;
            if (row[place] < '0' || row[place] > '9') {
                // The rest of the row is dropped, but digits already placed stay.
                reader.Report(drawn, engine::ToText("a formation consists of digits and blanks, not of \"", row.substr(place), "\""));
                break;
            }
            // Digits count from 0, so two listed aircraft allow 0 and 1. If none are listed here,
            // the check is skipped.
            if (const std::size_t kinds = source["aircraftDataIDs"].Count(); kinds > 0 && std::size_t(row[place] - '0') >= kinds)
                reader.Report(drawn, engine::ToText("there is a ", row[place], " in the formation, but the last aircraft that the wave lists has the number ", kinds - 1));
            canvas[first + place] = true;
            ids[first + place] = row[place] - '0';
        }
    }
    // The drawing is no stored field, so the two lists take its place.
    source.Remove("formation");
    source.Set("formationCanvas", std::move(canvas));
    source.Set("formationSpawnIDs", std::move(ids));
}

std::shared_ptr<SpawnUnitData> SpawnUnitData::CloneMe() const {
    auto clone = std::make_shared<SpawnUnitData>(*this);
    // Supplies the defaults for what the clone must not take over: its place in a level and the
    // enrage settings.
    const SpawnUnitData fresh;
    clone->aircraftDataID = fresh.aircraftDataID;
    clone->myLevelGUID = fresh.myLevelGUID;
    clone->myBlockIndex = fresh.myBlockIndex;
    clone->myElementIndex = fresh.myElementIndex;
    clone->enrageType = fresh.enrageType;
    clone->enrageTime = fresh.enrageTime;
    clone->enrageMod = fresh.enrageMod;
    // An empty list gives way to the default one, while a filled list stays as copied.
    if (aircraftDataIDs.empty()) clone->aircraftDataIDs = fresh.aircraftDataIDs;
    if (!speedOverTime) clone->speedOverTime = fresh.speedOverTime;
    return clone;
}

} // namespace Vask
