#include "missions/kinds/Mission_AirRace.h"

#include "units/aircraft/Aircraft.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"

namespace Vask {

// `height` is a part of the battle area's half height.
static Vec3 PositionAt(float height, float radii) {
    const Ref<Aircraft> rival = Mission_AirRace::enemy;
    Ref battleArea = BattleArea::Instance();
    if (!rival || !battleArea) return Vec3(0);
    const Vec2 offset = *Mission_AirRace::positionOffset * *rival->altitude->scaleFactor;
    return Vec3(offset, 0) +
           Vec3(0, height * battleArea->GetCorrespondingBattleAreaExtents(rival->altitude).y + radii * rival->radius(), 0);
}

Vec3 Mission_AirRace::GetEnemyRestingPosition() {
    return PositionAt(currentPlayerRole == PlayerRole::Chaser ? 0.9f : -0.9f, 0);
}

Vec3 Mission_AirRace::GetEnemyAdvancePosition() {
    return currentPlayerRole == PlayerRole::Chaser ? PositionAt(1, 1.5f) : PositionAt(-0.7f, 0);
}

} // namespace Vask
