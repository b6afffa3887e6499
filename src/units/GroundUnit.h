#pragma once

#include "engine/object/Component.h"

namespace Vask {

class GroundUnit : public engine::Component {
public:
    bool hadEnteredBattleArea = false;
};

/// Where a ground unit stands on the map.
class GroundUnitSpawner : public engine::Component {
public:
    engine::Ref<GroundUnit> logicalGroundUnit;
};

} // namespace Vask
