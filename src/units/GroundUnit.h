#pragma once

#include "core/ComponentTypes.h"

namespace Vask {

class GroundUnitData;

class GroundUnit : public Component {
public:
    bool hadEnteredBattleArea = false;
};

/// Where a ground unit stands on the map.
class GroundUnitSpawner : public Component {
public:
    Ref<GroundUnit> logicalGroundUnit;
    Ref<GroundUnitData> SpawnedGroundUnitData;

    /// Once: puts the unit there.
    void Init();
};

} // namespace Vask
