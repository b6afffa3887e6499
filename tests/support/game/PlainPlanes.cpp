/*
 * Replaces the Dart's record with plain values and builds waves of it, so tests can reckon with
 * round numbers. Both work on the loaded database, so the content has to be open first.
 */
#include "support/game/PlainPlanes.h"

#include "database/Database.h"
#include "database/levels/SpawnUnitData.h"
#include "database/units/AircraftData.h"
#include "support/game/Authored.h"

using namespace Vask;

AircraftData& Plane() { return *Database::FindItem<AircraftData>(FindByEndOfPath("Dart", typeid(AircraftData))->guid); }

void MakePlanePlain() {
    AircraftData plain;
    // Only the DatabaseItem part and the prefab path survive; all other fields fall back to their
    // defaults before the YAML sets a few.
    static_cast<DatabaseItem&>(plain) = Plane();
    plain.aircraftPrefabPath = Plane().aircraftPrefabPath;
    ReadAuthored("{baseHealth: 100, baseSpeed: 4, radius: 0.5, collisionDamage: 30, colliderData: {colliderSketches: [mainColliderRadius: 0.5]}}", plain);
    Plane() = plain;
}

std::shared_ptr<SpawnUnitData> MakeSpawn(const std::vector<std::string>& rows) {
    constexpr std::size_t size = SpawnUnitData::FORMATION_SIZE;
    auto spawn = std::make_shared<SpawnUnitData>();
    ReadAuthored("{aircraftDataIDs: [Dart], isFaction: AXIS, altitudeEnum: HIGH, flightTypeDBItemID: EnemyPaths, flightVariantID: StraightUp}", *spawn);
    spawn->spaceBetweenPlanes = spawn->spaceBetweenSubformations = 0;
    spawn->formationCanvas.resize(size * size);
    // The first text fills the last row of the canvas: with a size of 5, row 0 and column 2 give
    // (5 - 1 - 0) * 5 + 2 = 22. Neither rows nor columns may exceed the size.
    for (std::size_t row = 0; row < rows.size(); ++row)
        for (std::size_t column = 0; column < rows[row].size(); ++column)
            spawn->formationCanvas[(size - 1 - row) * size + column] = rows[row][column] == 'x';
    return spawn;
}
