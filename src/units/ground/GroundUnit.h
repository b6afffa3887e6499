#pragma once

#include "units/VaskModularUnit.h"

namespace Vask {

class GroundUnitData;

class GroundUnit : public VaskModularUnit, public IHasHealthHandler {
public:
    ColliderType GetColliderType() const override { return ColliderType::GROUND; }
    void OnDeath(int) override {}

    bool hadEnteredBattleArea = false;

    int hashID = 0;                         // of its record, for the statistics
    int scorePoints = 0;                    // what it is worth
    int comboPoints = 0;
};

struct GroundUnitSpawnerConfiguration {
    Ref<GroundUnitData> unitData;
    int specificID = 0;
    Vec3 movementTargetPosition;            // from its home; zero for one that stands still
};

/// Where a ground unit stands on the map.
class GroundUnitSpawner : public Component {
public:
    Ref<GroundUnit> logicalGroundUnit;
    Ref<GroundUnitData> SpawnedGroundUnitData;
    GroundUnitSpawnerConfiguration spawnerConfiguration;

    /// While the map is painted.
    void InitializeSpawner(const GroundUnitSpawnerConfiguration& config);
    /// Once: puts the unit there.
    void Init();
    void Activate() { Init(); }
};

} // namespace Vask
