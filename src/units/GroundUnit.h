#pragma once

#include "core/ComponentTypes.h"

namespace Vask {

class GroundUnit : public Component {
public:
    bool hadEnteredBattleArea = false;
};

/// Where a ground unit stands on the map.
class GroundUnitSpawner : public Component {
public:
    Ref<GroundUnit> logicalGroundUnit;
};

} // namespace Vask
