#pragma once

#include <memory>
#include <string>
#include <vector>

namespace Vask {
class AircraftData;
struct SpawnUnitData;
}

// For tests that need round numbers, whatever values the enemies of the game have.

/// Returns the record of the Dart.
Vask::AircraftData& Plane();
/// Call it while a battle is prepared: the Dart is unarmed from then on, with 100 hit points, a speed of 4 and a radius of 0.5.
void MakePlanePlain();
/// Returns a wave of such planes of the axis, which fly straight up through the middle at the highest altitude. Each text is a
/// row with an x for every aircraft, the first row ahead.
std::shared_ptr<Vask::SpawnUnitData> MakeSpawn(const std::vector<std::string>& rows);
