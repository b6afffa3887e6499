#pragma once

#include "units/VaskModularUnit.h"

namespace Vask {

class GroundUnitData;

class GroundUnit : public VaskModularUnit, public IHasHealthHandler {
public:
    ColliderType GetColliderType() const override { return ColliderType::GROUND; }
    void OnDeath(int) override {}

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
